#pragma once
#include "engine/base/Value.h"

// Replaces every number in the document with `replacement`, like a manipulated saved game.
void ReplaceAllNumbers(Value& document, const Value& replacement);
