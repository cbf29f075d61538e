#pragma once
#include "engine/pictures/Picture.h"

// What is left of a figure when one sees through it: clear lines around it, and mist inside.
Picture GhostOf(const Picture& figure);
