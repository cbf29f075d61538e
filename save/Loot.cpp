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
    if (auto* currency = reward.Currency()) return {{NameOf(currency->Type), currency->Value}};
    if (auto* equipment = reward.Equipment()) return {{"Equipment", uint64_t(equipment->Rarity)}};
    if (reward.Type == LootType::Pet) return {{"Pet", uint64_t(reward.Number())}};
    return {};
}

void DrawPieceIfRandom(EquipmentData& item) {
    if (item.Id != AnyPiece) return;
    item.Id = MathExtension::Random(Base::GetDroppableEquipment(), PaidRandom())->Id;
}

// Splits fragments into one entry for each equipment slot. Draws a random slot for each fragment if `Random` is set.
std::vector<FragmentData> DrawSlots(const FragmentData& fragments, int excludedSlots) {
    std::vector<FragmentData> slots;
    for (int64_t i = 0; i < fragments.Amount; i++) {
        EquipmentType type = fragments.Type;
        if (fragments.Random) type = MathExtension::Random(EquipmentType(), excludedSlots + 1, PaidRandom());
        auto slot = std::ranges::find(slots, type, &FragmentData::Type);
        if (slot == slots.end()) slot = slots.insert(slot, FragmentData{.Type = type});
        slot->Amount++;
    }
    return slots;
}

void GrantEquipment(EquipmentDataSuper item) {
    DrawPieceIfRandom(item);
    Save::Equipment.Open(item);
    MissionManager::AddFoundEquipment();
}

void GrantHero(int hero) {
    Save::Skin.Open(hero, false);
    bool hasUnfinishedRun = !Save::Ability.Ability.empty();
    if (!hasUnfinishedRun) Save::Skin.ReplaceFirstHero();
}

// Grants a single reward. Throws an exception if the reward contains a hero, pet or item that is not in the tables.
void Grant(const LootData& reward) {
    if (auto* currency = reward.Currency()) return Save::User.IncreaseCurrency(*currency);
    if (auto* fragment = reward.Fragment()) return Save::User.IncreaseFragment(*fragment);
    if (auto* special = std::get_if<EquipmentDataSuper>(&reward.Data)) return GrantEquipment(*special);
    if (auto* item = reward.Equipment()) return GrantEquipment({*item});
    int number = int(reward.Number());
    if (reward.Type == LootType::Hero) GrantHero(Base::Hero[number].Id);
    if (reward.Type == LootType::Pet) Save::Pet.Open(Base::Pet[number].Id, false);
    // All remaining rewards are event tokens, or items that exist only in a battle.
    if (auto* event = EventDefinition::FindByToken(reward.Type)) event->AddToken(number);
}
}  // namespace

namespace Utils {

bool IsAlreadyOwned(const LootData& reward, int pendingCopies) {
    int id = int(reward.Number());
    auto* hero = reward.Type == LootType::Hero ? Save::Skin.Find(id) : nullptr;
    return (hero && !hero->NeedsCopies(pendingCopies)) ||
           (reward.Type == LootType::Pet && (Save::Pet.Find(id) || pendingCopies > 0));
}

LootData ReplaceIfOwned(const LootData& reward, int pendingCopies) {
    // The player receives this amount of pet food instead of a pet that they already own.
    constexpr int FoodForSoldPet = 100, FoodForFreePet = 20;
    if (!IsAlreadyOwned(reward, pendingCopies)) return reward;
    if (reward.Type == LootType::Hero) return CurrencyData{CurrencyType::SuperKey, 1};
    auto& cost = Base::Pet[int(reward.Number())].Cost;
    bool isSold = cost && cost->Type == ReceiveType::Purchase;
    return FragmentData{false, EquipmentType::Pet, isSold ? FoodForSoldPet : FoodForFreePet};
}

std::vector<LootData> ReplaceIfOwned(std::vector<LootData> rewards) {
    for (auto reward = rewards.begin(); reward != rewards.end(); ++reward)
        *reward = ReplaceIfOwned(*reward, int(std::count(rewards.begin(), reward, *reward)));
    return rewards;
}

std::vector<LootData> GetDisplayedRewards(const std::vector<LootData>& rewards, bool isClaimed) {
    return isClaimed ? rewards : ReplaceIfOwned(rewards);
}

void Loot(const std::vector<LootData>& rewards, const std::string& source) {
    for (const LootData& original : rewards) {
        LootData reward = ReplaceIfOwned(original);
        try {
            Grant(reward);
            auto gain = GetCountedGain(reward);
            if (gain && !source.empty()) Save::General.Gain(gain->first, gain->second);
        } catch (const std::exception& e) {
            LogException("[Loot] " + ToText(reward) + " cannot be granted", e);
        }
    }
    Save::MarkChanged();
}

void MergeInto(std::vector<LootData>& list, const LootData& reward) {
    for (LootData& other : list) {
        auto* currency = std::get_if<CurrencyData>(&other.Data);
        auto* fragments = std::get_if<FragmentData>(&other.Data);
        if (currency && reward.Currency() && currency->Type == reward.Currency()->Type) {
            currency->Value += reward.Currency()->Value;
            return;
        }
        if (fragments && reward.Fragment() && fragments->Type == reward.Fragment()->Type) {
            fragments->Amount += reward.Fragment()->Amount;
            return;
        }
    }
    list.push_back(reward);
}

void GrantUnclaimed(const std::vector<LootData>& rewards) {
    std::vector<LootData> resolved = ResolveRewards(rewards);
    // Store the rewards, so that the menu can show them later.
    for (const LootData& reward : resolved) MergeInto(Save::General.Unseen, reward);
    Loot(resolved, "Left");
}

std::string GetItemName(const LootData& reward) {
    using enum LootType;
    static const std::set<LootType> namedItems = {Hp,   Equipment, Star,         Pizza,     Bomb,
                                                  Ice,  Shoe,      Giantization, Shield,    Exp1,
                                                  Exp2, Exp3,      Magnet,       BombSanta, MedalHeroMode};
    if (auto* currency = reward.Currency()) return NameOf(currency->Type);
    if (reward.Type == Pumpkin || reward.Type == ChristmasBox) return NameOf(reward.Type) + "10";
    return namedItems.contains(reward.Type) ? NameOf(reward.Type) : "";
}

const Template* GetItem(const LootData& reward) {
    std::string name = GetItemName(reward);
    return name.empty() ? nullptr : ResourceManager::LoadItem(name);
}

std::vector<LootData> DrawRandomRewards(const std::vector<LootData>& rewards, int excludedSlots) {
    std::vector<LootData> resolved, fragments;
    for (LootData reward : rewards) {
        if (auto* fragment = reward.Fragment()) {
            std::vector<FragmentData> slots = DrawSlots(*fragment, excludedSlots);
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

std::vector<LootData> ResolveRewards(const std::vector<LootData>& rewards) {
    return DrawRandomRewards(ReplaceIfOwned(rewards));
}

int GetExpByType(LootType orb) {
    switch (orb) {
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
