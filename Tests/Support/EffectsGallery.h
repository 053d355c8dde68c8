// The hardest kinds of effects side by side on the cave's floor, beginning anew every two seconds: lines, ribbons,
// meshes and particles. Tools/look "scene Effects" "wait 0.5" takes its picture.
#pragma once

void BuildEffectsGallery();
