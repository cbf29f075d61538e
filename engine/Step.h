#pragma once
#include <functional>

// Advances the world by 1/60 s: runs tasks, updates, routines, tweens, physics and late updates, then removes destroyed
// objects.
void StepWorld();
// Calls the callback once at the end of the current step, before the frame is drawn. Between two steps, it is called at
// the end of the next one.
void RunAtEndOfStep(std::function<void()> callback);
