// The items that enemies drop.
#include <set>

#include "framework/ResourceManager.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/Tuning.h"

namespace Utils {

std::string GetItemTemplateName(const LootData& droppedReward) {
    using enum LootType;
    static const std::set<LootType> typesWithTemplateOfSameName = {
        Hp,     Equipment, Star, Pizza, Bomb,   Ice,       Shoe,         Giantization,
        Shield, Exp1,      Exp2, Exp3,  Magnet, BombSanta, MedalHeroMode};
    static const std::map<LootType, std::string> otherTemplateNames = {{Pumpkin, "Pumpkin10"},
                                                                       {ChristmasBox, "ChristmasBox10"}};
    if (auto* currency = droppedReward.AsCurrency()) return GetEnumName(currency->Type);
    if (typesWithTemplateOfSameName.contains(droppedReward.Type)) return GetEnumName(droppedReward.Type);
    return GetValueOrDefault(otherTemplateNames, droppedReward.Type);
}

const Template* GetItem(const LootData& droppedReward) {
    const std::string templateName = GetItemTemplateName(droppedReward);
    return templateName.empty() ? nullptr : ResourceManager::LoadItem(templateName);
}

int GetExpByType(LootType experienceOrb) {
    switch (experienceOrb) {
        case LootType::Exp1:
            return Tuning().NumExpSmall;
        case LootType::Exp2:
            return Tuning().NumExpMedium;
        case LootType::Exp3:
            return Tuning().NumExpBig;
        default:
            return 0;
    }
}

}  // namespace Utils
