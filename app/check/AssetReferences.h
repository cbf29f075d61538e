#pragma once
#include <vector>

#include "content/check/AssetReference.h"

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

// Adds a reference of the kind "template" for each panel. Without it, nobody would notice a missing panel, because the
// check for panels only looks at the components of existing templates.
void AddTemplatesOfPanels(std::vector<AssetReference>& references);
