#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/world/Template.h"

// Shows a node for each level of the zone, on a bar with the progress of the run.
class UILevelStrip : public Component {
public:
    ProgressBar* progress = nullptr;
    Object* nodes = nullptr;
    const Template* nodePrb = nullptr;
    float Width = 800;  // pixels from the first to the last node
    FIELDS(progress, nodes, nodePrb, Width)

    void ShowLevels();
};
