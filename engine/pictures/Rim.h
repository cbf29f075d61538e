#pragma once
#include "engine/pictures/Picture.h"

// Returns a copy of the picture whose outer rim has this color and is wider by `width` pixels of the picture.
Picture MakePictureWithRim(const Picture& source, float width, Color color);
