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
// What it counts as among the gains; nothing for kinds that are not counted.
std::optional<std::pair<std::string, uint64_t>> GainOf(const LootData& reward) {
    if (auto* currency = reward.Currency()) return {{NameOf(currency->Type), currency->Value}};
    if (auto* equipment = reward.Equipment()) return {{"Equipment", uint64_t(equipment->Rarity)}};
    if (reward.Type == LootType::Pet) return {{"Pet", uint64_t(reward.Number())}};
    return {};
}

void ChoosePiece(EquipmentData& item) {
    if (item.Id != AnyPiece) return;
    item.Id = MathExtension::Random(Base::GetDroppableEquipment(), PaidRandom())->Id;
}

// One entry for each slot, in the order in which they are drawn.
std::vector<FragmentData> SlotsOf(const FragmentData& fragments, int without) {
    std::vector<FragmentData> slots;
    for (int64_t i = 0; i < fragments.Amount; i++) {
        EquipmentType type = fragments.Type;
        if (fragments.Random) type = MathExtension::Random(EquipmentType(), without + 1, PaidRandom());
        auto slot = std::ranges::find(slots, type, &FragmentData::Type);
        if (slot == slots.end()) slot = slots.insert(slot, {false, type, 0});
        slot->Amount++;
    }
    return slots;
}

void Open(EquipmentDataSuper item) {
    ChoosePiece(item);
    Save::Equipment.Open(item);
    MissionManager::AddFoundEquipment();
}

void Open(int hero) {
    Save::Skin.Open(hero, false);
    bool isRunUnderWay = !Save::Ability.Ability.empty();
    if (!isRunUnderWay) Save::Skin.ReplaceFirstHero();
}

// Throws for what no table has.
void Give(const LootData& reward) {
    if (auto* currency = reward.Currency()) return Save::User.IncreaseCurrency(*currency);
    if (auto* fragment = reward.Fragment()) return Save::User.IncreaseFragment(*fragment);
    if (auto* special = std::get_if<EquipmentDataSuper>(&reward.Data)) return Open(*special);
    if (auto* item = reward.Equipment()) return Open({*item});
    int number = int(reward.Number());
    if (reward.Type == LootType::Hero) Open(Base::Hero[number].Id);
    if (reward.Type == LootType::Pet) Save::Pet.Open(Base::Pet[number].Id, false);
    if (auto* event = EventDefinition::FindByToken(reward.Type))
        event->AddToken(number);  // all else only lies about in battles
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
    constexpr int foodForSold = 100, foodForFree = 20;  // about what a pack asks for the pet in it, and a day's present
    if (!IsAlreadyOwned(reward, pendingCopies)) return reward;
    if (reward.Type == LootType::Hero) return CurrencyData{CurrencyType::SuperKey, 1};
    auto& cost = Base::Pet[int(reward.Number())].Cost;
    bool isSold = cost && cost->Type == ReceiveType::Purchase;
    return FragmentData{false, EquipmentType::Pet, isSold ? foodForSold : foodForFree};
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
    for (const LootData& promised : rewards) {
        LootData reward = ReplaceIfOwned(promised);
        try {
            Give(reward);
            auto gain = GainOf(reward);
            if (gain && !source.empty()) Save::General.Gain(gain->first, gain->second);
        } catch (const std::exception& e) {
            LogException("[Loot] " + ToText(reward) + " cannot be given", e);
        }
    }
    Save::MarkChanged();
}

void MergeInto(std::vector<LootData>& list, const LootData& reward) {
    for (LootData& other : list) {
        auto* money = std::get_if<CurrencyData>(&other.Data);
        auto* fragments = std::get_if<FragmentData>(&other.Data);
        if (money && reward.Currency() && money->Type == reward.Currency()->Type) {
            money->Value += reward.Currency()->Value;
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
    std::vector<LootData> settled = ResolveRewards(rewards);
    for (const LootData& reward : settled) MergeInto(Save::General.Unseen, reward);  // before any counter looks
    Loot(settled, "Left");
}

std::string GetItemName(const LootData& reward) {
    using enum LootType;
    static const std::set<LootType> byName = {Hp,   Equipment, Star,         Pizza,     Bomb,
                                              Ice,  Shoe,      Giantization, Shield,    Exp1,
                                              Exp2, Exp3,      Magnet,       BombSanta, MedalHeroMode};
    if (auto* currency = reward.Currency()) return NameOf(currency->Type);
    if (reward.Type == Pumpkin || reward.Type == ChristmasBox) return NameOf(reward.Type) + "10";
    return byName.contains(reward.Type) ? NameOf(reward.Type) : "";
}

const Template* GetItem(const LootData& reward) {
    std::string name = GetItemName(reward);
    return name.empty() ? nullptr : ResourceManager::LoadItem(name);
}

std::vector<LootData> DrawRandomRewards(const std::vector<LootData>& rewards, int excludedSlots) {
    std::vector<LootData> settled, fragments;
    for (LootData reward : rewards) {
        if (auto* fragment = reward.Fragment()) {
            std::vector<FragmentData> slots = SlotsOf(*fragment, excludedSlots);
            fragments.insert(fragments.end(), slots.begin(), slots.end());
            continue;
        }
        if (auto* item = std::get_if<EquipmentData>(&reward.Data)) ChoosePiece(*item);
        if (auto* special = std::get_if<EquipmentDataSuper>(&reward.Data)) ChoosePiece(*special);
        settled.push_back(reward);
    }
    settled.insert(settled.end(), fragments.begin(), fragments.end());
    return settled;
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
