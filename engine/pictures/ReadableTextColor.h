#pragma once
#include "engine/pictures/FrameStyle.h"

// Returns the text color, or a brighter color if the text color would be hard to read on a dark outline.
Color GetReadableTextColor(const Color& textColor, const Edge& outline);
