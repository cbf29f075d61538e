#pragma once
#include "engine/pictures/Picture.h"

// Creates a transparent version of a figure: a uniform color with a transparent outline.
Picture MakeGhostPicture(const Picture& figure, Color fillColor);
