#pragma once
#include "engine/base/Value.h"

// Puts a value in the place of each number, as somebody might who writes a copy to harm.
void SetEveryNumber(Value& document, const Value& value);
