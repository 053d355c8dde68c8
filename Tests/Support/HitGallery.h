// Letters that are struck in every way, again every two seconds: in the upper row one blow each, in the middle thirty at
// once, below a barrage on one. Best seen as a film: Tools/look "scene Hits" "film 0,0 1280x250 10".
#pragma once

void BuildHitGallery();
