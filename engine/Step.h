#pragma once
#include <functional>

// Moves all that exists on by 1/60 s: tasks, starts, updates, routines, motion, physics, late updates; then what was
// destroyed goes.
void StepWorld();
// Calls back once, when the present step ends and before its picture is drawn; between two steps, when the next ends.
void RunAtEndOfStep(std::function<void()> callback);
