#pragma once
#include "content/check/AssetReference.h"
#include "content/database/Schema.h"

// A fault for each thing that is needed and not there, at the place that names it first.
FileErrors FindMissingAssets(const std::vector<AssetReference>& references);
// What the languages that are still being added lack, which is no fault.
void PrintUntranslated();
