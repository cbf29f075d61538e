#pragma once
#include <string>

#include "engine/base/Geometry.h"

// What somebody spends, beside what he began with, who taps on and on in one place because he wants to hurry, perhaps
// with another thumb elsewhere too: nobody can have meant that.
std::string SpentByHammering(Point at, bool withBothThumbs);
