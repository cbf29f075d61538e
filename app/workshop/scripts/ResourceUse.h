#pragma once
#include "engine/base/Fields.h"

// The resources that the game uses at a moment.
struct ResourceUse {
    double StepMicroseconds = 0;  // processor time of a step
    double VertexCount = 0;       // number of vertices in a frame
    double UsedMemory = 0;        // in kilobytes
    FIELDS(StepMicroseconds, VertexCount, UsedMemory)
};

ResourceUse MeasureResources();
double GetUsedMemory();
// Runs the game without Script::SimulateGame(), which records all events and would itself increase the memory use.
void RunGameQuietly(double seconds);
