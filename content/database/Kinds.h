#pragma once
#include <string>

// What is wrong with a text as a cell of this kind ("int", "loot", "MonsterRarity"); empty if nothing is.
std::string GetCellError(const std::string& kind, const std::string& text);
// The row that a correct text names: "Hero;3" is {"Hero.Id", "3"}; two empty texts if it names none.
std::pair<std::string, std::string> FindReference(const std::string& kind, const std::string& text);
// "31/12/2026" as "2026-12-31"; empty if it is no day.
std::string ToIsoDate(const std::string& text);
