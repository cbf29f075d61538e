#pragma once
#include "engine/pictures/Picture.h"

// What is left of a figure when one sees through it: clear lines around one colour.
Picture MakeGhostPicture(const Picture& figure, Color fillColor);
