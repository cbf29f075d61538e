#include "content/Stats.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, StatData& result) { return ReadPair(text, result.Type, result.Value); }
std::string ToText(const StatData& value) { return FormatPair(value.Type, value.Value); }

bool FromText(std::string_view text, StarData& result) { return ReadPair(text, result.Type, result.Value); }
std::string ToText(const StarData& value) { return FormatPair(value.Type, value.Value); }

bool FromText(std::string_view text, AbilityUpData& result) { return ReadPair(text, result.Type, result.Value); }
std::string ToText(const AbilityUpData& value) { return FormatPair(value.Type, value.Value); }
