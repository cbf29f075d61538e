#pragma once

// Moves all that exists on by 1/60 s: tasks, starts, updates, routines, motion, physics, late updates; then what was
// destroyed goes.
void StepWorld();
