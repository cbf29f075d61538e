// Tests records of the player: currencies, heroes, pets, gear, chests and the campaign run.
#include <algorithm>

#include "content/battle/Zone.h"
#include "content/progression/Rarity.h"
#include "content/progression/Upgrade.h"
#include "content/store/PiggyBank.h"
#include "content/store/Vip.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/events/NewHero.h"
#include "save/events/Tournament.h"
#include "save/player/Artifact.h"
#include "save/player/Banners.h"
#include "save/player/Chests.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/Achievement.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Rookie.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"
#include "tests/support/Profile.h"

using enum RarityEquipment;

namespace {
class PlayerRecords : public Profile {};
uint64_t& GetCurrency(CurrencyType type) { return Save::User.Currency[type]; }
DateTime GetNow() { return UnbiasedTime::UtcNow(); }
}  // namespace

TEST_F(PlayerRecords, EnergyRegeneratesUpToItsLimit) {
    auto& energy = GetCurrency(CurrencyType::Energy);
    uint64_t limit = Tuning().EnergySystem_MaxEnergyNormal;
    int interval = Tuning().EnergySystem_CooldownAddEnergyInSeconds;
    energy = limit - 5;
    Save::User.LastCooldownEnergyTime = GetNow().AddSeconds(-3.5 * interval);
    Save::User.CalculateEnergyOffline();
    EXPECT_EQ(energy, limit - 2);
    EXPECT_NEAR((GetNow() - Save::User.LastCooldownEnergyTime).TotalSeconds(), interval / 2, 1)
        << "the time since the last regeneration must be kept";
    Clock::AdvanceSimulatedClocks(100 * interval);
    Save::User.CalculateEnergyOffline();
    EXPECT_EQ(energy, limit);

    energy = limit - 5;
    Save::User.LastCooldownEnergyTime = GetNow().AddDays(400);
    DatasaveManager::RepairAllRecords();
    EXPECT_EQ(energy, limit - 5);
    EXPECT_EQ(Save::User.LastCooldownEnergyTime, GetNow()) << "a start time in the future must be reset";

    Save::User.IncreaseCurrency(CurrencyType::Energy, 1000);
    EXPECT_EQ(energy, Tuning().EnergySystem_MaxEnergyAdd);
    energy = 70;
    Save::User.IncreaseCurrency(CurrencyType::Energy, 1);
    EXPECT_EQ(energy, 70u) << "a gain must never reduce the energy";

    uint64_t normal = Base::NewVipMember[VipMemberType::Normal].PlusMaxEnergy;
    uint64_t premium = Base::NewVipMember[VipMemberType::Premium].PlusMaxEnergy;
    Save::NewVipMember.BuyNormal({"it", UnbiasedTime::UtcNow()});
    EXPECT_EQ(Save::User.GetPlusEnergyMonthCard(), limit + normal);
    Save::NewVipMember.BuyPremium({"it", UnbiasedTime::UtcNow()});
    EXPECT_EQ(Save::User.GetPlusEnergyMonthCard(), limit + normal + premium) << "each card must count once";
}

TEST_F(PlayerRecords, SpendingCountsForAchievementsAndMissions) {
    Save::User.CompleteZone(0);
    Save::Rookie.CheckOpen();
    GetCurrency(CurrencyType::Coin) = 100;
    Save::User.SubtractCurrency(CurrencyType::Coin, 150);
    EXPECT_EQ(GetCurrency(CurrencyType::Coin), 0u);
    EXPECT_EQ(Save::Achievement.DicDataAchievement[AchievementType::UseCoin].Current, 150u);
    EXPECT_EQ(Save::Rookie.Mission[RookieMissionType::ConsumeCoin], 150);
    EXPECT_EQ(Save::NewHeroMode.heroModeSave.Mission.Dictionary[NewHeroModeMissionType::ConsumeCoin].Progress, 150);

    auto fragments = [] {
        int sum = 0;
        for (auto [type, count] : Save::User.Fragment) sum += count;
        return sum;
    };
    Save::User.IncreaseFragment({.Random = true, .Amount = 600});
    EXPECT_EQ(fragments(), 600);
    EXPECT_EQ(Save::User.Fragment[EquipmentType::Pet], 0);
    EXPECT_GT(Save::User.Fragment[EquipmentType::Necklace], 50);
}

TEST_F(PlayerRecords, CompletedZonesUnlockFeatures) {
    EXPECT_EQ(Save::User.GetNextZone(), 0);
    for (int zone : {3110, 0, 1, 2}) Save::User.CompleteZone(zone);
    EXPECT_EQ(Save::User.CompletedZone, (std::vector{0, 1, 2})) << "zones of events must not count";
    EXPECT_TRUE(Save::IdleReward.IsUnlockIdleReward);
    EXPECT_FALSE(Save::PiggyBank.isUnlockPiggyBank);
    Save::User.CompleteZone(3);
    EXPECT_TRUE(Save::PiggyBank.isUnlockPiggyBank);

    Save::User.UnlockZone = {0, 3, 1};
    EXPECT_TRUE(Save::User.CheckUnlockZoneAbility(3));
    EXPECT_FALSE(Save::User.CheckUnlockZoneAbility(4));
    EXPECT_FALSE(Save::User.CheckUnlockZoneAbility(9001));
}

// The player pays 10 of 50 diamonds for a card. The game is then closed at different moments.
TEST_F(PlayerRecords, OnlyCardsOfAnUnfinishedLevelAreRefunded) {
    Save::User.CompleteZone(0);
    Save::Rookie.CheckOpen();
    auto countedDiamonds = [] {
        const auto& eventMissions = Save::NewHeroMode.heroModeSave.Mission.Dictionary;
        return std::vector{int64_t(Save::Achievement.DicDataAchievement[AchievementType::UseDiamond].Current),
                           Save::Rookie.Mission[RookieMissionType::ConsumeDiamond],
                           eventMissions.at(NewHeroModeMissionType::ConsumeDiamond).Progress};
    };
    const struct {
        const char* Name;
        std::function<void()> Event;
        uint64_t Diamonds;
    } cases[] = {
        {"nothing", [] {}, 50},
        {"all records are saved, as when the game goes to the background", [] { DatasaveManager::Save(); }, 50},
        {"the next card is bought", [] { Save::Zone.AddDiamondsSpentOnCards(0); }, 50},
        {"the run's abilities are saved", [] { Save::Zone.DisableCardRefund(); }, 40},
        {"the run is lost or left by the pause menu", [] { Utils::EndCampaignRun(); }, 40},
    };
    for (int level : {0, 2})
        for (auto& [name, event, diamonds] : cases) {
            SCOPED_TRACE(std::string(name) + " in level " + std::to_string(level));
            const std::vector<int64_t> before = countedDiamonds();
            GetCurrency(CurrencyType::Diamond) = 50;
            Save::Zone.SetLevel(level);
            Save::User.SubtractCurrency(CurrencyType::Diamond, 10);
            Save::Zone.AddDiamondsSpentOnCards(10);
            Step();
            event();
            Step();
            for (int start = 0; start < 3; start++) {
                Start();
                EXPECT_EQ(GetCurrency(CurrencyType::Diamond), diamonds);
            }
            const int64_t spent = int64_t(50 - diamonds);
            for (size_t i = 0; i < before.size(); i++) EXPECT_EQ(countedDiamonds()[i], before[i] + spent) << i;
        }
}

TEST_F(PlayerRecords, OnlyUnfinishedCampaignRunsContinueAfterARestart) {
    int last = Base::Zone[2].Level.size();
    Save::Zone.SetZone(2);
    Save::Zone.SetLevel(last - 1);
    Save::Zone.AddEquipment(EquipmentData{20, Epic, 3});
    Save::Zone.Pumpkin = 4;
    Save::Ability.SetAbility(5, 2);
    Save::Ability.SetAbility(43, 2);
    Save::Ability.AcceptEvolution(5, 1);
    Save::Ability.MergeSkillAbilityUtilmateAbility(5, Base::Ability[7]);
    Save::Hero.SetLevel(0.5f, 7);
    Save::Zone.Save();
    Save::Ability.Save();
    Save::Hero.Save();
    Step();
    Start();
    EXPECT_EQ(Save::Zone.Level, last - 1);
    ASSERT_EQ(Save::Zone.Equipment.size(), 1u);
    EXPECT_EQ(Save::Zone.Equipment[0], LootData(EquipmentData{20, Epic, 3}));
    Live::Zone.SetData(Save::Zone);
    EXPECT_EQ(Live::Zone.Equipment, Save::Zone.Equipment) << "collected items must be kept";
    EXPECT_EQ(Live::Zone.Pumpkin, 4);
    EXPECT_EQ(Save::Ability.GetLevelAbility(5), 4);
    EXPECT_EQ(Save::Ability.GetLevelAbility(43), 0) << "the ability is no longer offered";
    EXPECT_EQ(Save::Ability.AbilityMerged.at(7).LevelUp.size(), Base::Ability[7].LevelUp.size());
    EXPECT_EQ(Save::Hero.Level, 7);

    Save::Zone.SetLevel(last);
    Save::Zone.Save();
    Step();
    Start();
    EXPECT_TRUE(Save::User.HasCompletedZone(2)) << "the game was closed before the win was stored";
    EXPECT_EQ(Save::Zone.Zone, 3);
    EXPECT_EQ(Save::Zone.Level + int(Save::Ability.Ability.size()) + Save::Hero.Level, 0);

    Save::Zone.SetZone(Constant::ChristmasZoneId);
    Save::Zone.SetLevel(1);
    Save::Zone.Save();
    Step();
    Start();
    EXPECT_FALSE(Save::Zone.HasCompletedAnyLevel()) << "runs of events must not continue";
    EXPECT_EQ(Save::Zone.Zone, 3);

    Live::Zone.Clear();
    ZoneData event;
    event.Zone = 3110;
    event.Level = 2;
    event.IncreaseCurrency(CurrencyType::Coin, 9);
    Live::Zone.SetZone(4);
    Live::Zone.SetData(event);
    EXPECT_EQ(Live::Zone.Zone, 4);
    EXPECT_TRUE(Live::Zone.HasCurrency(CurrencyType::Coin, 9));
}

TEST_F(PlayerRecords, GearCanBeWornComparedAndFused) {
    auto& first = Save::Equipment.Open(20, Epic, 0);
    auto& second = Save::Equipment.Open(20, Rare, 2);
    EXPECT_EQ(int(first.Bonus.size()), Base::Rarity[Epic].Amount);
    EXPECT_EQ(second.Power, int(std::nearbyint(first.FindTableRow()->Coefficient * (300 + 600))));

    EquipmentType slot = first.Type();
    Save::Hero.Equip(slot, first.Id);
    int better = Utils::EquipmentCompare(second);
    Save::Hero.Equip(slot, second.Id);
    EXPECT_FALSE(first.Equiped);
    EXPECT_TRUE(second.Equiped);
    EXPECT_EQ(Utils::EquipmentCompare(second), 0);
    EXPECT_EQ(better, second.Power - first.Power);
    auto stats = Utils::WearEquipment();
    float main = first.FindTableRow()->Main.Value * (1 + Base::Rarity[Rare].Bonus) * (1 + 2 * 0.2f);
    auto stat = std::ranges::find(stats, first.FindTableRow()->Main.Type, &StatData::Type);
    ASSERT_NE(stat, stats.end());
    EXPECT_GE(stat->Value, main * 0.999f);

    const struct {
        RarityEquipment Source, Material;
        int Index;
        bool IsMaterial;
    } cases[] = {
        {Common, Common, 20, true},     {Common, Common, 22, false},   {Rare, Epic, 20, false},
        {Epic, Epic, 22, true},         {Epic2, Epic2, 22, false},     {Ancient1, Ancient, 22, true},
        {Ancient3, Ancient, 22, false}, {Ancient3, Ancient, 20, true}, {Legendary, Legendary, 20, false},
    };
    for (auto& c : cases) {
        EquipmentSave source{.Index = 20, .Rarity = c.Source}, material{.Index = c.Index, .Rarity = c.Material};
        EXPECT_EQ(material.IsReadyEvolve(source), c.IsMaterial)
            << GetEnumName(c.Source) << " with " << GetEnumName(c.Material);
    }
}

TEST_F(PlayerRecords, ConvertsGearOfOlderVersionsOnce) {
    auto& gear = Save::Equipment;
    for (RarityEquipment rarity : {Common, Epic1, Epic2}) gear.Open(20, rarity, 0);
    gear.Dictionary[41] = gear.Dictionary[0];
    gear.Dictionary[41].Bonus = {{99, 99}};
    gear.lastId = 7;
    for (const char* version : {"1.5.3", "2.1.0"}) Preferences::Delete(version);
    for (int start = 0; start < 2; start++) {
        gear.Fix();
        EXPECT_EQ(gear.Dictionary[0].Rarity, Uncommon);
        EXPECT_EQ(gear.Dictionary[1].Rarity, Ancient);
        EXPECT_EQ(gear.Dictionary[2].Rarity, Legendary);
        gear.Dictionary[0].Rarity = Uncommon;
    }
    EXPECT_EQ(gear.lastId, 42);
    auto* line = gear.Dictionary[41].FindBonusStatRow(0);
    ASSERT_TRUE(line) << "a bonus line that the table no longer has must become the last one";
    EXPECT_EQ(gear.Dictionary[41].Bonus[0].IndexValue, int(line->Value.size()) - 1);
}

TEST_F(PlayerRecords, SelectsGrantedHeroesAndPets) {
    Save::Skin.Open(5, true);
    EXPECT_EQ(Save::Hero.Skin, 0) << "a purchased hero must not be selected automatically";
    Utils::Loot({{LootType::Hero, 3}}, "");
    EXPECT_EQ(Save::Hero.Skin, 3);
    Utils::Loot({{LootType::Hero, 5}}, "");
    EXPECT_EQ(Save::Hero.Skin, 3);
    EXPECT_EQ(Save::Skin.Dictionary.at(5).Current, 2);

    Save::Pet.Open(1, false);
    Save::Pet.Open(2, false);
    EXPECT_EQ(Save::Hero.Pet, 1);
    Save::Pet.Dictionary.at(1).Level = 99;  // an earlier price table had more levels
    Save::Pet.Fix();
    EXPECT_TRUE(Base::UpgradePet.Find(Save::Pet.Dictionary.at(1).Level));
    Save::Pet.Dictionary.at(1).Level = 2;
    Save::Hero.Calculator();
    EXPECT_EQ(Save::Hero.Power, 900 + 300 + uint64_t(Base::Hero[3].Power));

    Save::Skin.Dictionary.at(3).Star = 2;
    auto stars = Utils::StarStat(3);
    float sum = 0, expected = Base::Hero[3].Stars[0].Value + Base::Hero[3].Stars[1].Value;
    for (auto& [type, star] : stars) sum += star.Value;
    EXPECT_FLOAT_EQ(sum, expected);
    Save::Skin.Dictionary.at(3).Level = 999;
    Save::Skin.Fix();
    EXPECT_LT(Save::Skin.Dictionary.at(3).Level, 999);
}

TEST_F(PlayerRecords, ChestsAndBannerCountOpenings) {
    auto& silver = Save::Chest.Get(ChestType::Silver);
    EXPECT_EQ((silver.LastOpenTime - GetNow()).TotalSeconds(), double(Base::Chest[ChestType::Silver].TimeFree));
    silver.Open();
    EXPECT_EQ(Save::Chest.Get(ChestType::Silver).Count, 1);

    auto& banner = Save::SBanner.GetSBanner(14);
    banner.Open();
    banner.SetLastOpenTime();
    EXPECT_EQ(banner.LastOpenTime, Save::RemoteConfig.NextDateTimeHeroBannerS());
    EXPECT_GT(banner.LastOpenTime, GetNow());
    EXPECT_EQ(Save::SBanner.GetSBanner(14).GachaNumber, 1);
    EXPECT_EQ(Save::SBanner.GetSBanner(8).GachaNumber, 0) << "another hero must start from zero";

    int id = Base::Artifact.begin()->Id, maxLevel = Base::Artifact.begin()->MaxLevel;
    for (int i = 0; i < maxLevel + 5; i++) Save::Artifact.LevelUp(id);
    EXPECT_EQ(Save::Artifact.GetLevel(id), maxLevel);
}
