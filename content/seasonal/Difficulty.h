#pragma once
#include "engine/Fields.h"

ENUM(Difficulty, None = -1, Easy, Medium, Hard)
