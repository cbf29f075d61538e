#pragma once
#include "engine/base/Fields.h"

// Whole numbers from one to the other: "100;200".
struct IntRange {
    int Min = 0;
    int Max = 0;
};
bool FromText(std::string_view text, IntRange& result);
std::string ToText(const IntRange& value);
