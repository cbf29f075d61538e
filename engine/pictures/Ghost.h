#pragma once
#include "engine/pictures/Picture.h"

// Returns a picture of the figure's outline, filled with one color.
Picture MakeSilhouettePicture(const Picture& sourcePicture, Color fillColor);
