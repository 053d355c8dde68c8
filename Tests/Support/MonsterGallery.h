// All letter monsters on the cave's floor, walking, in every quality tier; below them some that are hit and die every
// two seconds, auras, dashes and a word boss. Tools/look "scene Monsters" takes its picture.
#pragma once

void BuildMonsterGallery();
