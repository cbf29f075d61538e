// Grants rewards to the player. Some rewards are undecided at first: "any epic piece" becomes a specific one, and a pet
// that the player already owns becomes food for pets. DuplicateRewards.cpp and RandomRewards.cpp decide them. Screens
// call these functions before they show a reward. For all other rewards, GetFinalReward() does this just before they
// are granted.
#include "save/Loot.h"

#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "engine/base/Log.h"
#include "save/MissionManager.h"
#include "save/events/EventDefinition.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Ability.h"

using Utils::StatisticsRule;

namespace {
// Counts a granted reward in the statistics: the amount of a currency, the rarity of a piece of gear, or the ID of a
// pet. Other rewards are not counted.
void AddToStatistics(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) Save::General.Gain(GetEnumName(currency->Type), currency->Value);
    if (auto* equipment = reward.AsEquipment()) Save::General.Gain("Equipment", uint64_t(equipment->Rarity));
    if (reward.Type == LootType::Pet) Save::General.Gain("Pet", uint64_t(reward.GetIdOrAmount()));
}

// Returns what the player receives for a reward. Returns a reward that is already decided unchanged.
LootData GetFinalReward(const LootData& reward) {
    const LootData newReward = Utils::ReplaceDuplicateWithResource(reward);
    // Random fragments stay undecided here, because they can become several rewards. IncreaseFragment() decides them.
    return newReward.AsEquipment() ? Utils::RollRandomRewards({newReward}).front() : newReward;
}

// Returns the equipment in a reward with all details that the reward contains.
EquipmentDataSuper GetDetailedEquipment(const LootData& equipmentReward) {
    auto* detailedEquipment = std::get_if<EquipmentDataSuper>(&equipmentReward.Data);
    return detailedEquipment ? *detailedEquipment : EquipmentDataSuper{*equipmentReward.AsEquipment()};
}

void GrantEquipment(const LootData& equipmentReward) {
    Save::Equipment.Add(GetDetailedEquipment(equipmentReward));
    MissionManager::CountEquipmentForAchievement();
}

void GrantHero(int heroId) {
    const HeroEntity& hero = Base::Hero[heroId];  // throws an exception if there is no such hero
    Save::Skin.AddHeroForLaterSelection(hero.Id);
    const bool hasUnfinishedRun = !Save::Ability.Ability.empty();
    if (!hasUnfinishedRun) Save::Skin.SwitchFromStarterToNewHero();
}

void GrantPet(int petId) {
    const PetEntity& pet = Base::Pet[petId];  // throws an exception if there is no such pet
    Save::Pet.AddPetAndSelectIfNone(pet.Id);
}

// Adds tokens to the event that uses `tokenType`. Does nothing if no event uses this type, for example for items that
// exist only in battles.
void GrantEventTokens(LootType tokenType, int count) {
    if (auto* event = EventDefinition::FindByToken(tokenType)) event->AddToken(count);
}

int GetHeroOrPetId(const LootData& reward) { return int(reward.GetIdOrAmount()); }
int GetTokenCount(const LootData& reward) { return int(reward.GetIdOrAmount()); }

// Grants a single reward. Throws an exception if the reward contains a hero, pet or item that is not in the tables.
void Grant(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) Save::User.IncreaseCurrency(*currency);
    else if (auto* fragments = reward.AsFragment()) Save::User.IncreaseFragment(*fragments);
    else if (reward.AsEquipment()) GrantEquipment(reward);
    else if (reward.Type == LootType::Hero) GrantHero(GetHeroOrPetId(reward));
    else if (reward.Type == LootType::Pet) GrantPet(GetHeroOrPetId(reward));
    else GrantEventTokens(reward.Type, GetTokenCount(reward));
}

// Grants a single reward. If this is not possible, logs the reason.
void TryGrant(const LootData& reward, StatisticsRule statistics) {
    try {
        const LootData finalReward = GetFinalReward(reward);
        Grant(finalReward);
        if (statistics == StatisticsRule::Count) AddToStatistics(finalReward);
    } catch (const std::exception& exception) {
        LogException("[Loot] " + ToText(reward) + " cannot be granted", exception);
    }
}
}  // namespace

namespace Utils {

void GrantRewards(const std::vector<LootData>& rewards, StatisticsRule statistics) {
    for (const LootData& reward : rewards) TryGrant(reward, statistics);
    Save::MarkRecordsChanged();
}

// The player has earned these rewards, but not claimed them in time. The player receives them now, and the menu shows
// them later. So this function decides the rewards first. GrantRewards() does not change rewards that are decided.
void GrantUnclaimedRewards(const std::vector<LootData>& rewards) {
    const std::vector<LootData> finalRewards = RollRewardsWithoutDuplicates(rewards);
    for (const LootData& reward : finalRewards) AddOrMergeReward(Save::General.UnseenRewards, reward);
    GrantRewards(finalRewards, StatisticsRule::Count);
}

}  // namespace Utils
