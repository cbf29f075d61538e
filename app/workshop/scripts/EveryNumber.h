#pragma once
#include "engine/base/Value.h"

// Replaces every number in the document with `value`, like a manipulated saved game.
void SetEveryNumber(Value& document, const Value& value);
