// Lists the templates of dropped items and event tokens. The game puts their names together from enumerators, so no
// file contains these names. If a template is missing, the error names the file in which a developer can correct this.
#include "app/check/AssetReferences.h"
#include "save/Loot.h"
#include "save/events/EventDefinition.h"

namespace {
void AddItemTemplate(const LootData& drop, std::vector<AssetReference>& references) {
    const std::string itemName = Utils::GetItemTemplateName(drop);
    const bool canDrop = !itemName.empty();
    if (!canDrop) return;
    references.push_back({.Kind = "template", .Name = "Prefabs/Item/" + itemName, .File = "save/DroppedItems.cpp"});
}

// Adds the template that shows the event's tokens in a list of rewards.
void AddTokenTemplate(const EventDefinition& event, std::vector<AssetReference>& references) {
    if (!event.HasTokens()) return;
    references.push_back({.Kind = "template",
                          .Name = "UIItems/UIRewardItem" + GetEnumName(event.Token.Type),
                          .File = "assets/screens/reward.ui"});
}
}  // namespace

std::vector<AssetReference> FindAssetsUsedByLoot() {
    std::vector<AssetReference> references;
    for (CurrencyType currency : {CurrencyType::Coin, CurrencyType::Diamond, CurrencyType::Rune})
        AddItemTemplate({currency, 1}, references);
    for (LootType dropType : GetEnumValues<LootType>()) AddItemTemplate(LootData(dropType), references);
    for (const EventDefinition& event : EventDefinition::GetAll()) AddTokenTemplate(event, references);
    return references;
}
