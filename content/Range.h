#pragma once
#include "engine/base/Fields.h"

// A range of integers, such as "100;200". Both ends are included.
struct IntRange {
    int Min = 0;
    int Max = 0;
};
bool FromText(std::string_view text, IntRange& result);
std::string ToText(const IntRange& range);
