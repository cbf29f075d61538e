#pragma once
#include "engine/pictures/Picture.h"

// Returns a copy of the picture that keeps the outline of the figure. Everything inside the outline has the color
// `fillColor`.
Picture MakeOutlinePicture(const Picture& source, Color fillColor);
