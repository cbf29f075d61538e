// Lists the texts and pictures that the cards of abilities show.
#include "app/check/AssetReferences.h"
#include "battle/abilities/Evolutions.h"
#include "ui/battle/choice/AbilityDisplay.h"

namespace {
void AddAbilityPicture(const std::string& pictureName, std::vector<AssetReference>& references) {
    references.push_back({.Kind = "picture", .Name = pictureName, .File = "assets/tables/Ability.tsv"});
}

void AddAbilityTerm(const std::string& term, std::vector<AssetReference>& references) {
    references.push_back({.Kind = "term", .Name = term, .File = "assets/tables/Ability.tsv"});
}

void AddAbilityReferences(const AbilityEntity& ability, std::vector<AssetReference>& references) {
    const std::string rarityName = GetEnumName(ability.Rarity);
    const std::string cardFrame = "RarityAbility/" + rarityName;
    const std::string titanFrame = "RarityAbility2/" + rarityName;
    AddAbilityTerm(AbilityDisplay::GetNameTranslationKey(ability), references);
    AddAbilityTerm("Ability_Description/" + std::to_string(ability.Index), references);
    AddAbilityPicture(AbilityDisplay::GetIconName(ability), references);
    AddAbilityPicture(cardFrame, references);
    AddAbilityPicture(titanFrame, references);
}

// Adds references to the title and description of each evolution that the player can choose.
void AddEvolutionReferences(const AbilityEntity& ability, std::vector<AssetReference>& references) {
    const bool hasEvolutions = !ability.Evolution.empty();
    if (!hasEvolutions) return;
    for (int branch = 0; branch < BranchCount; branch++) {
        const std::string keySuffix = std::to_string(branch) + "/" + std::to_string(ability.Index);
        AddAbilityTerm("Evo_Title_" + keySuffix, references);
        AddAbilityTerm("Evo_Desc_" + keySuffix, references);
    }
}

// Returns the abilities with which this ability can merge into an ultimate.
std::vector<const AbilityEntity*> GetMergeableAbilities(const AbilityEntity& ability) {
    if (!ability.MergeSkill) return {};
    return Base::Ability.GetSupportSupremeAbilities(ability.Index);
}

// Adds references to the descriptions of an ability's ultimate. If the ability merges with another one, each possible
// combination has its own description.
void AddUltimateReferences(const AbilityEntity& ability, std::vector<AssetReference>& references) {
    const std::string descriptionKey = "Ultimate_Desc/" + std::to_string(ability.Index);
    const bool hasSingleUltimate = ability.Style == AbilityStyle::Attack && !ability.MergeSkill;
    if (hasSingleUltimate) AddAbilityTerm(descriptionKey, references);
    for (const AbilityEntity* otherAbility : GetMergeableAbilities(ability))
        AddAbilityTerm(descriptionKey + "_" + std::to_string(otherAbility->Index), references);
}
}  // namespace

std::vector<AssetReference> FindAssetsUsedByAbilities() {
    std::vector<AssetReference> references;
    for (const AbilityEntity& ability : Base::Ability) {
        AddAbilityReferences(ability, references);
        AddEvolutionReferences(ability, references);
        AddUltimateReferences(ability, references);
    }
    return references;
}
