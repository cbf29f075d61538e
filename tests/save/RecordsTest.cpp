// What the records do beside being kept.
#include "content/arena/Tournament.h"
#include "content/battle/Zone.h"
#include "content/bosses/DailyBoss.h"
#include "content/progression/Rarity.h"
#include "content/store/Daily.h"
#include "content/store/PiggyBank.h"
#include "content/store/Product.h"
#include "content/store/Vip.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/EventModeUtils.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Season.h"
#include "save/events/Titan.h"
#include "save/events/Tournament.h"
#include "save/events/Turns.h"
#include "save/events/Wheel.h"
#include "save/player/Artifact.h"
#include "save/player/Chests.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Offers.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/Achievement.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Daily.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"
#include "save/store/BlackMarket.h"
#include "save/store/GrowthPacks.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"
#include "save/store/PurchaseEvent.h"
#include "save/store/Purchases.h"
#include "save/store/ZonePacks.h"
#include "tests/support/Profile.h"

using enum RarityEquipment;

namespace {
class Records : public Profile {};
uint64_t& Held(CurrencyType type) { return Save::User.Currency[type]; }
DateTime Now() { return UnbiasedTime::UtcNow(); }
}  // namespace

TEST_F(Records, EnergyComesBackWithTime) {
    auto& energy = Held(CurrencyType::Energy);
    uint64_t cap = Tuning().EnergySystem_MaxEnergyNormal;
    int cooldown = Tuning().EnergySystem_CooldownAddEnergyInSeconds;
    energy = cap - 5;
    Save::User.LastCooldownEnergyTime = Now().AddSeconds(-3.5 * cooldown);
    Save::User.CalculateEnergyOffline();
    EXPECT_EQ(energy, cap - 2);
    EXPECT_NEAR((Now() - Save::User.LastCooldownEnergyTime).TotalSeconds(), cooldown / 2, 1)
        << "what was waited counts on";
    Clock::Pass(100 * cooldown);
    Save::User.CalculateEnergyOffline();
    EXPECT_EQ(energy, cap);

    energy = cap - 5;
    Save::User.LastCooldownEnergyTime = Now().AddDays(400);
    DatasaveManager::Repair();
    EXPECT_EQ(energy, cap - 5);
    EXPECT_EQ(Save::User.LastCooldownEnergyTime, Now()) << "a moment in the future must not stop it for good";

    Save::User.IncreaseCurrency(CurrencyType::Energy, 1000);
    EXPECT_EQ(energy, Tuning().EnergySystem_MaxEnergyAdd);
    energy = 70;
    Save::User.IncreaseCurrency(CurrencyType::Energy, 1);
    EXPECT_EQ(energy, 70u) << "a gain never takes any away";

    uint64_t normal = Base::NewVipMember[VipMemberType::Normal].PlusMaxEnergy;
    uint64_t premium = Base::NewVipMember[VipMemberType::Premium].PlusMaxEnergy;
    Save::NewVipMember.BuyNormal({"it", UnbiasedTime::UtcNow()});
    EXPECT_EQ(Save::User.GetPlusEnergyMonthCard(), cap + normal);
    Save::NewVipMember.BuyPremium({"it", UnbiasedTime::UtcNow()});
    EXPECT_EQ(Save::User.GetPlusEnergyMonthCard(), cap + normal + premium) << "each card counts once";
}

TEST_F(Records, SpendingCountsEverywhereItShould) {
    Save::User.CompleteZone(0);
    Save::Rookie.CheckOpen();
    Held(CurrencyType::Coin) = 100;
    Save::User.SubtractCurrency(CurrencyType::Coin, 150);
    EXPECT_EQ(Held(CurrencyType::Coin), 0u);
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

TEST_F(Records, WonZonesOpenWhatTheyShould) {
    EXPECT_EQ(Save::User.GetNextZone(), 0);
    for (int zone : {3110, 0, 1, 2}) Save::User.CompleteZone(zone);
    EXPECT_EQ(Save::User.CompletedZone, (std::vector{0, 1, 2})) << "those of events do not count";
    EXPECT_TRUE(Save::IdleReward.IsUnlockIdleReward);
    EXPECT_FALSE(Save::PiggyBank.isUnlockPiggyBank);
    Save::User.CompleteZone(3);
    EXPECT_TRUE(Save::PiggyBank.isUnlockPiggyBank);

    Save::User.UnlockZone = {0, 3, 1};
    EXPECT_TRUE(Save::User.CheckUnlockZoneAbility(3));
    EXPECT_FALSE(Save::User.CheckUnlockZoneAbility(4));
    EXPECT_FALSE(Save::User.CheckUnlockZoneAbility(9001));
}

// What an update changes reaches those who play already, and what they have done stays.
TEST_F(Records, TheTablesOfTodayHold) {
    const WheelOfFortuneEntity& prize = Base::WheelOfFortuneTable[3];
    auto& place = Save::WheelOfFortuneSave.Dictionary[3];
    place = {.Change = 55, .Limit = 0, .FirstChange = 40, .FullLimit = 0};
    DatasaveManager::Repair();
    EXPECT_EQ(place.Change, prize.Change + 15) << "which have grown";
    EXPECT_EQ(place.Limit, prize.Limit) << "its first limit";
    place = {.Change = prize.Change, .Limit = 1, .FirstChange = prize.Change, .FullLimit = prize.Limit + 2};
    DatasaveManager::Repair();
    EXPECT_EQ(place.Limit, 0) << "he has won it more often";
    place = {.Change = prize.Change, .Limit = 1};
    DatasaveManager::Repair();
    EXPECT_EQ(place.Limit, 1) << "an earlier version had put it aside, and noted no table";

    const int days = int(Base::Daily.size()), before = days - 3;
    for (int daysAgo : {0, 1, 5, 35}) {
        Save::Daily.CheckIn.assign(before, true);
        Save::Daily.Select = before - 1 + daysAgo;
        DatasaveManager::Repair();
        if (daysAgo == 0) Save::Daily.NextDay();
        EXPECT_TRUE(Save::Daily.CanReward() && Save::Daily.Select == before) << daysAgo;
    }

    Save::Equipment.Open(20, Epic, 9);
    Save::User.CompleteZone(0);
    DatasaveManager::Repair();
    const std::map<int64_t, int> asked = Save::Rookie.Equipment;
    Save::Rookie.Equipment = {{1, 7}};
    DatasaveManager::Repair();
    for (auto& [level, count] : asked) EXPECT_EQ(Save::Rookie.Equipment[level], count) << level;
    EXPECT_EQ(Save::Rookie.Equipment[1], 7);
}

TEST_F(Records, ARunGoesOnOrIsFinished) {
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
    EXPECT_EQ(Live::Zone.Equipment, Save::Zone.Equipment) << "what was picked up comes along";
    EXPECT_EQ(Live::Zone.Pumpkin, 4);
    EXPECT_EQ(Save::Ability.GetLevelAbility(5), 4);
    EXPECT_EQ(Save::Ability.GetLevelAbility(43), 0) << "nobody can learn it any more";
    EXPECT_EQ(Save::Ability.AbilityMerged.at(7).LevelUp.size(), Base::Ability[7].LevelUp.size());
    EXPECT_EQ(Save::Hero.Level, 7);

    Save::Zone.SetLevel(last);
    Save::Zone.Save();
    Step();
    Start();
    EXPECT_TRUE(Save::User.HasCompleted(2)) << "the game was closed before the win was noted";
    EXPECT_EQ(Save::Zone.Zone, 3);
    EXPECT_EQ(Save::Zone.Level + int(Save::Ability.Ability.size()) + Save::Hero.Level, 0);

    Save::Zone.SetZone(Constant::ChristmasZoneId);
    Save::Zone.SetLevel(1);
    Save::Zone.Save();
    Step();
    Start();
    EXPECT_FALSE(Save::Zone.IsWaiting()) << "no event's run goes on";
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

TEST_F(Records, GearIsRolledWornAndEvolved) {
    auto& first = Save::Equipment.Open(20, Epic, 0);
    auto& second = Save::Equipment.Open(20, Rare, 2);
    EXPECT_EQ(int(first.Bonus.size()), Base::Rarity[Epic].Amount);
    EXPECT_EQ(second.Power, int(std::nearbyint(first.Row()->Coefficient * (300 + 600))));

    EquipmentType slot = first.Type();
    Save::Hero.Equip(slot, first.Id);
    int better = Utils::EquipmentCompare(second);
    Save::Hero.Equip(slot, second.Id);
    EXPECT_FALSE(first.Equiped);
    EXPECT_TRUE(second.Equiped);
    EXPECT_EQ(Utils::EquipmentCompare(second), 0);
    EXPECT_EQ(better, second.Power - first.Power);
    auto stats = Utils::WearEquipment();
    float main = first.Row()->Main.Value * (1 + Base::Rarity[Rare].Bonus) * (1 + 2 * 0.2f);
    auto stat = std::ranges::find(stats, first.Row()->Main.Type, &StatData::Type);
    ASSERT_NE(stat, stats.end());
    EXPECT_GE(stat->Value, main * 0.999f);

    const struct {
        RarityEquipment Source, Material;
        int Index;
        bool Fits;
    } cases[] = {
        {Common, Common, 20, true},     {Common, Common, 22, false},   {Rare, Epic, 20, false},
        {Epic, Epic, 22, true},         {Epic2, Epic2, 22, false},     {Ancient1, Ancient, 22, true},
        {Ancient3, Ancient, 22, false}, {Ancient3, Ancient, 20, true}, {Legendary, Legendary, 20, false},
    };
    for (auto& c : cases) {
        EquipmentSave source{.Index = 20, .Rarity = c.Source}, material{.Index = c.Index, .Rarity = c.Material};
        EXPECT_EQ(material.IsReadyEvolve(source), c.Fits) << NameOf(c.Source) << " with " << NameOf(c.Material);
    }
}

TEST_F(Records, GearOfOlderVersionsIsBroughtUpToDateOnce) {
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
    auto* line = gear.Dictionary[41].StatOf(0);
    ASSERT_TRUE(line) << "a line that the table no longer has becomes its last one";
    EXPECT_EQ(gear.Dictionary[41].Bonus[0].IndexValue, int(line->Value.size()) - 1);
}

TEST_F(Records, HeroesAndPetsJoin) {
    Save::Skin.Open(5, true);
    EXPECT_EQ(Save::Hero.Skin, 0) << "who is bought is not chosen unasked";
    Utils::Loot({{LootType::Hero, 3}}, "");
    EXPECT_EQ(Save::Hero.Skin, 3);
    Utils::Loot({{LootType::Hero, 5}}, "");
    EXPECT_EQ(Save::Hero.Skin, 3);
    EXPECT_EQ(Save::Skin.Dictionary.at(5).Current, 2);

    Save::Pet.Open(1, false);
    Save::Pet.Open(2, false);
    EXPECT_EQ(Save::Hero.Pet, 1);
    Save::Pet.Dictionary.at(1).Level = 2;
    Save::Hero.Calculator();
    EXPECT_EQ(Save::Hero.Power, 900 + 300 + uint64_t(Base::Hero[3].Power));

    Save::Skin.Dictionary.at(3).Star = 2;
    auto stars = Utils::StarStat(3);
    float sum = 0, wanted = Base::Hero[3].Stars[0].Value + Base::Hero[3].Stars[1].Value;
    for (auto& [type, star] : stars) sum += star.Value;
    EXPECT_FLOAT_EQ(sum, wanted);
    Save::Skin.Dictionary.at(3).Level = 999;
    Save::Skin.Fix();
    EXPECT_LT(Save::Skin.Dictionary.at(3).Level, 999);
}

TEST_F(Records, ChestsAndTheBanner) {
    auto& silver = Save::Chest.Get(ChestType::Silver);
    EXPECT_EQ((silver.LastOpenTime - Now()).TotalSeconds(), double(Base::Chest[ChestType::Silver].TimeFree));
    silver.Open();
    EXPECT_EQ(Save::Chest.Get(ChestType::Silver).Count, 1);

    auto& banner = Save::SBanner.GetSBanner(14);
    banner.Open();
    banner.SetLastOpenTime();
    EXPECT_EQ(banner.LastOpenTime, Save::RemoteConfig.NextDateTimeHeroBannerS());
    EXPECT_GT(banner.LastOpenTime, Now());
    EXPECT_EQ(Save::SBanner.GetSBanner(14).GachaNumber, 1);
    EXPECT_EQ(Save::SBanner.GetSBanner(8).GachaNumber, 0) << "another hero begins anew";

    int id = Base::Artifact.begin()->Id, most = Base::Artifact.begin()->MaxLevel;
    for (int i = 0; i < most + 5; i++) Save::Artifact.LevelUp(id);
    EXPECT_EQ(Save::Artifact.LevelOf(id), most);
}

TEST_F(Records, RemoteTextsThatMakeNoSenseCountAsTheirDefaults) {
    auto& remote = Save::RemoteConfig;
    remote.Configs = RemoteConfigSave().Configs;
    int n = Base::DailyBossEnemy.size();
    std::set<int> bosses;
    for (int day = 0; day < n; day++, Clock::Pass(86400)) bosses.insert(remote.DailyBoss());
    EXPECT_EQ(int(bosses.size()), n) << "each boss has his day";

    DateTime start = remote.TimeStartBannerS();
    remote.Configs["time_start_hero_banner_s"] = "soon";
    remote.Configs["ab_count_level_tier2"] = "many";
    remote.Configs["time_change_dailyboss"] = "0";
    remote.Configs["Time_start_pizza_mode"] = "never";
    EXPECT_EQ(remote.TimeStartBannerS(), start);
    EXPECT_EQ(remote.Number("ab_count_level_tier2"), 2);
    EXPECT_EQ(remote.Time("Time_start_pizza_mode"), DateTime(2023, 9, 15));
    EXPECT_GT(remote.DailyBoss(), 0);

    int hero = remote.HeroBannerS();
    EXPECT_TRUE(hero == 14 || hero == 8);
    Clock::Pass((remote.NextDateTimeHeroBannerS() - Now()).TotalSeconds());
    EXPECT_EQ(remote.HeroBannerS(), hero == 14 ? 8 : 14);
    remote.Configs["time_start_hero_banner_s"] = "2090-01-01 00:00";
    EXPECT_EQ(remote.HeroBannerS(), 14) << "a rotation that has not begun shows its first hero";
    EXPECT_TRUE(Season::NewHero().IsOn()) << "and his event";
    remote.Configs["fixed_hero_banner_s"] = "7";
    EXPECT_EQ(remote.HeroBannerS(), 7);
    remote.Configs["fixed_hero_banner_s"] = "20";
    const int standIn = remote.HeroBannerS();
    EXPECT_LT(standIn, 15);
    for (int i = 0; i < 20; i++) EXPECT_EQ(remote.HeroBannerS(), standIn) << "whom this version does not know";

    EXPECT_EQ(remote.HeroNotInBannerS(), (std::vector{0, 1, 2, 3, 5, 6}));
    remote.Configs["hero_not_in_banner_s"] = "20";
    Save::General.SetFirstDayOpenGame();
    EXPECT_EQ(remote.HeroNotInBannerS().size(), 1u);
    remote.Configs["hero_not_in_banner_s"] = "14,15";
    EXPECT_EQ(remote.HeroNotInBannerS(), std::vector{14}) << "there is no hero 15";

    remote.Configs["fixed_hero_banner_s"] = remote.Configs["fixed_dailyboss"] = "";
    EXPECT_EQ(remote.HeroBannerS(), 0);
    EXPECT_EQ(remote.DailyBoss(), 0);
}

TEST_F(Records, TheCalendarOfEvents) {
    using EventModeUtils::CheckAvailable, EventModeUtils::CheckNotExpiredDate,
        EventModeUtils::CheckNotExpiredHolidayDate;
    const struct {
        DateTime Today;
        bool Plain, Autumn, NewYear;
    } days[] = {
        {{2026, 10, 10}, false, false, false}, {{2026, 10, 11}, true, false, false},
        {{2026, 10, 19}, true, false, false},  {{2026, 10, 25}, false, true, false},
        {{2026, 11, 10}, false, true, false},  {{2026, 11, 11}, false, false, false},
        {{2026, 12, 20}, false, false, true},  {{2027, 1, 5}, false, false, true},
        {{2027, 1, 6}, false, false, false},
    };
    for (auto& day : days) {
        GoTo(day.Today.AddHours(13));
        std::string text = day.Today.Text();
        EXPECT_EQ(CheckNotExpiredDate({2026, 10, 10}, {2026, 10, 20}), day.Plain) << text;
        EXPECT_EQ(CheckNotExpiredHolidayDate({2001, 10, 25}, {2002, 11, 10}), day.Autumn) << text;
        EXPECT_EQ(CheckNotExpiredHolidayDate({2001, 12, 15}, {2002, 1, 5}), day.NewYear) << text;
    }
    GoTo(DateTime(2026, 2, 3, 9));
    DateTime first(2026, 1, 28, 20);
    EXPECT_EQ(CheckAvailable({1}, 7, first), DateTime(2026, 2, 4));
    EXPECT_EQ(CheckAvailable({1, 7}, 2.5, first), DateTime(2026, 2, 5, 12));
    EXPECT_EQ(CheckAvailable({1}, 7, first, DateTime(2026, 2, 3)), std::nullopt);
    EXPECT_EQ(CheckAvailable({8}, 7, first), std::nullopt);
}

TEST_F(Records, AnEventThatIsOverBeginsAnewAfterADayOfGrace) {
    Save::RemoteConfig.Configs["Time_end_halloween_event"] = "2026-03-10 00:00";
    Save::Halloween.AddPumpkin(10);
    Save::Halloween.SubtractPumpkin(4);
    Save::Halloween.CheckCanGet(5);
    EXPECT_EQ(Save::Halloween.Pumpkin * 100 + Save::Halloween.NewPumpkin, 1006);
    EXPECT_EQ(Save::Halloween.CanGet, 1);
    const std::pair<DateTime, int> days[] = {{{2026, 3, 10, 5}, 10}, {{2026, 3, 11, 5}, 10}, {{2026, 3, 12, 5}, 0}};
    for (auto& [day, pumpkins] : days) {
        GoTo(day);
        Save::Halloween.Fix();
        Turns::Follow();
        EXPECT_EQ(Save::Halloween.Pumpkin, pumpkins) << day.Text();
        EXPECT_EQ(Save::Halloween.HalloweenEnable, day.Day() == 10);
    }
    Save::Halloween.NextDay();
    EXPECT_EQ(Save::Halloween.Mission[HalloweenMissionType::Login], 1) << "he is there, after all";
}

TEST_F(Records, ActionsReachEveryCounterOfWhatIsOn) {
    MissionManager::AddOpenChestMission(3);
    EXPECT_EQ(Save::Christmas.Mission[ChristmasMissionType::OpenChest], 0) << "it is off in March";
    GoTo(DateTime(2026, 12, 20));
    Turns::Follow();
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

TEST_F(Records, TheFirstNineDays) {
    auto& gear = Save::Equipment.Open(20, Epic, 30);
    EXPECT_FALSE(Save::Rookie.IsOpen);
    Save::User.CompleteZone(0);
    Save::Rookie.CheckOpen();
    auto& rookie = Save::Rookie;
    EXPECT_EQ(rookie.Mission[RookieMissionType::HaveEpicEquipment], 1) << "what he has already got counts";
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
    Clock::Pass(216 * 3600);
    rookie.NextDay();
    EXPECT_EQ(rookie.Mission[RookieMissionType::Checkin], 2) << "it is over";
}

TEST_F(Records, EachDayIsALoginFromTheFirstOn) {
    auto logins = [] {
        return std::tuple(Save::BattleFood.Missions.at(0).Value, Save::MissionBingoSave.Missions.at(0).Value,
                          Save::WheelOfFortuneMissionSave.Missions.at(0).Value,
                          Save::Achievement.DicDataAchievement[AchievementType::Login].Current);
    };
    for (int day = 1; day <= 3; day++) {
        EXPECT_EQ(logins(), std::tuple(day, day, day, day));
        Clock::Pass(86400);
        Start();
    }
}

TEST_F(Records, QuestsAndPassesMoveOn) {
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
    EXPECT_TRUE(pass.CheckLife()) << "the next one has begun";
}

TEST_F(Records, WhatIsSold) {
    auto& offers = Save::Offer;
    EXPECT_FALSE(offers.Dictionary.contains(OfferType::Ultimate));
    offers.Open(OfferType::Starter).BuySuccess();
    EXPECT_FALSE(offers.Dictionary.at(OfferType::Starter).IsCanBuy());
    offers.CheckOpen();
    EXPECT_TRUE(offers.Dictionary.at(OfferType::Supreme).IsRunTime());

    Save::GrowthPack.ClaimItemsPack(2, GrowthPackType::Premium10Dollars);
    EXPECT_FALSE(Save::GrowthPack.Dictionary.at(2).IsClaimPremium10);
    Save::GrowthPack.UnlockPremium(GrowthPackType::Premium10Dollars);
    Save::GrowthPack.ClaimItemsPack(2, GrowthPackType::Premium10Dollars);
    EXPECT_TRUE(Save::GrowthPack.Dictionary.at(2).IsClaimPremium10);
    for (int i = 0; i < 2; i++) Save::ZonePack.AddPackSave({7, 1});
    EXPECT_EQ(Save::ZonePack.Dictionary.at(7).Buy, 2);

    auto rewards = [] {
        int count = 0;
        for (; Save::VipMember.IsActive(); count++, Clock::Pass(86400))
            if (Save::VipMember.HasReward()) Save::VipMember.ClaimSuccess();
        return count;
    };
    EXPECT_FALSE(Save::VipMember.IsActive());
    Save::VipMember.Subscribe({"first", UnbiasedTime::UtcNow()});
    EXPECT_FALSE(Save::VipMember.HasReward());
    EXPECT_EQ(rewards(), 31);
    for (const char* payment : {"second", "third"}) Save::VipMember.Subscribe({payment, UnbiasedTime::UtcNow()});
    EXPECT_EQ(rewards(), 61) << "who pays twice gets twice as much";

    Save::NewVipMember.BuyPremium({"it", UnbiasedTime::UtcNow()});
    Clock::Pass(30 * 86400 + 30);
    Save::NewVipMember.Fix();
    EXPECT_TRUE(Save::NewVipMember.IsBoughtPremium);
    Clock::Pass(31);
    Save::NewVipMember.Fix();
    EXPECT_FALSE(Save::NewVipMember.IsBoughtPremium);
    EXPECT_TRUE(Save::NewVipMember.IsRemoveADS);

    Save::NewVipMember.BuyNormal({"it", UnbiasedTime::UtcNow()});
    for (double turn : {-20 * 365 * 86400., 20 * 365 * 86400.}) {
        Clock::TurnDevice(turn);
        Clock::Reboot();
        Save::NewVipMember.Fix();
        EXPECT_TRUE(Save::NewVipMember.IsBoughtNormal) << "an empty battery takes nothing that was paid for";
    }
}

TEST_F(Records, ThePiggyBank) {
    auto& row = Base::PiggyBank[0];
    for (int zone = 0; zone < 4; zone++) Save::User.CompleteZone(zone);
    Save::PiggyBank.PlusDiamondWin();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Min);
    Save::User.CompleteZone(4);
    Save::PiggyBank.PlusDiamondWin();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Min + row.Diamond_Win);
    for (int i = 0; i < 1000; i++) Save::PiggyBank.PlusDiamondLose();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Max);
    Purchases::Grant({"paid", row.Product});
    EXPECT_EQ(Held(CurrencyType::Diamond), uint64_t(row.Diamond_Max));
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Min);
    Save::PiggyBank.PlusDiamondWin();
    Clock::Pass(row.Duration * 60 + 30);
    Save::PiggyBank.Fix();
    EXPECT_GT(Save::PiggyBank.CurrentDiamond, row.Diamond_Min) << "a minute of grace";
    Clock::Pass(60);
    Save::PiggyBank.Fix();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Min);
}

TEST_F(Records, TheMarketAndTheSpendingEvent) {
    for (int day = 0; day < 50; day++) {
        Save::BlackMarket.RefreshItems();
        auto& items = Save::BlackMarket.BlackMarketItems;
        ASSERT_EQ(items.size(), 6u);
        for (int i = 0; i < 6; i++) {
            EXPECT_EQ(items[i].Id, i);
            EXPECT_EQ(items[i].IsAds, i < 2);
            EXPECT_NE(items[i].Reward(), LootData());
            if (i > 0)
                EXPECT_LE(std::ranges::count(Save::BlackMarket.duplicate, Save::BlackMarket.duplicate[i - 1]), 2);
        }
    }
    auto& spending = Save::PurchaseEventSave;
    for (int i = 0; i < 3; i++) spending.SetDataPurchase("com.brevix.quarlo.plenth.gem_0");
    EXPECT_TRUE(spending.HasSpent(3 * Base::Product["com.brevix.quarlo.plenth.gem_0"].Price));
    spending.ClaimPurchaseReward(spending.PurchaseItemSaves.at(0).Id);
    Clock::Pass(Tuning().LootTimePurchaseEvent * 60 + 1);
    spending.Fix();
    EXPECT_EQ(spending.MoneyPurchased, 0);
    EXPECT_FALSE(spending.PurchaseItemSaves.at(0).ISClaimed);
}

TEST_F(Records, BingoAndTheWheel) {
    auto& bingo = Save::Bingo;
    Save::Bingo.Reset();
    Save::Bingo.Fix();
    std::set<int> numbers;
    for (auto& cell : bingo.BingoItems) numbers.insert(cell.Id);
    EXPECT_EQ(numbers.size(), 25u) << "every number once, also on a second card";
    bingo.Milestones[0].Id = 99;
    bingo.Fix();
    for (auto& chest : Base::BingoMilestoneRewardTable) bingo.GetMilestone(chest.Id)->IsClaimed = true;
    EXPECT_FALSE(bingo.HaveRewardNeedToClaim()) << "only the chests of today's table count";
    bingo.ResetValue();
    Held(CurrencyType::BingoTicket) = 2;
    for (int i = 0; i < 3; i++) bingo.PlusMilestone(1);
    EXPECT_EQ(Held(CurrencyType::BingoTicket), 0u);
    EXPECT_FALSE(bingo.ClaimMilestone(0).empty());
    EXPECT_TRUE(bingo.ClaimMilestone(0).empty()) << "once";

    auto& wheel = Save::WheelOfFortuneSave;
    wheel.PlusCoinWheel(5);
    wheel.ResetLimitTime = 1;
    int limit = wheel.Dictionary.at(0).Limit;
    ASSERT_TRUE(wheel.IsHasTimeLimitSpecialReward());
    wheel.SubtractCoin(0);
    EXPECT_EQ(wheel.Dictionary.at(0).Limit, limit - 1);
    EXPECT_EQ(wheel.CoinWheelOfFortune * 10 + wheel.WheelTime, 41);
    Save::RemoteConfig.Configs["time_end_wheel_event"] = "2026-02-10 00:00";
    Turns::Follow();
    EXPECT_EQ(wheel.Dictionary.at(0).Limit, limit);
    EXPECT_EQ(wheel.CoinWheelOfFortune, 0);
    EXPECT_EQ(wheel.ResetLimitTime, 1);
}

TEST_F(Records, RanksAreWonAndLost) {
    auto& season = Save::Tournament;
    for (int i = 0; i < 2; i++) season.AddPoint(200, 0);
    EXPECT_TRUE(season.IsNoRank());
    season.SubtractPoint(100, 0);
    EXPECT_EQ(season.Rank, 1);
    auto [last, next] = season.GetLastAndNextPointRequire();
    EXPECT_GE(season.Point, last + int(0.8f * float(next - last)));
    EXPECT_LT(season.Point, next);

    season.Point = 0;
    season.NewRank = 1;
    season.NewStar = season.NewStarAmount = 0;
    season.AddPoint(Base::Tournament[2].Points[0], 0);
    EXPECT_EQ(season.Rank * 10 + season.Star, 20);
    EXPECT_EQ(season.NewRankAmount, 1);
    season.SubtractPoint(-100000, 0);
    EXPECT_EQ(season.Rank * 10 + season.Point, 10);
    season.NewRankAmount = 0;
    season.AddPoint(Base::Tournament[2].Points[0], 0);
    EXPECT_EQ(season.NewRankAmount, 0) << "a rank that comes back is no news";
    season.Clear();
    EXPECT_TRUE(season.IsNoRank() && season.Battles.empty());
}

TEST_F(Records, EachStandingIsNewsOnce) {
    auto& season = Save::Tournament;
    season.Rank = season.NewRank = 1;
    struct Move {
        RankStarPair To;
        bool IsNews;
    };
    for (auto [to, isNews] : std::vector<Move>{{{1, 3}, true},
                                               {{2, 0}, true},
                                               {{1, 2}, false},
                                               {{1, 3}, false},
                                               {{2, 0}, false},
                                               {{2, 1}, true},
                                               {{2, 3}, true},
                                               {{3, 1}, true},
                                               {{3, 1}, false}}) {
        int points = Base::Tournament[to.Rank].Points[to.Star] - season.Point;
        if (points < 0) season.SubtractPoint(points, 0);
        else season.AddPoint(points, 0);
        EXPECT_EQ(season.HasNews(), isNews) << "rank " << to.Rank << " with star " << to.Star;
        season.NewRankAmount = season.NewStarAmount = 0;
    }
}

TEST_F(Records, TheBannerHerosEvent) {
    auto& event = Save::NewHeroMode;
    auto& mission = event.heroModeSave.Mission.Dictionary.at(NewHeroModeMissionType::ConsumeDiamond);
    event.AddMission(mission.Type, mission.List.at(1).Target);
    for (int tries = 0; tries < 3; tries++) mission.ClaimAchievement();
    EXPECT_EQ(mission.ClaimedTargets(), 2) << "the third is not reached";
    event.IncreaseMedal(50);
    int id = event.heroModeSave.Shop.ShopBought.at(0).Id, bought = 0;
    while (event.heroModeSave.BuyShopItem(id)) bought++;
    EXPECT_EQ(bought, Base::NewHeroModeShop[id].Limit);
    GoTo(event.EndTime);
    Turns::Follow();
    EXPECT_EQ(event.heroModeSave.Medal + mission.Progress + event.heroModeSave.GetShopItem(id)->Bought, 0);
    EXPECT_GT(event.EndTime, Now());
}

TEST_F(Records, RewardsOfEveryKindAreGiven) {
    std::vector<LootData> rewards;
    for (LootType type : AllOf<LootType>()) rewards.push_back({type, 1});
    for (CurrencyType type : AllOf<CurrencyType>()) rewards.push_back({type, 1});
    rewards.push_back(EquipmentData{-1, Epic});
    rewards.push_back(EquipmentData{98765, Epic});
    rewards.push_back(EquipmentDataSuper{{32, Epic}, 0, true});
    rewards.push_back(FragmentData{false, EquipmentType::Hat, 4});
    auto before = Read();
    Utils::Loot(rewards, "Shop");
    EXPECT_EQ(ChangedSince(before), (std::set<std::string>{"User", "Skin", "Pet", "Hero", "Equipment", "Achievement",
                                                           "BattleFood", "Halloween", "Christmas", "DailyBoss", "Titan",
                                                           "NewHeroMode", "WheelOfFortuneSave"}));
    EXPECT_EQ(Save::Equipment.Dictionary.size(), 2u) << "what does not exist is passed over, and the rest is given";
    EXPECT_TRUE(Save::Equipment.Dictionary.at(1).Super);
    EXPECT_EQ(Save::General.Gain("Coin", 0), 1u);
}

TEST_F(Records, WhatRewardsLeaveOpenIsDrawnOnce) {
    EquipmentData any{-1, Epic, 3};
    auto settled = Utils::Settle({FragmentData{true, {}, 40},
                                  {CurrencyType::Coin, 5},
                                  any,
                                  FragmentData{false, EquipmentType::Ring, 5},
                                  FragmentData{true, {}, 0}});
    EXPECT_EQ(settled.at(0), LootData(CurrencyType::Coin, 5));
    const EquipmentData& drawn = *settled.at(1).Equipment();
    EXPECT_TRUE(Base::Equipment[drawn.Id].Random);
    EXPECT_EQ(drawn, (EquipmentData{drawn.Id, Epic, 3}));
    EXPECT_EQ(*settled.back().Fragment(), (FragmentData{false, EquipmentType::Ring, 5}));
    std::map<EquipmentType, int64_t> slots;
    for (size_t i = 2; i + 1 < settled.size(); i++) {
        auto& fragment = *settled[i].Fragment();
        EXPECT_FALSE(fragment.Random);
        EXPECT_NE(fragment.Type, EquipmentType::Pet);
        EXPECT_TRUE(slots.emplace(fragment.Type, fragment.Amount).second) << "one entry for each slot";
    }
    int64_t sum = 0;
    for (auto& [type, amount] : slots) sum += amount;
    EXPECT_EQ(sum, 40);
}
