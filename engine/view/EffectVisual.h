#pragma once
#include "engine/screen/Visual.h"

// Base class for the particles, trails and beams of an attack.
class EffectVisual : public Visual {
public:
    // If it is not transparent, the visual appears only in light and dark shades of this color.
    Color Tone{0, 0, 0, 0};
    float Opacity = 1;
    bool FadesInClearing = false;  // whether the visual is transparent in a Clearing
};
