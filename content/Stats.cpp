#include "content/Stats.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, StatData& to) { return ReadPair(text, to.Type, to.Value); }
std::string ToText(const StatData& s) { return PairText(s.Type, s.Value); }

bool FromText(std::string_view text, StarData& to) { return ReadPair(text, to.Type, to.Value); }
std::string ToText(const StarData& s) { return PairText(s.Type, s.Value); }

bool FromText(std::string_view text, AbilityUpData& to) { return ReadPair(text, to.Type, to.Value); }
std::string ToText(const AbilityUpData& a) { return PairText(a.Type, a.Value); }
