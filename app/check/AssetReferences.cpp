// Lists the assets that templates, rewards and abilities need. The content check reports those that are missing.
#include "app/check/AssetReferences.h"

#include "app/Assets.h"
#include "battle/abilities/Evolutions.h"
#include "engine/base/Files.h"
#include "save/Loot.h"
#include "save/events/EventDefinition.h"
#include "ui/battle/choice/AbilityDisplay.h"

namespace {
// Returns the kind of asset that a template's argument names. For example, sound=coin names a sound. Returns
// nullptr if arguments with this name contain no assets.
const char* FindAssetKindOfArgument(const std::string& argumentName) {
    if (argumentName == "sound" || argumentName.ends_with("Sound")) return "sound";
    if (argumentName.ends_with("Term")) return "term";
    if (argumentName == "opens") return "panel";
    return nullptr;
}

// Adds the references in a line of a markup file, and in its child lines.
void AddMarkupReferences(const MarkupLine& line, std::vector<AssetReference>& references) {
    auto addReference = [&](const std::string& kind, const std::string& name) {
        AddReference({.Kind = kind, .Name = name, .File = line.File, .Line = line.Line}, references);
    };
    for (const MarkupWord& word : line.Words) {
        if (word.Kind == MarkupWord::TranslatableText) addReference("term", word.Text);
        for (const auto& [name, value] : word.Arguments) {
            const char* kind = FindAssetKindOfArgument(name);
            const bool isVariable = value.starts_with('$');
            if (kind && !value.empty() && !isVariable) addReference(kind, value);
        }
    }
    for (const MarkupLine& child : line.Children) AddMarkupReferences(child, references);
}

void AddAbilityPicture(const std::string& pictureName, std::vector<AssetReference>& references) {
    AddReference({.Kind = "picture", .Name = pictureName, .File = "assets/tables/Ability.tsv"}, references);
}

void AddAbilityTerm(const std::string& term, std::vector<AssetReference>& references) {
    AddReference({.Kind = "term", .Name = term, .File = "assets/tables/Ability.tsv"}, references);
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

void AddDropReference(const LootData& drop, std::vector<AssetReference>& references) {
    const std::string itemName = Utils::GetItemTemplateName(drop);
    const bool canDrop = !itemName.empty();
    if (!canDrop) return;
    AddReference({.Kind = "template", .Name = "Prefabs/Item/" + itemName, .File = "save/DroppedItems.cpp"}, references);
}

// Adds a reference to the template that shows the event's tokens in a list of rewards.
void AddTokenReference(const EventDefinition& event, std::vector<AssetReference>& references) {
    const bool hasTokens = event.AddToken != nullptr;
    if (!hasTokens) return;
    AddReference({.Kind = "template",
                  .Name = "UIItems/UIRewardItem" + GetEnumName(event.Token.Type),
                  .File = "assets/screens/reward.ui"},
                 references);
}
}  // namespace

// The check for panels only looks at the components of existing templates. The second reference reports missing ones.
void AddReference(const AssetReference& reference, std::vector<AssetReference>& references) {
    references.push_back(reference);
    if (reference.Kind != "panel") return;
    AssetReference templateReference = reference;
    templateReference.Kind = "template";
    references.push_back(templateReference);
}

std::vector<AssetReference> FindAssetsUsedByTemplates() {
    std::vector<AssetReference> references;
    std::vector<FileError> ignoredErrors;
    for (const char* folder : TemplateFolders)
        for (const std::string& file : ListFiles(folder, ""))
            for (const MarkupLine& line : LoadMarkup(file, ignoredErrors)) AddMarkupReferences(line, references);
    return references;
}

std::vector<AssetReference> FindAssetsUsedByLoot() {
    std::vector<AssetReference> references;
    for (CurrencyType currency : {CurrencyType::Coin, CurrencyType::Diamond, CurrencyType::Rune})
        AddDropReference({currency, 1}, references);
    for (LootType dropType : GetEnumValues<LootType>()) AddDropReference(LootData(dropType), references);
    for (const EventDefinition& event : EventDefinition::GetAll()) AddTokenReference(event, references);
    return references;
}

std::vector<AssetReference> FindAssetsUsedByAbilities() {
    std::vector<AssetReference> references;
    for (const AbilityEntity& ability : Base::Ability) {
        AddAbilityReferences(ability, references);
        AddEvolutionReferences(ability, references);
        AddUltimateReferences(ability, references);
    }
    return references;
}
