// A camera over a plain piece of the cave's floor: the stage of the galleries.
#pragma once

class Camera;

Camera& BuildCaveFloor();
