#pragma once
#include "content/check/AssetReference.h"
#include "content/database/Schema.h"

// What an event lacks to be seen: its description, its days, or the word on a screen that says which event it shows.
// `needs` name the screens.
FileErrors FindEventErrors(const std::vector<AssetReference>& references);
