#pragma once
#include "content/check/AssetReference.h"
#include "content/database/Schema.h"

// Returns one error for each missing asset, with the file and line of its first reference.
FileErrors FindMissingAssets(const std::vector<AssetReference>& references);
