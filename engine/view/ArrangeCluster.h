#pragma once
#include <vector>

#include "engine/view/GroundRandom.h"
#include "engine/view/GroundTheme.h"

// A picture of a group on the ground. Its lower border stands at its position.
struct ClusterItem {
    const Picture* Pic;
    Color Tint;
    Point Position;
    float Size;
    bool IsMirrored;
};

// Returns the pictures of a group around this center.
std::vector<ClusterItem> ArrangeCluster(const GroundTheme::Cluster& cluster, const GroundRandom& random, Point center);
