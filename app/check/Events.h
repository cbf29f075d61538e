#pragma once
#include "content/check/AssetReference.h"
#include "content/database/Schema.h"

// Returns errors for events without a description or dates, and for screens that do not specify their event.
// `references` contains the screens.
FileErrors FindGameEventErrors(const std::vector<AssetReference>& references);
