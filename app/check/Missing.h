#pragma once
#include "content/check/AssetReference.h"
#include "content/database/Schema.h"

// A fault for each thing that is needed and not there, at the place that names it first.
FileErrors FindMissing(const std::vector<AssetReference>& needs);
// What the languages that are still being added lack, which is no fault.
void PrintUntranslated();
