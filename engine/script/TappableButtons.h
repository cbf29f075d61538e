#pragma once
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

struct TappableButton {
    std::string Path;
    Point TapPosition;
};

// Returns all buttons that react to a tap now.
std::vector<TappableButton> FindTappableButtons();
// Returns the paths of the buttons, to compare the buttons at different moments.
std::string JoinPaths(const std::vector<TappableButton>& buttons);
