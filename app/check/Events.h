#pragma once
#include "content/check/AssetReference.h"
#include "content/database/Schema.h"

// Reports events without a description or dates, and screens that do not specify which event they show. `references`
// contains the screens.
FileErrors FindEventErrors(const std::vector<AssetReference>& references);
