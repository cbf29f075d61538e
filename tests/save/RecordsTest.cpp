// Tests features that use several records: rewards, player actions, quests and updated tables.
#include "content/bosses/DailyBoss.h"
#include "content/store/Daily.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RemoteConfig.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/EventPeriods.h"
#include "save/events/Halloween.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/events/Wheel.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Offers.h"
#include "save/player/Pets.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Daily.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/run/Zone.h"
#include "save/store/EventPeriodChange.h"
#include "save/store/GrowthPacks.h"
#include "tests/support/Profile.h"

using enum RarityEquipment;

namespace {
class Records : public Profile {};
}  // namespace

// Existing players must get the values of updated tables and keep their progress.
TEST_F(Records, AdaptsRecordsToUpdatedTables) {
    const WheelOfFortuneEntity& prize = Base::WheelOfFortuneTable[3];
    auto& place = Save::WheelOfFortuneSave.Dictionary[3];
    place = {.Change = 55, .Limit = 0, .TableWeight = 40, .TableLimit = 0};
    DatasaveManager::RepairAllRecords();
    EXPECT_EQ(place.Change, prize.Change + 15) << "gained weight must be kept";
    EXPECT_EQ(place.Limit, prize.Limit) << "a new limit must apply in full";
    place = {.Change = prize.Change, .Limit = 1, .TableWeight = prize.Change, .TableLimit = prize.Limit + 2};
    DatasaveManager::RepairAllRecords();
    EXPECT_EQ(place.Limit, 0) << "earlier wins must count for the new limit";

    const int days = int(Base::Daily.size()), before = days - 3;
    for (int daysAgo : {0, 1, 5, 35}) {
        Save::Daily.CheckIn.assign(before, true);
        Save::Daily.Select = before - 1 + daysAgo;
        DatasaveManager::RepairAllRecords();
        if (daysAgo == 0) Save::Daily.NextDay();
        EXPECT_TRUE(Save::Daily.CanReward() && Save::Daily.Select == before) << daysAgo;
    }

    Save::Equipment.Open(20, Epic, 9);
    Save::User.CompleteZone(0);
    DatasaveManager::RepairAllRecords();
    const std::map<int64_t, int> requiredLevels = Save::Rookie.Equipment;
    Save::Rookie.Equipment = {{1, 7}};
    DatasaveManager::RepairAllRecords();
    for (auto& [level, count] : requiredLevels) EXPECT_EQ(Save::Rookie.Equipment[level], count) << level;
    EXPECT_EQ(Save::Rookie.Equipment[1], 7);
}

TEST_F(Records, ActionsCountForAllActiveEvents) {
    MissionManager::AddOpenChestMission(3);
    EXPECT_EQ(Save::Christmas.Mission[ChristmasMissionType::OpenChest], 0) << "Christmas is not active in March";
    SetTime(DateTime(2026, 12, 20));
    EventPeriods::SwitchPeriodsIfDue();
    MissionManager::AddOpenChestMission(7);
    MissionManager::StackEnemyKilled();
    MissionManager::AddPlayTitanMission();
    EXPECT_EQ(Save::QuestDaily.DicQuestDailyValue[DailyQuestType::OpenChest], 10);
    EXPECT_EQ(Save::Halloween.Mission[HalloweenMissionType::OpenChest], 10);
    EXPECT_EQ(Save::Christmas.Mission[ChristmasMissionType::OpenChest], 7);
    EXPECT_EQ(Save::DailyBoss.Mission[DailyBossMissionType::DefeatEnemy], 1);
    auto& pizza = Save::BattleFood.Missions;
    EXPECT_EQ(std::ranges::find(pizza, PizzaMissionType::GachaChest, &MissionSave<PizzaMissionType>::Type)->Value, 10);
    auto& bingo = Save::MissionBingoSave.Missions;
    EXPECT_EQ(std::ranges::find(bingo, BingoMissionType::KillEnemy, &MissionSave<BingoMissionType>::Type)->Value, 1);
    EXPECT_EQ(Save::BattlePassVaruziv.Enemy, 1);
    EXPECT_EQ(Save::BattlePassCharacterCollectionSave.Dictionary.at(HeroType::Gojo).Enemy, 1);
    EXPECT_EQ(Save::Titan.GetMission(0)->Value, 1);
}

TEST_F(Records, RookieEventCountsMissionsUntilItEnds) {
    auto& gear = Save::Equipment.Open(20, Epic, 30);
    EXPECT_FALSE(Save::Rookie.IsOpen);
    Save::User.CompleteZone(0);
    Save::Rookie.CheckOpen();
    auto& rookie = Save::Rookie;
    EXPECT_EQ(rookie.Mission[RookieMissionType::HaveEpicEquipment], 1) << "gear from before the event must count";
    ASSERT_FALSE(rookie.Equipment.empty());
    int64_t level = rookie.Equipment.begin()->first;
    EXPECT_EQ(rookie.Equipment[level], gear.Level >= level);
    rookie.Tracking(RookieMissionType::UpgradeEquipment, level);
    rookie.Tracking(RookieMissionType::UpgradeEquipment, 9999);
    EXPECT_EQ(rookie.Equipment[level], 2);
    EXPECT_FALSE(rookie.Equipment.contains(9999));

    for (int i = 0; i < 2; i++) rookie.NextDay();
    rookie.Tracking(RookieMissionType::Checkin, 1);
    EXPECT_EQ(rookie.Mission[RookieMissionType::Checkin], 2);
    auto& mission = Base::RookieMission[RookieMissionType::Checkin];
    for (int i = 0; i < 2; i++) rookie.Receive(mission, 0);
    EXPECT_EQ(rookie.Point, mission.Point[0]);
    Clock::AdvanceSimulatedClocks(216 * 3600);
    rookie.NextDay();
    EXPECT_EQ(rookie.Mission[RookieMissionType::Checkin], 2) << "the event has ended";
}

TEST_F(Records, CountsOneLoginPerDay) {
    auto getLogins = [] {
        return std::tuple(Save::BattleFood.Missions.at(0).Value, Save::MissionBingoSave.Missions.at(0).Value,
                          Save::WheelOfFortuneMissionSave.Missions.at(0).Value,
                          Save::Achievement.DicDataAchievement[AchievementType::Login].Current);
    };
    for (int day = 1; day <= 3; day++) {
        EXPECT_EQ(getLogins(), std::tuple(day, day, day, day));
        Clock::AdvanceSimulatedClocks(86400);
        Start();
    }
}

TEST_F(Records, QuestsAndPassesAdvance) {
    Save::Quest.UpdatePassLevel(3, 1);
    Save::Quest.UpdatePassLevel(2, 7);
    EXPECT_TRUE(Save::Quest.CheckPassLevel(3001));
    EXPECT_FALSE(Save::Quest.CheckPassLevel(3002));
    for (int i = 0; i < 1000; i++) Save::Quest.NextQuest();
    EXPECT_EQ(Save::Quest.id, Base::Quest.size() - 1);

    EXPECT_TRUE(Save::DailyGift.CheckPrevItemReceived(0));
    EXPECT_FALSE(Save::DailyGift.CheckPrevItemReceived(1));
    for (int i = 0; i < 9; i++) Save::DailyGift.ClaimItem(0);
    EXPECT_TRUE(Save::DailyGift.CheckPrevItemReceived(1));

    auto& pass = Save::BattlePassVaruziv;
    EXPECT_TRUE(pass.CheckLife());
    pass.BuyPremium();
    Save::Offer.Dictionary.at(OfferType::BattlePass).Forever = false;
    EXPECT_FALSE(pass.CheckLife());
    EXPECT_FALSE(pass.BoughtPremium);
    EXPECT_TRUE(pass.CheckLife()) << "a new season has begun";
}

TEST_F(Records, GrantsRewardsOfEveryKind) {
    std::vector<LootData> rewards;
    for (LootType type : GetEnumValues<LootType>()) rewards.push_back({type, 1});
    for (CurrencyType type : GetEnumValues<CurrencyType>()) rewards.push_back({type, 1});
    rewards.push_back(EquipmentData{-1, Epic});
    rewards.push_back(EquipmentData{98765, Epic});
    rewards.push_back(EquipmentDataSuper{{32, Epic}, 0, true});
    rewards.push_back(FragmentData{false, EquipmentType::Hat, 4});
    auto before = ReadRecords();
    Utils::Loot(rewards, "Shop");
    EXPECT_EQ(
        GetChangedRecords(before),
        (std::set<std::string>{"User", "Skin", "Pet", "Hero", "Equipment", "Achievement", "BattleFood", "Halloween",
                               "Christmas", "DailyBoss", "Titan", "NewHeroMode", "WheelOfFortuneSave"}));
    EXPECT_EQ(Save::Equipment.Dictionary.size(), 2u) << "unknown items must be skipped, all others granted";
    EXPECT_TRUE(Save::Equipment.Dictionary.at(1).Super);
    EXPECT_EQ(Save::General.Gain("Coin", 0), 1u);
    EXPECT_EQ(Save::General.Gain("Equipment", 0), 2u * uint64_t(Epic)) << "counts the rarity of each piece";
}

TEST_F(Records, ResolvesRandomRewards) {
    EquipmentData any{-1, Epic, 3};
    auto resolved = Utils::RollRewardsWithoutDuplicates({FragmentData{true, {}, 40},
                                                         {CurrencyType::Coin, 5},
                                                         any,
                                                         FragmentData{false, EquipmentType::Ring, 5},
                                                         FragmentData{true, {}, 0}});
    EXPECT_EQ(resolved.at(0), LootData(CurrencyType::Coin, 5));
    const EquipmentData& drawn = *resolved.at(1).AsEquipment();
    EXPECT_TRUE(Base::Equipment[drawn.Id].Random);
    EXPECT_EQ(drawn, (EquipmentData{drawn.Id, Epic, 3}));
    EXPECT_EQ(*resolved.back().AsFragment(), (FragmentData{false, EquipmentType::Ring, 5}));
    std::map<EquipmentType, int64_t> slots;
    for (size_t i = 2; i + 1 < resolved.size(); i++) {
        auto& fragment = *resolved[i].AsFragment();
        EXPECT_FALSE(fragment.Random);
        EXPECT_NE(fragment.Type, EquipmentType::Pet);
        EXPECT_TRUE(slots.emplace(fragment.Type, fragment.Amount).second) << "must contain one entry for each slot";
    }
    int64_t sum = 0;
    for (auto& [type, amount] : slots) sum += amount;
    EXPECT_EQ(sum, 40);
}
