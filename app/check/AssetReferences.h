#pragma once
#include <vector>

#include "content/check/AssetReference.h"

// Returns the terms, sounds and panels that markup files refer to. Other references are checked when the templates are
// loaded.
std::vector<AssetReference> GetTemplateReferences();
// Returns the assets that the source code names literally, such as Tr("Go"), Sound::Play("coin") or "Prefabs/UIRevive".
std::vector<AssetReference> GetCodeReferences();
// Returns the template of each kind of loot that can drop, and the reward item of each event token.
std::vector<AssetReference> GetDropReferences();
// Returns the texts and pictures of all abilities, evolutions and ultimates.
std::vector<AssetReference> GetAbilityReferences();
