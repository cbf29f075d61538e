#include "save/Loot.h"

#include <set>

#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "engine/base/Log.h"
#include "framework/Draws.h"
#include "framework/ResourceManager.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/events/EventDefinition.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Ability.h"

namespace {
// Counts a granted reward in the statistics. Only currencies, gear and pets are counted.
void CountInStatistics(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) Save::General.Gain(GetEnumName(currency->Type), currency->Value);
    if (auto* equipment = reward.AsEquipment()) Save::General.Gain("Equipment", uint64_t(equipment->Rarity));
    if (reward.Type == LootType::Pet) Save::General.Gain("Pet", uint64_t(reward.GetIdOrAmount()));
}

// If the ID is the placeholder `AnyPiece`, sets it to the ID of a randomly drawn piece of gear.
void DrawEquipmentIfRandom(EquipmentData& equipment) {
    if (equipment.Id != AnyPiece) return;
    equipment.Id = MathExtension::Random(Base::GetDroppableEquipment(), GetPurchaseRandomStream())->Id;
}

void DrawEquipmentIfRandom(LootData& reward) {
    if (auto* equipment = std::get_if<EquipmentData>(&reward.Data)) DrawEquipmentIfRandom(*equipment);
    if (auto* ownedEquipment = std::get_if<EquipmentDataSuper>(&reward.Data)) DrawEquipmentIfRandom(*ownedEquipment);
}

// Returns the equipment slot of the fragments. If the slot is random, draws one of the slots up to `lastSlot`.
EquipmentType ChooseSlot(const FragmentData& fragments, EquipmentType lastSlot) {
    if (!fragments.Random) return fragments.Type;
    constexpr EquipmentType firstSlot = EquipmentType::MainWeapon;
    return EquipmentType(MathExtension::Random(int(firstSlot), int(lastSlot), GetPurchaseRandomStream()));
}

void AddFragment(std::vector<FragmentData>& fragmentsBySlot, EquipmentType slot) {
    auto existing = std::ranges::find(fragmentsBySlot, slot, &FragmentData::Type);
    if (existing != fragmentsBySlot.end()) existing->Amount++;
    else fragmentsBySlot.push_back({.Type = slot, .Amount = 1});
}

// Splits fragments into one entry for each equipment slot. Draws a random slot for each fragment if `Random` is set.
std::vector<FragmentData> SplitFragmentsBySlot(const FragmentData& fragments, EquipmentType lastSlot) {
    std::vector<FragmentData> fragmentsBySlot;
    for (int64_t i = 0; i < fragments.Amount; i++) AddFragment(fragmentsBySlot, ChooseSlot(fragments, lastSlot));
    return fragmentsBySlot;
}

// Returns the equipment in a reward with all details that the reward contains.
EquipmentDataSuper GetDetailedEquipment(const LootData& equipmentReward) {
    auto* detailedEquipment = std::get_if<EquipmentDataSuper>(&equipmentReward.Data);
    return detailedEquipment ? *detailedEquipment : EquipmentDataSuper{*equipmentReward.AsEquipment()};
}

void GrantEquipment(const LootData& equipmentReward) {
    EquipmentDataSuper equipment = GetDetailedEquipment(equipmentReward);
    DrawEquipmentIfRandom(equipment);
    Save::Equipment.Add(equipment);
    MissionManager::ReportEquipmentFound();
}

void GrantHero(int heroId) {
    const HeroEntity& hero = Base::Hero[heroId];
    Save::Skin.AddHeroForLaterSelection(hero.Id);
    const bool hasUnfinishedRun = !Save::Ability.Ability.empty();
    if (!hasUnfinishedRun) Save::Skin.SwitchFromStarterToNewHero();
}

void GrantPet(int petId) {
    const PetEntity& pet = Base::Pet[petId];
    Save::Pet.AddPetAndSelectIfNone(pet.Id);
}

// Adds tokens to the event that uses `tokenType`. Does nothing if no event uses this type, for example for items that
// exist only in battles.
void GrantEventTokens(LootType tokenType, int count) {
    if (auto* event = EventDefinition::FindByToken(tokenType)) event->AddToken(count);
}

// Grants a single reward. Throws an exception if the reward contains a hero, pet or item that is not in the tables.
void Grant(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) Save::User.IncreaseCurrency(*currency);
    else if (auto* fragments = reward.AsFragment()) Save::User.IncreaseFragment(*fragments);
    else if (reward.AsEquipment()) GrantEquipment(reward);
    else if (reward.Type == LootType::Hero) GrantHero(int(reward.GetIdOrAmount()));
    else if (reward.Type == LootType::Pet) GrantPet(int(reward.GetIdOrAmount()));
    else GrantEventTokens(reward.Type, int(reward.GetIdOrAmount()));
}

// Grants a single reward. If this is not possible, logs the reason.
void TryGrant(const LootData& reward, bool isCountedInStatistics) {
    try {
        Grant(reward);
        if (isCountedInStatistics) CountInStatistics(reward);
    } catch (const std::exception& exception) {
        LogException("[Loot] " + ToText(reward) + " cannot be granted", exception);
    }
}

// Merges two rewards of the same currency, or fragments for the same slot. Returns false if this is not possible.
bool TryMergeReward(LootData& existingReward, const LootData& addedReward) {
    auto* currency = std::get_if<CurrencyData>(&existingReward.Data);
    auto* addedCurrency = addedReward.AsCurrency();
    if (currency && addedCurrency && currency->Type == addedCurrency->Type) {
        currency->Value += addedCurrency->Value;
        return true;
    }
    auto* fragments = std::get_if<FragmentData>(&existingReward.Data);
    auto* addedFragments = addedReward.AsFragment();
    if (fragments && addedFragments && fragments->Type == addedFragments->Type) {
        fragments->Amount += addedFragments->Amount;
        return true;
    }
    return false;
}
}  // namespace

namespace Utils {

bool IsDuplicateReward(const LootData& reward, int copiesNotYetGranted) {
    const int heroOrPetId = int(reward.GetIdOrAmount());
    if (reward.Type == LootType::Hero) {
        const SkinSave* ownedHero = Save::Skin.FindHero(heroOrPetId);
        return ownedHero && !ownedHero->NeedsMoreCopies(copiesNotYetGranted);
    }
    if (reward.Type == LootType::Pet) return Save::Pet.FindPet(heroOrPetId) || copiesNotYetGranted > 0;
    return false;
}

LootData ReplaceDuplicateWithResource(const LootData& reward, int copiesNotYetGranted) {
    // The player receives this amount of pet food instead of a pet that they already own.
    constexpr int FoodForPurchasablePet = 100;
    constexpr int FoodForFreePet = 20;
    if (!IsDuplicateReward(reward, copiesNotYetGranted)) return reward;
    if (reward.Type == LootType::Hero) return CurrencyData{.Type = CurrencyType::SuperKey, .Value = 1};
    const PetEntity& pet = Base::Pet[int(reward.GetIdOrAmount())];
    const bool isPurchasable = pet.Cost && pet.Cost->Type == ReceiveType::Purchase;
    return FragmentData{.Type = EquipmentType::Pet, .Amount = isPurchasable ? FoodForPurchasablePet : FoodForFreePet};
}

std::vector<LootData> ReplaceDuplicatesWithResources(std::vector<LootData> rewards) {
    for (auto reward = rewards.begin(); reward != rewards.end(); ++reward) {
        const auto earlierCopies = std::count(rewards.begin(), reward, *reward);
        *reward = ReplaceDuplicateWithResource(*reward, int(earlierCopies));
    }
    return rewards;
}

std::vector<LootData> GetDisplayedRewards(const std::vector<LootData>& rewards, bool keepDuplicates) {
    return keepDuplicates ? rewards : ReplaceDuplicatesWithResources(rewards);
}

void Loot(const std::vector<LootData>& rewardsToGrant, const std::string& analyticsSource) {
    const bool areCountedInStatistics = !analyticsSource.empty();
    // Most callers have not replaced duplicates. For the others, this changes nothing.
    for (const LootData& reward : rewardsToGrant)
        TryGrant(ReplaceDuplicateWithResource(reward), areCountedInStatistics);
    Save::MarkRecordsChanged();
}

void AddOrMergeReward(std::vector<LootData>& rewards, const LootData& addedReward) {
    for (LootData& existingReward : rewards)
        if (TryMergeReward(existingReward, addedReward)) return;
    rewards.push_back(addedReward);
}

void GrantUnclaimedRewards(const std::vector<LootData>& rewards) {
    const std::vector<LootData> finalRewards = RollRewardsWithoutDuplicates(rewards);
    // Store the rewards, so that the menu can show them later.
    for (const LootData& reward : finalRewards) AddOrMergeReward(Save::General.UnseenRewards, reward);
    Loot(finalRewards, "Left");
}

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

std::vector<LootData> RollRandomRewards(const std::vector<LootData>& rewards, EquipmentType lastFragmentSlot) {
    std::vector<LootData> finalRewards;
    std::vector<LootData> fragmentRewards;
    for (LootData reward : rewards) {
        if (auto* fragments = reward.AsFragment()) {
            std::ranges::copy(SplitFragmentsBySlot(*fragments, lastFragmentSlot), std::back_inserter(fragmentRewards));
        } else {
            DrawEquipmentIfRandom(reward);
            finalRewards.push_back(reward);
        }
    }
    std::ranges::copy(fragmentRewards, std::back_inserter(finalRewards));
    return finalRewards;
}

std::vector<LootData> RollRewardsWithoutDuplicates(const std::vector<LootData>& rewards) {
    return RollRandomRewards(ReplaceDuplicatesWithResources(rewards));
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
