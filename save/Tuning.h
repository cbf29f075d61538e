#pragma once
#include "content/Content.h"
#include "content/Loot.h"

// The numbers of play that no table holds; Tuning.inc lists them.
struct GameConfig {
#define VALUE(Type, Name, ...) Type Name{__VA_ARGS__};
#include "save/Tuning.inc"
#undef VALUE
    void ForEachField(const FieldVisitor& visit) const;
};

// What the game plays with: Tuning().TimeBurn.
const GameConfig& Tuning();

// Reads the values of that variant: B is A with what GameConfigB.txt says otherwise. Says what is wrong with a line
// and keeps the value that stood there.
std::vector<FileError> LoadTuning(ContentVariant variant, const std::string& folder = "assets/tuning");
