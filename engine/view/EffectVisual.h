#pragma once
#include "engine/screen/Visual.h"

// Base class for the particles, trails and beams of an attack.
class EffectVisual : public Visual {
public:
    // Color of the edges. If it is transparent, each edge has a deeper tone of the visual's own color.
    Color EdgeColor{0, 0, 0, 0};
    float Opacity = 1;
};
