#pragma once
#include <vector>

#include "content/check/AssetReference.h"

// Each function finds references to assets in a part of the game. The content check reports those that are missing.

// Returns the terms, sounds and panels that markup files refer to. All other references are checked when the templates
// are loaded.
std::vector<AssetReference> FindAssetsUsedByTemplates();
// Returns the assets whose names appear as string literals in the source code, such as Tr("Go"), Sound::Play("coin") or
// "Prefabs/UIRevive".
std::vector<AssetReference> FindAssetsUsedInCode();
// Returns the templates of all items that enemies can drop, and the templates that show event tokens in a list of
// rewards.
std::vector<AssetReference> FindAssetsUsedByLoot();
// Returns the texts and pictures of all abilities, evolutions and ultimates.
std::vector<AssetReference> FindAssetsUsedByAbilities();
