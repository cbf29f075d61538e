#pragma once
#include "engine/device/Task.h"

// Shows that the caller does not wait for the result of a task. The task has already started when it is passed, and
// logs its own exceptions.
template <class T>
void RunInBackground(const Task<T>&) {}
