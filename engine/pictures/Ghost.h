#pragma once
#include "engine/pictures/Picture.h"

// Returns a version of the figure with a uniform color and transparent outlines.
Picture MakeGhostPicture(const Picture& figure, Color fillColor);
