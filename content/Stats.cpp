/*
 * Converts stats, star bonuses and ability attributes from and to text. All three share the same
 * two helpers and differ only in the enumeration of `Type`, so a change to a helper affects all of
 * them.
 */
#include "content/Stats.h"

#include "content/database/Tokens.h"

// The helper receives the fields of `result` directly, without a local copy in between.
bool FromText(std::string_view text, StatData& result) { return ParseTypeAndValue(text, result.Type, result.Value); }
std::string ToText(const StatData& stat) { return FormatTypeAndValue(stat.Type, stat.Value); }

bool FromText(std::string_view text, StarData& result) { return ParseTypeAndValue(text, result.Type, result.Value); }
std::string ToText(const StarData& starBonus) { return FormatTypeAndValue(starBonus.Type, starBonus.Value); }

bool FromText(std::string_view text, AbilityUpData& result) {
    return ParseTypeAndValue(text, result.Type, result.Value);
}
std::string ToText(const AbilityUpData& attribute) { return FormatTypeAndValue(attribute.Type, attribute.Value); }
