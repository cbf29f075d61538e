#pragma once
#include "engine/base/Value.h"

// Replaces every number in the document with `replacement`. Tests use the result as a saved game that somebody has
// tampered with.
void ReplaceAllNumbers(Value& document, const Value& replacement);
