#pragma once
#include "engine/view/GroundNoise.h"

// The random numbers of a thing on the ground, such as the picture in a cell. They never change, so the ground always
// looks the same.
class GroundRandom {
public:
    // Each purpose has its own numbers, so that, for example, large pictures are not always mirrored.
    enum Purpose { Existence, Size, Mirroring, OffsetX, OffsetY, Rotation };

    // Things with other coordinates, or on other layers, have other numbers.
    GroundRandom(int x, int y, int layer) : x(x), y(y), layer(layer) {}

    // Returns a number from 0 to 1. `part` distinguishes several parts of the thing.
    float GetFraction(Purpose purpose, int part = 0) const {
        return GroundNoise::GetValue(x, y, layer * 8 + 20 + purpose + part * 101);
    }
    // Returns a number from -1 to 1.
    float GetVariation(Purpose purpose, int part = 0) const { return GetFraction(purpose, part) * 2 - 1; }
    // Whether the thing exists, if this is the probability.
    bool Exists(float probability) const { return GetFraction(Existence) < probability; }

private:
    int x, y, layer;
};
