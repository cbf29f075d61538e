#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/world/Template.h"

// A node for each level of the zone, spread along a bar that shows how far the run has come.
class UILevelStrip : public Component {
public:
    ProgressBar* progress = nullptr;
    Object* nodes = nullptr;
    const Template* nodePrb = nullptr;
    float Width = 800;  // from the first node to the last
    FIELDS(progress, nodes, nodePrb, Width)

    void Show();
};
