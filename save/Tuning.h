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

// Loads the values of a variant. Variant B starts with the values of A and replaces those in GameConfigB.txt. Returns
// the errors; invalid lines keep the previous value.
std::vector<FileError> LoadTuning(ContentVariant variant, const std::string& folder = "assets/tuning");
