// What lessons are made of, over a screen full of things to explain. Tools/look "scene Lessons" shows a coach mark;
// "type 3" lights another place, "type f" and "type s" another mode, "type c" the card, "type t" the story.
#pragma once

void BuildLessonsGallery();
