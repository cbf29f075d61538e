#pragma once
#include <functional>

// Advances the world by 1/60 s: runs tasks, updates, routines, tweens, physics and late updates, then removes destroyed
// objects.
void StepWorld();
// Runs the callback once at the end of the current step, before the frame is drawn. If no step is in progress, the
// callback runs at the end of the next step.
void RunAtEndOfSimulationStep(std::function<void()> callback);
