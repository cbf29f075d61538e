#include "save/Loot.h"

#include <set>

#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "engine/base/Log.h"
#include "framework/Draws.h"
#include "framework/ResourceManager.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/events/EventDefinition.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Ability.h"

namespace {
// Returns the arguments of GeneralSave::Gain() for a reward, or nullopt if this kind of reward is not counted.
std::optional<std::pair<std::string, uint64_t>> GetCountedGain(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) return {{GetEnumName(currency->Type), currency->Value}};
    if (auto* equipment = reward.AsEquipment()) return {{"Equipment", uint64_t(equipment->Rarity)}};
    if (reward.Type == LootType::Pet) return {{"Pet", uint64_t(reward.GetIdOrAmount())}};
    return {};
}

void DrawPieceIfRandom(EquipmentData& item) {
    if (item.Id != AnyPiece) return;
    item.Id = MathExtension::Random(Base::GetDroppableEquipment(), GetPurchaseRandom())->Id;
}

// Splits fragments into one entry for each equipment slot. Draws a random slot for each fragment if `Random` is set.
std::vector<FragmentData> DrawSlots(const FragmentData& fragments, int excludedSlots) {
    std::vector<FragmentData> slots;
    for (int64_t i = 0; i < fragments.Amount; i++) {
        EquipmentType type = fragments.Type;
        if (fragments.Random) type = MathExtension::Random(EquipmentType(), excludedSlots + 1, GetPurchaseRandom());
        auto slot = std::ranges::find(slots, type, &FragmentData::Type);
        if (slot == slots.end()) slot = slots.insert(slot, FragmentData{.Type = type});
        slot->Amount++;
    }
    return slots;
}

void GrantEquipment(EquipmentDataSuper item) {
    DrawPieceIfRandom(item);
    Save::Equipment.Open(item);
    MissionManager::ReportEquipmentFound();
}

void GrantHero(int hero) {
    Save::Skin.Open(hero, false);
    bool hasUnfinishedRun = !Save::Ability.Ability.empty();
    if (!hasUnfinishedRun) Save::Skin.ReplaceUnupgradedStarterHero();
}

// Grants a single reward. Throws an exception if the reward contains a hero, pet or item that is not in the tables.
void Grant(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) return Save::User.IncreaseCurrency(*currency);
    if (auto* fragment = reward.AsFragment()) return Save::User.IncreaseFragment(*fragment);
    if (auto* special = std::get_if<EquipmentDataSuper>(&reward.Data)) return GrantEquipment(*special);
    if (auto* item = reward.AsEquipment()) return GrantEquipment({*item});
    int number = int(reward.GetIdOrAmount());
    if (reward.Type == LootType::Hero) GrantHero(Base::Hero[number].Id);
    if (reward.Type == LootType::Pet) Save::Pet.Open(Base::Pet[number].Id, false);
    // All remaining rewards are event tokens, or items that exist only in a battle.
    if (auto* event = EventDefinition::FindByToken(reward.Type)) event->AddToken(number);
}
}  // namespace

namespace Utils {

bool IsDuplicateReward(const LootData& reward, int pendingHeroCopies) {
    int id = int(reward.GetIdOrAmount());
    auto* hero = reward.Type == LootType::Hero ? Save::Skin.FindHero(id) : nullptr;
    return (hero && !hero->NeedsMoreCopies(pendingHeroCopies)) ||
           (reward.Type == LootType::Pet && (Save::Pet.FindPet(id) || pendingHeroCopies > 0));
}

LootData ConvertDuplicateReward(const LootData& reward, int pendingHeroCopies) {
    // The player receives this amount of pet food instead of a pet that they already own.
    constexpr int FoodForSoldPet = 100, FoodForFreePet = 20;
    if (!IsDuplicateReward(reward, pendingHeroCopies)) return reward;
    if (reward.Type == LootType::Hero) return CurrencyData{CurrencyType::SuperKey, 1};
    auto& cost = Base::Pet[int(reward.GetIdOrAmount())].Cost;
    bool isSold = cost && cost->Type == ReceiveType::Purchase;
    return FragmentData{false, EquipmentType::Pet, isSold ? FoodForSoldPet : FoodForFreePet};
}

std::vector<LootData> ConvertDuplicateRewards(std::vector<LootData> rewards) {
    for (auto reward = rewards.begin(); reward != rewards.end(); ++reward)
        *reward = ConvertDuplicateReward(*reward, int(std::count(rewards.begin(), reward, *reward)));
    return rewards;
}

std::vector<LootData> GetDisplayedRewards(const std::vector<LootData>& rewards, bool areClaimed) {
    return areClaimed ? rewards : ConvertDuplicateRewards(rewards);
}

void Loot(const std::vector<LootData>& rewardsToGrant, const std::string& analyticsSource) {
    for (const LootData& original : rewardsToGrant) {
        LootData reward = ConvertDuplicateReward(original);
        try {
            Grant(reward);
            auto gain = GetCountedGain(reward);
            if (gain && !analyticsSource.empty()) Save::General.Gain(gain->first, gain->second);
        } catch (const std::exception& e) {
            LogException("[Loot] " + ToText(reward) + " cannot be granted", e);
        }
    }
    Save::MarkRecordsChanged();
}

void AddOrMergeReward(std::vector<LootData>& rewards, const LootData& addedReward) {
    for (LootData& other : rewards) {
        auto* currency = std::get_if<CurrencyData>(&other.Data);
        auto* fragments = std::get_if<FragmentData>(&other.Data);
        if (currency && addedReward.AsCurrency() && currency->Type == addedReward.AsCurrency()->Type) {
            currency->Value += addedReward.AsCurrency()->Value;
            return;
        }
        if (fragments && addedReward.AsFragment() && fragments->Type == addedReward.AsFragment()->Type) {
            fragments->Amount += addedReward.AsFragment()->Amount;
            return;
        }
    }
    rewards.push_back(addedReward);
}

void GrantUnclaimedRewards(const std::vector<LootData>& rewards) {
    std::vector<LootData> resolved = DetermineFinalRewards(rewards);
    // Store the rewards, so that the menu can show them later.
    for (const LootData& reward : resolved) AddOrMergeReward(Save::General.Unseen, reward);
    Loot(resolved, "Left");
}

std::string GetDroppedItemName(const LootData& droppedReward) {
    using enum LootType;
    static const std::set<LootType> namedItems = {Hp,   Equipment, Star,         Pizza,     Bomb,
                                                  Ice,  Shoe,      Giantization, Shield,    Exp1,
                                                  Exp2, Exp3,      Magnet,       BombSanta, MedalHeroMode};
    if (auto* currency = droppedReward.AsCurrency()) return GetEnumName(currency->Type);
    if (droppedReward.Type == Pumpkin || droppedReward.Type == ChristmasBox)
        return GetEnumName(droppedReward.Type) + "10";
    return namedItems.contains(droppedReward.Type) ? GetEnumName(droppedReward.Type) : "";
}

const Template* GetItem(const LootData& droppedReward) {
    std::string name = GetDroppedItemName(droppedReward);
    return name.empty() ? nullptr : ResourceManager::LoadItem(name);
}

std::vector<LootData> RollRandomRewards(const std::vector<LootData>& rewards, int excludedSlotCount) {
    std::vector<LootData> resolved, fragments;
    for (LootData reward : rewards) {
        if (auto* fragment = reward.AsFragment()) {
            std::vector<FragmentData> slots = DrawSlots(*fragment, excludedSlotCount);
            fragments.insert(fragments.end(), slots.begin(), slots.end());
            continue;
        }
        if (auto* item = std::get_if<EquipmentData>(&reward.Data)) DrawPieceIfRandom(*item);
        if (auto* special = std::get_if<EquipmentDataSuper>(&reward.Data)) DrawPieceIfRandom(*special);
        resolved.push_back(reward);
    }
    resolved.insert(resolved.end(), fragments.begin(), fragments.end());
    return resolved;
}

std::vector<LootData> DetermineFinalRewards(const std::vector<LootData>& rewards) {
    return RollRandomRewards(ConvertDuplicateRewards(rewards));
}

int GetExpByType(LootType orbType) {
    switch (orbType) {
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
