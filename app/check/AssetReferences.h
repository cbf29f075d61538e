#pragma once
#include <vector>

#include "content/check/AssetReference.h"

// The terms and sounds that screens and things name. (What else they name is found when they are compiled.)
std::vector<AssetReference> GetTemplateReferences();
// What the game's source files name in so many words: Tr("Go"), Sound::Play("coin"), "Prefabs/UIRevive".
std::vector<AssetReference> GetCodeReferences();
// Something to lie on the ground for each kind of loot that can drop, and a picture of each event's token.
std::vector<AssetReference> GetDropReferences();
// The texts of every card and of what it can become, and its picture.
std::vector<AssetReference> GetAbilityReferences();
