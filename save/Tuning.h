#pragma once
#include "content/Content.h"
#include "content/Loot.h"

// Balancing values that are not part of a table. Tuning.inc lists them.
struct GameConfig {
#define VALUE(Type, Name, ...) Type Name{__VA_ARGS__};
#include "save/Tuning.inc"
#undef VALUE
    void ForEachField(const FieldVisitor& visit) const;
};

// Returns the current values, for example `Tuning().TimeBurn`.
const GameConfig& Tuning();

// Loads the values of a variant and returns all errors. Skips invalid lines. GameConfigB.txt contains only the values
// in which variant B differs from A.
std::vector<FileError> LoadTuning(AbTestVariant variant, const std::string& folder = "assets/tuning");
