/*
 * Checks that purchases, progress and rewards of limited events end up in the right event period,
 * even if the clock, the time zone, the announced dates or the device change. The tests set a
 * simulated time, write dates into Save::RemoteConfig.Configs and then call
 * EventPeriods::SwitchPeriodsIfDue(), which acts on whatever time and dates are set at that
 * moment. Calendar provides these steps, and the fixtures derived from it add cloud saves, changed
 * dates or a number of days as a parameter. The tests work on the global Save records, so those
 * that loop over many cases load a copy of fresh records before each case.
 */
#include "save/events/EventPeriods.h"

#include "content/seasonal/Halloween.h"
#include "content/store/BattlePass.h"
#include "content/store/Money.h"
#include "content/store/Offer.h"
#include "content/store/Vip.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "save/DatasaveManager.h"
#include "save/MissionManager.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Wheel.h"
#include "save/player/Banners.h"
#include "save/player/Chests.h"
#include "save/player/General.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Daily.h"
#include "save/storage/CloudCopy.h"
#include "save/store/BlackMarket.h"
#include "save/store/EventPeriodChange.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"
#include "save/store/PurchaseEvent.h"
#include "save/store/Purchases.h"
#include "services/remote/LocalRemoteConfig.h"
#include "tests/support/Profile.h"

namespace {
// Fixture with the steps that move the game through time. They act on global state: the mission
// tables, the Save records, the simulated clock and the preferences.
class Calendar : public Profile {
protected:
    // Removes the targets of missions that grant event tokens, so that only the tests add tokens.
    Calendar() {
        Base::BingoMissionTable.RestoreAndModifyRows([](BingoMissionEntity& mission) { mission.Targets.clear(); });
        Base::WheelOfFortuneMissionTable.RestoreAndModifyRows(
            [](WheelOfFortuneMissionEntity& mission) { mission.Targets.clear(); });
    }
    // The tables outlive the test. Restoring them with a function that changes nothing brings the
    // targets back for the tests that follow.
    ~Calendar() {
        Base::BingoMissionTable.RestoreAndModifyRows([](BingoMissionEntity&) {});
        Base::WheelOfFortuneMissionTable.RestoreAndModifyRows([](WheelOfFortuneMissionEntity&) {});
    }
    // Sets the event dates that the remote configuration contains on the given day.
    static void SetDates(DateTime day) {
        // Declaring lines in the loop header keeps the loaded values alive during the loop.
        // Entries that the loaded configuration does not name keep their old values.
        for (auto lines = LocalRemoteConfig::LoadConfigValues(day); auto& line : *lines)
            Save::RemoteConfig.Configs[line.Name] = line.Value;
    }
    // Starts the game at the given time, with the current event dates.
    static void Visit(DateTime moment) {
        // The time and the dates must both be set before the switch, which decides from them
        // whether a period begins or ends. A test that calls SetTime() alone leaves the periods as
        // they were until the next switch.
        SetTime(moment);
        SetDates(moment);
        EventPeriods::SwitchPeriodsIfDue();
    }
    void SwitchToNewDevice() {
        // The preferences are closed before their files are deleted, so that Start() begins
        // without the old saved game.
        Preferences::Close();
        DeleteFiles();
        Start();
    }
    // Moves the clock to the next time at which the event is active. Returns this time.
    static DateTime GoToNextPeriod(GameEvent event, DateTime day) {
        // Returns the given day itself if the event is active then. Otherwise the loop jumps to
        // the announced start, or goes on by one day if that start has passed: from October 20 it
        // goes directly to a start on December 1, but to October 21 if the start was on October 5.
        // There is no upper limit, so the event must become active at some time. The periods are
        // not switched here, which is why callers pass the result to Visit().
        for (const EventDefinition& definition = EventDefinition::Get(event);;
             day = std::max(day.AddDays(1), definition.GetSchedule().Start)) {
            SetTime(day);
            SetDates(day);
            if (definition.GetSchedule().IsActive()) return day;
        }
    }
    static void LoadRecords(const Records& records) {
        for (auto& record : GetAllRecords()) {
            // Without the reset, fields that are missing in the copy would keep the values of the
            // previous test case.
            record.Reset();
            record.Read(records.at(record.Name));
        }
    }
};

// A product that an event sells, and a function that returns how much of it the player owns.
struct EventProduct {
    std::string Product;
    GameEvent Event;
    // By how much CountOwned must rise after one purchase: 1 for a pass, the number of tokens for
    // a package.
    int Amount = 1;
    // Returns a total, so the tests compare it with the value before the purchase. For a pass, the
    // flag converts to 0 or 1.
    std::function<int()> CountOwned;
};

std::vector<EventProduct> GetEventProducts() {
    std::vector<EventProduct> products = {
        {PurchaseProductKey::QuarloPlenthHalloween_premium, GameEvent::Halloween, 1,
         [] { return Save::Halloween.BoughtPremium; }},
        {PurchaseProductKey::QuarloPlenthChristmas_premium, GameEvent::Christmas, 1,
         [] { return Save::Christmas.BoughtPremium; }},
        {Base::Offer[OfferType::BattlePass].Product, GameEvent::BattlePass, 1,
         [] { return Save::BattlePassVaruziv.BoughtPremium; }},
        {Base::OfferBattlePassCharacterTable[HeroType::Gojo].Product, GameEvent::HeroPass, 1,
         [] { return Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo); }},
    };
    // Adds the packages of events with a schedule. Packages without a store product or without
    // event tokens are left out, because their purchase could not be seen in the token count.
    for (const EventDefinition& event : EventDefinition::GetAll())
        if (event.HasSchedule() && event.Packages.Rows)
            for (auto& package : *event.Packages.Rows)
                if (int tokens = event.CountTokens(package.Reward); !package.Product.empty() && tokens > 0)
                    products.push_back({package.Product, event.Id, tokens, event.GetTokenCount});
    return products;
}
}  // namespace

// Checks the first, a middle and the last day of each event period in autumn.
TEST_F(Calendar, NewPlayersHaveNoEventsUntilTheDatesAreFetched) {
    for (const EventPlan& plan : LocalRemoteConfig::LoadEventPlans()) {
        const EventPlan::Period period = plan.GetOpenOrNextPeriod(DateTime(2026, 10, 1));
        // A period of 10 days that begins on the 1st is checked on the 1st, the 6th and the 10th.
        for (DateTime day : {period.First, period.First.AddDays(period.GetDayCount() / 2), period.Last}) {
            SCOPED_TRACE(plan.StartSettingName + " " + day.ToString());
            Preferences::Close();
            DeleteFiles();
            // The simulated clock must run before Start(), so that the first launch already
            // happens during the event, while its dates are still unknown.
            Clock::StartSimulatedClocks(day.AddHours(9));
            Start();
            const EventDefinition* event = nullptr;
            for (const EventDefinition& definition : EventDefinition::GetAll()) {
                // Events without an announcement do not take their dates from these settings, so
                // they are not expected to be inactive here.
                if (!definition.Announcement) continue;
                // The name of the start setting links the plan to its event, which the checks
                // after the loop need.
                if (definition.Announcement->Start.Name == plan.StartSettingName) event = &definition;
                EXPECT_FALSE(definition.GetSchedule().IsActive()) << GetEnumName(definition.Id);
                EXPECT_TRUE(definition.GetSchedule().GetCurrentOrNearestPeriod().IsEmpty())
                    << GetEnumName(definition.Id) << " must have no next period";
                EXPECT_TRUE(EventPeriods::GetOpenPeriod(definition.Id).IsEmpty()) << GetEnumName(definition.Id);
            }
            ASSERT_TRUE(event);
            if (event->AddToken) event->AddToken(3);  // simulates a purchase on another device
            Visit(day.AddHours(9));
            EXPECT_FALSE(EventPeriods::GetOpenPeriod(event->Id).IsEmpty());
            // The first switch with known dates opens the period. It must not treat the tokens
            // that were added before as leftovers of an older period.
            if (event->AddToken) EXPECT_EQ(event->GetTokenCount(), 3);
            // The game is saved and started again without new dates being set, so the open period
            // must come from what was stored.
            Save::MarkRecordsChanged();
            Step();
            Start();
            EXPECT_FALSE(EventPeriods::GetOpenPeriod(event->Id).IsEmpty()) << "without a connection";
        }
    }
}

// On the day between the two periods, the player can still claim rewards of the first one.
TEST_F(Calendar, ConsecutivePeriodsAreSeparateForDailyPlayers) {
    auto setPizzaDates = [](const std::string& first, const std::string& last) {
        Save::RemoteConfig.Configs["Time_start_pizza_mode"] = "2026-03-" + first + " 00:00";
        Save::RemoteConfig.Configs["Time_end_pizza_mode"] = "2026-03-" + last + " 23:59";
    };
    for (int day = 3; day <= 20; day++) {
        SetTime(DateTime(2026, 3, day, 9));
        // The configuration holds one period at a time. From day 11 the dates of the second period
        // replace those of the first.
        if (day <= 10) setPizzaDates("01", "10");
        else setPizzaDates("11", "20");
        EventPeriods::SwitchPeriodsIfDue();
        // Added after the switch, so that the pizza belongs to the first period.
        if (day == 3) Save::BattleFood.IncreasePizza(5);
        // On day 11 the second period is already announced, but the first one stays open for its
        // day of grace, so the 5 pizzas remain. On day 12 the second period begins with 0.
        EXPECT_EQ(Save::BattleFood.Pizza, day <= 11 ? 5 : 0) << "on day " << day;
    }
}

// The dates are in the device's time zone. In UTC, its days can begin at any hour.
TEST_F(Calendar, ConsecutiveSeasonsAreSeparateInEveryTimeZone) {
    auto setSeason = [](const std::string& first, const std::string& last) {
        Save::RemoteConfig.Configs["Time_Start_Banner_Varuziv"] = first + " 00:00";
        Save::RemoteConfig.Configs["Time_End_Banner_Varuziv"] = last + " 23:59";
    };
    // In this notation the sign is reversed: ICT-7 is seven hours ahead of UTC, and PST8 is eight
    // hours behind it.
    for (const char* zone : {"UTC0", "ICT-7", "PST8"}) {
        setenv("TZ", zone, 1);
        tzset();
        SetTime(DateTime(2026, 3, 20));
        setSeason("2026-03-10", "2026-04-09");
        // The loop reuses the record, so progress from the previous time zone must be removed
        // first.
        Save::BattlePassVaruziv.Reset();
        EventPeriods::SwitchPeriodsIfDue();
        Save::BattlePassVaruziv.AddEnemy(900);
        // The old season ends on April 9, and April 10 may still belong to it as a day of grace.
        // April 12 is clearly in the new season.
        SetTime(DateTime(2026, 4, 12));
        setSeason("2026-04-10", "2026-05-09");
        EventPeriods::SwitchPeriodsIfDue();
        EXPECT_EQ(Save::BattlePassVaruziv.Enemy, 0) << zone;
    }
    // The time zone applies to the whole process, so it has to be set back for the tests that
    // follow.
    setenv("TZ", "UTC", 1);
    tzset();
}

TEST_F(Calendar, TravelingWestDoesNotContinueTheOldSeason) {
    auto play = [](const char* zone, DateTime day) {
        setenv("TZ", zone, 1);
        // The C library adopts the changed variable at this call. It must come before any time is
        // converted.
        tzset();
        SetTime(day);
        EventPeriods::SwitchPeriodsIfDue();  // uses the dates that were fetched before the journey
        // The new dates arrive after the first switch. Visit() would not do here, because it sets
        // the dates before its single switch.
        for (auto lines = LocalRemoteConfig::LoadConfigValues(day); auto& line : *lines)
            Save::RemoteConfig.Configs[line.Name] = line.Value;
        EventPeriods::SwitchPeriodsIfDue();
    };
    play("CET-1", DateTime(2026, 11, 8, 9));
    Save::BattlePassVaruziv.AddEnemy(900);
    // The new zone is nine hours behind the first one, so the same announced dates now mean
    // moments nine hours later. The later end must not be taken for an extension of the old
    // season, which would keep its 900 enemies.
    play("PST8", DateTime(2026, 11, 12, 9));
    EXPECT_EQ(Save::BattlePassVaruziv.Enemy, 0);
    setenv("TZ", "UTC", 1);
    tzset();
}

// In eastern time zones, the season begins before the previous one has ended at home.
TEST_F(Calendar, RestoresTheSeasonAfterTravelingEastWithAWrongClock) {
    auto play = [](const char* zone, DateTime day, const std::string& first, const std::string& last) {
        setenv("TZ", zone, 1);
        tzset();
        SetTime(day);
        Save::RemoteConfig.Configs["Time_Start_Banner_Varuziv"] = first + " 00:00";
        Save::RemoteConfig.Configs["Time_End_Banner_Varuziv"] = last + " 23:59";
        EventPeriods::SwitchPeriodsIfDue();
    };
    // Three seasons follow. The first gets 100 enemies and the second 900, so the final check can
    // tell which of them was restored.
    play("PST8", DateTime(2026, 3, 20), "2026-03-10", "2026-04-09");
    Save::BattlePassVaruziv.AddEnemy(100);
    play("PST8", DateTime(2026, 4, 12), "2026-04-10", "2026-05-09");
    Save::BattlePassVaruziv.AddEnemy(900);
    // In this zone April 10 begins at 17:00 UTC on April 9, but at home the previous season ended
    // at 07:59 UTC on April 10. The two seasons therefore overlap by about 15 hours.
    play("ICT-7", DateTime(2026, 4, 20), "2026-04-10", "2026-05-09");
    // The clock is wrong here and starts the third season. The next step corrects it, and the
    // second season must then return with its progress.
    play("ICT-7", DateTime(2026, 5, 12), "2026-05-10", "2026-06-09");
    play("ICT-7", DateTime(2026, 4, 20), "2026-04-10", "2026-05-09");
    EXPECT_EQ(Save::BattlePassVaruziv.Enemy, 900);
    setenv("TZ", "UTC", 1);
    tzset();
}

TEST_F(Calendar, GrantsPassRewardsOnceIfThePeriodEndsTwice) {
    for (GameEvent event : {GameEvent::BattleFood, GameEvent::Christmas, GameEvent::Halloween, GameEvent::BattlePass,
                            GameEvent::HeroPass}) {
        SCOPED_TRACE(GetEnumName(event));
        const EventDefinition& definition = EventDefinition::Get(event);
        const DateTime day = GoToNextPeriod(event, DateTime(2026, 10, 20, 8));
        Visit(day);
        const EventPeriod period = EventPeriods::GetOpenPeriod(event);
        // Buys the passes of this event and leaves out its token packages. The product name also
        // serves as the identifier of the payment, so different passes count as different
        // payments.
        for (const EventProduct& product : GetEventProducts())
            if (product.Event == event && PurchaseProcessFactory::CreateReward(product.Product)->IsPass)
                Purchases::GrantPurchase({product.Product, product.Product});
        constexpr int LargeAmount = 1000000;
        // Events without tokens advance by defeated enemies instead. The amount is large so that
        // rewards are reached and remain unclaimed when the period ends.
        definition.AddToken ? definition.AddToken(LargeAmount)
                            : definition.ActionCounters.at(PlayerAction::DefeatEnemy)(LargeAmount);

        auto countGrantedRewards = [&](DateTime moment) {
            // Clearing the list first leaves just the rewards that this visit grants.
            Save::General.UnseenRewards.clear();
            Visit(moment);
            return Save::General.UnseenRewards.size();
        };
        // Three days after the end, the day of grace is over as well, so the period is closed and
        // its unclaimed rewards are granted.
        EXPECT_GT(countGrantedRewards(period.End.AddDays(3)), 0u);
        Visit(day);
        EXPECT_EQ(EventPeriods::GetOpenPeriod(event), period)
            << "the period must be restored after the clock was ahead";
        // The restored period ends a second time. It must remember that its rewards have been
        // granted.
        EXPECT_EQ(countGrantedRewards(period.End.AddDays(3)), 0u);
    }
}

// The player returns after all membership cards have expired. Players without a card would have to watch an ad for each
// premium reward.
TEST_F(Calendar, MembersWithoutAdsReceivePremiumPizzaRewards) {
    const DateTime day(2026, 10, 25, 9);
    // Returns a function instead of buying at once, because the purchase must happen after the
    // records of the case are loaded.
    auto card = [](DateTime paid) { return [paid] { Save::NewVipMember.BuyPremium({"it", paid}); }; };
    auto subscription = [day] { Save::VipMember.AddPurchase({"it", day}); };
    // The cards differ in their payment date: October 25 for the one that outlasts the event,
    // September 30 for the other.
    const struct {
        const char* Name;
        std::function<void()> Buy;
        bool HasPremium;
    } cases[] = {
        {"nothing", [] {}, false},
        {"a card that ends after the event", card(day), true},
        {"a card that ends before the event", card(day.AddDays(-25)), false},
        {"the subscription", subscription, true},
    };
    const Records fresh = ReadRecords();
    for (auto& [name, buy, hasPremium] : cases) {
        SCOPED_TRACE(name);
        LoadRecords(fresh);
        Visit(day);
        Save::BattleFood.IncreasePizza(1000000);
        buy();
        // After 60 days both the event and the cards are over. The check below confirms that the
        // card no longer counts.
        SetTime(day.AddDays(60));
        DatasaveManager::Fix();
        EXPECT_FALSE(Save::NewVipMember.IsBoughtPremium);
        // Returning to the first day restores the event period, whose record shows which rewards
        // were granted at its end.
        Visit(day);
        EXPECT_GT(Save::BattleFood.ReceivedFree, 0);
        // The free rewards are granted in each case. The premium ones depend on the membership
        // during the event, not on the one at the player's return.
        EXPECT_EQ(Save::BattleFood.ReceivedPremium > 0, hasPremium);
    }
}

// The game calculates the banner's current hero from the date and from a list of heroes in the remote configuration. In
// this test, the list changes during an event period. This replaces the current hero by another one.
TEST_F(Calendar, SixtyDrawsGrantTheHeroWithTheMostDraws) {
    const DateTime day(2026, 3, 9, 9), end(2026, 3, 11, 9);
    constexpr int first = 13, added = 10;  // heroes on the banner before and after the change
    // A draw consists of two calls: one opens the chest on the hero's banner, the other counts the
    // draw for the missions.
    auto draw = [](int hero, int times) {
        for (; times > 0; times--) {
            Save::SBanner.GetSBanner(hero).Open();
            MissionManager::AddMissionOpenSChest();
        }
    };
    // The result is not used. The cases check that merely asking for the current hero's banner
    // leaves the earlier draws intact.
    auto openShop = [] { Save::SBanner.GetSBanner(Save::RemoteConfig.HeroBannerS()); };
    // The three functions run before the list changes, after it has changed, and after the
    // period's end but before the switch. Hero is the one that must be granted, or empty for none.
    // Draws for both heroes count together, so 45 and 15 reach 60, and the hero with more draws is
    // granted, while 59 draws grant nothing.
    const struct {
        const char* Name;
        std::function<void()> BeforeChange, AfterChange, AfterEnd;
        std::optional<int> Hero;
    } cases[] = {
        {"the shop stays closed", [&] { draw(first, 60); }, [] {}, [] {}, first},
        {"the player sees the other hero", [&] { draw(first, 60); }, openShop, [] {}, first},
        {"the shop is open as the period ends", [&] { draw(first, 60); }, openShop, openShop, first},
        {"some draws for the other hero", [&] { draw(first, 45); }, [&] { draw(added, 15); }, [] {}, first},
        {"most draws for the other hero", [&] { draw(first, 15); }, [&] { draw(added, 45); }, [] {}, added},
        {"a round of 100 draws has ended",
         [&] {
             draw(first, 100);
             // Starting a new round must not erase the draws of the period: 100 for the first hero
             // still outweigh the 5 for the other.
             Save::SBanner.Banner.ResetGachaNumber();
         },
         [&] { draw(added, 5); }, [] {}, first},
        {"an older version has stored the draws",
         [&] {
             draw(first, 60);
             Value stored = Value::Map();
             // Copies the fields except Draws, so that the banner is read as from a saved game
             // without this field. The remaining fields must be enough to credit the first 60
             // draws to the right hero.
             Save::SBanner.Banner.ForEachField([&stored](const Field& field) {
                 if (std::string_view(field.Name) != "Draws") stored.SetMember(field.Name, field.GetValue());
             });
             // The banner is emptied first, because reading would otherwise leave the old Draws in
             // place.
             Save::SBanner.Banner = {};
             ASSERT_TRUE(ReadValue(stored, Save::SBanner.Banner));
         },
         [&] { draw(added, 5); }, [] {}, first},
        {"the record is lost", [&] { draw(first, 60); }, [] { Save::SBanner = {}; }, [] {}, added},
        {"too few draws", [&] { draw(first, 59); }, [] {}, [] {}, {}},
    };
    const Records fresh = ReadRecords();
    for (auto& [name, beforeChange, afterChange, afterEnd, hero] : cases) {
        SCOPED_TRACE(name);
        LoadRecords(fresh);
        Save::User.CompletedZone = {0, 1, 2, 3, 4, 5};
        Visit(day);
        // The cases depend on the date selecting these two heroes from the old and the new list,
        // so the test stops if it does not.
        ASSERT_EQ(Save::RemoteConfig.HeroBannerS(), first);
        beforeChange();
        Save::RemoteConfig.Configs["hero_banner_s"] = "13,14,8,11,9,10,12,6";
        ASSERT_EQ(Save::RemoteConfig.HeroBannerS(), added);
        // This switch happens within the period and must not end it, although the current hero is
        // now another one.
        EventPeriods::SwitchPeriodsIfDue();
        afterChange();
        // Sets just the time, so that afterEnd() runs while the old period is still open.
        SetTime(end);
        afterEnd();
        EventPeriods::SwitchPeriodsIfDue();
        // An empty optional is not equal to any number, so with too few draws both heroes must be
        // missing.
        for (int other : {first, added}) EXPECT_EQ(Save::Skin.FindHero(other) != nullptr, other == hero) << other;

        // The second period gets exactly the 60 draws it needs. If the 100 draws of one case were
        // carried over, the first hero would win again.
        draw(added, 60);
        SetTime(end.AddDays(14));
        EventPeriods::SwitchPeriodsIfDue();
        EXPECT_TRUE(Save::Skin.FindHero(added)) << "draws of the first period must not count in the second";
    }
}

TEST_F(Calendar, TransfersLatePaymentsToAnotherDevice) {
    Visit(DateTime(2026, 11, 4, 9));
    // On this day the Halloween period has ended, so the pass that is paid next belongs to the
    // period of the following year. The cloud copy must carry this credit to the new device.
    Visit(DateTime(2026, 11, 8, 9));
    Purchases::GrantPurchase({"late", PurchaseProductKey::QuarloPlenthHalloween_premium});
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    SwitchToNewDevice();
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    Visit(DateTime(2027, 10, 25, 9));
    EXPECT_TRUE(Save::Halloween.BoughtPremium);
}

// The device was off for so long that the clock is uncertain without a time server.
TEST_F(Calendar, PaymentsAfterTheRealEndCountForTheNextPeriod) {
    Visit(DateTime(2026, 11, 5, 9));
    Step();
    // The actual date is now November 25. After the reboot and without a time server, the game
    // does not know this and keeps the Halloween period open, which the check below confirms.
    Clock::AdvanceSimulatedClocks(20 * 86400);
    Clock::SimulateReboot();
    HasTimeServer = false;
    Start();
    ASSERT_FALSE(EventPeriods::GetOpenPeriod(GameEvent::Halloween).IsEmpty());
    int tokens = 0;
    for (auto& package : Base::HalloweenPackageTable) {
        if (package.Product.empty()) continue;
        // Adds up the tokens of the packages that are bought, as the amount expected in the next
        // period.
        tokens += EventDefinition::Get(GameEvent::Halloween).CountTokens(package.Reward);
        Purchases::GrantPurchase({package.Product, package.Product});
    }
    Purchases::GrantPurchase({"pass", PurchaseProductKey::QuarloPlenthHalloween_premium});
    // Continues at the actual time, which shows that the event had ended before the payments. They
    // must then move to the next period instead of being lost with the old one.
    Visit(*Clock::GetSimulatedTime());
    Visit(DateTime(2027, 10, 25, 9));
    EXPECT_EQ(Save::Halloween.NewPumpkin, tokens);
    EXPECT_TRUE(Save::Halloween.BoughtPremium);
}

TEST_F(Calendar, KeepsAPassForTheNextPeriodAfterLoadingACloudSave) {
    Visit(DateTime(2026, 11, 4, 9));
    // Copied before the purchase, so loading it would remove the pass if the credit were not kept
    // separately.
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    // The same payment is reported on two days after the event, and the old copy is loaded after
    // each report. The credit must survive both and still count for a single period.
    for (int day : {8, 20}) {
        Visit(DateTime(2026, 11, day, 9));
        Purchases::GrantPurchase({"late", PurchaseProductKey::QuarloPlenthHalloween_premium});
        ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    }
    Visit(DateTime(2027, 10, 25, 9));
    EXPECT_TRUE(Save::Halloween.BoughtPremium);
    Visit(DateTime(2028, 10, 25, 9));
    EXPECT_FALSE(Save::Halloween.BoughtPremium) << "must apply only once";
}

TEST_F(Calendar, BattlePassIncludesTheHeroPassOnlyWhileItIsRunning) {
    auto hasHeroPass = [] { return Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo); };
    const std::string mainPass = Base::Offer[OfferType::BattlePass].Product;
    Visit(DateTime(2026, 11, 8, 9));
    // This copy contains neither pass. Loading it later shows what the game restores from the
    // payment alone.
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    Purchases::GrantPurchase({"both", mainPass});
    EXPECT_TRUE(hasHeroPass());
    EXPECT_FALSE(Save::Skin.FindHero(12)) << "only the hero pass is included, not its goods";

    // On this day the season of the battle pass has ended, but the hero pass is still running. The
    // two must therefore be restored independently of each other.
    Visit(DateTime(2026, 11, 12, 9));
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    EXPECT_TRUE(hasHeroPass()) << "the hero pass must be restored, although the season of the battle pass has ended";
    EXPECT_FALSE(Save::BattlePassVaruziv.BoughtPremium);
    EXPECT_FALSE(Save::Skin.FindHero(12));

    Visit(DateTime(2026, 11, 20, 9));
    // No hero pass is running now, so the battle pass has none to include and must not reserve the
    // next one either.
    Purchases::GrantPurchase({"between two hero passes", mainPass});
    Visit(DateTime(2026, 12, 20, 9));
    EXPECT_FALSE(hasHeroPass());
}

// Days in different seasons of the battle pass. The event of the hero pass is active only on `BothRun`.
const DateTime BeforeHeroPass(2026, 10, 12, 9), BothRun(2026, 11, 8, 9), NextSeason(2026, 12, 20, 9);

// The store may report the same payment to two devices in different event periods. After loading the cloud save of the
// other device, the player must have the pass only in the period in which that device has granted it.
struct TwoDevices : Calendar {
    const std::string MainPass = Base::Offer[OfferType::BattlePass].Product;
    // The payment that the store reports to both devices. OrderAt() adds the order, and some tests
    // replace the product.
    Payment Paid{"paid", MainPass};
    // The cloud save from before the payment. The simulated devices start from it.
    UserDataCloud Fresh;

    void SetUp() override {
        Calendar::SetUp();
        Visit(BeforeHeroPass);
        Save::Turns = {};  // with the default dates of this profile, all events would be active all year
        Fresh = DatasaveManager::NewUserDataCloud();
        // Must come last, because it loads Fresh.
        OrderAt(BothRun);
    }
    // Leaves the test on a new device at the given time, with an order for the current product. A
    // test that needs a promise for another product or day calls this again, because the payload
    // is created here.
    void OrderAt(DateTime moment) {
        SwitchToOtherDevice(moment);
        Paid.Order = Purchases::CreateOrderPayload(Paid.Product, {});
    }
    // Returns the cloud save of another device that has started with the same saved game and received the payment at
    // the given time.
    UserDataCloud GrantOnOtherDeviceAt(DateTime moment) {
        SwitchToOtherDevice(moment);
        // The payment must be new to this device. Otherwise the returned cloud save would not show
        // the grant that the tests rely on.
        EXPECT_EQ(Purchases::GrantPurchase(Paid), GrantResult::Granted);
        // The test stays on this device after the return. Some tests go on with its state, others
        // switch away first.
        return DatasaveManager::NewUserDataCloud();
    }
    void SwitchToOtherDevice(DateTime moment) {
        // The order matters: the device is emptied, then the time and the dates are set, and then
        // the cloud save is loaded into the running periods.
        SwitchToNewDevice();
        Visit(moment);
        LoadCloudSave(Fresh);
    }
    static void LoadCloudSave(const UserDataCloud& copy) {
        // A failed ASSERT returns from this function alone, so the calling test continues. It also
        // requires a function without a return value, which is why the helpers with a result call
        // this one.
        ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    }
    static bool HasBattlePass() { return Save::BattlePassVaruziv.BoughtPremium; }
    static bool HasHeroPass() { return Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo); }
};

TEST_F(TwoDevices, PassFromAnotherDeviceBelongsToItsPeriod) {
    const UserDataCloud withPass = GrantOnOtherDeviceAt(BothRun);
    SwitchToOtherDevice(NextSeason);
    LoadCloudSave(withPass);
    // The payment is known from the loaded cloud save, so this device must not grant it for its
    // own season.
    EXPECT_EQ(Purchases::GrantPurchase(Paid), GrantResult::GrantedBefore);
    DatasaveManager::Fix();
    EXPECT_FALSE(HasBattlePass() || HasHeroPass()) << "granted after the cloud save was loaded";

    // Now the order is reversed: this device grants the payment for its own season and then loads
    // the cloud save, which assigns the passes to the earlier period.
    GrantOnOtherDeviceAt(NextSeason);
    EXPECT_TRUE(HasBattlePass() && HasHeroPass());
    LoadCloudSave(withPass);
    DatasaveManager::Fix();
    EXPECT_FALSE(HasBattlePass() || HasHeroPass()) << "granted before the cloud save was loaded";
}

TEST_F(TwoDevices, RestoresAPassInThePeriodOfTheOtherDevice) {
    const UserDataCloud withNextSeason = GrantOnOtherDeviceAt(NextSeason);
    // This device has granted the payment in the earlier period, so the battle pass has expired by
    // the next season.
    GrantOnOtherDeviceAt(BothRun);
    Visit(NextSeason);
    EXPECT_FALSE(HasBattlePass());
    LoadCloudSave(withNextSeason);
    // Emptying the record leaves the loaded purchases as the source from which Fix() must restore
    // the pass.
    Save::BattlePassVaruziv = {};
    DatasaveManager::Fix();
    EXPECT_TRUE(HasBattlePass());
}

TEST_F(TwoDevices, RestoresTheIncludedHeroPassWithTheBattlePass) {
    const UserDataCloud withBothPasses = GrantOnOtherDeviceAt(BothRun);
    for (bool isGrantedFirst : {false, true}) {
        SCOPED_TRACE(isGrantedFirst);
        SwitchToOtherDevice(BothRun);
        // Covers both orders: the payment may reach this device before or after it loads the other
        // device's cloud save.
        if (isGrantedFirst) Purchases::GrantPurchase(Paid);
        LoadCloudSave(withBothPasses);
        Purchases::GrantPurchase(Paid);
        // Fresh contains neither pass, so both must be restored from the purchase.
        LoadCloudSave(Fresh);
        EXPECT_TRUE(HasBattlePass() && HasHeroPass());
    }
}

// The event of the hero pass was inactive when the other device granted the payment.
TEST_F(TwoDevices, CloudSaveWithoutTheIncludedPassRemovesIt) {
    // The order is created again for the earlier day, when the battle pass did not yet include a
    // hero pass.
    OrderAt(BeforeHeroPass);
    const UserDataCloud withBattlePass = GrantOnOtherDeviceAt(BeforeHeroPass);
    GrantOnOtherDeviceAt(BothRun);
    EXPECT_TRUE(HasHeroPass());
    // The loaded save decides what the payment has granted. There it was just the battle pass, so
    // the hero pass that this device had added must go.
    LoadCloudSave(withBattlePass);
    EXPECT_TRUE(HasBattlePass());
    EXPECT_FALSE(HasHeroPass());
}

// The battle pass includes the hero pass, but the player has also ordered the hero pass separately. If the separate
// payment arrives last, it counts for the next period of the hero pass.
TEST_F(TwoDevices, HeroPassPaidTwiceCountsForTheNextPeriod) {
    const Payment heroPass{"hero's", Base::OfferBattlePassCharacterTable[HeroType::Gojo].Product};
    // With the battle pass first, the hero pass is already owned when its own payment arrives, so
    // that payment is kept for the next period. In the other order, the separate payment is used
    // up at once, and nothing remains for later.
    for (bool isBattlePassFirst : {true, false}) {
        SCOPED_TRACE(isBattlePassFirst);
        SwitchToOtherDevice(BothRun);
        if (isBattlePassFirst) Purchases::GrantPurchase(Paid);
        Purchases::GrantPurchase(heroPass);
        if (!isBattlePassFirst) Purchases::GrantPurchase(Paid);
        EXPECT_TRUE(HasBattlePass() && HasHeroPass());
        Visit(NextSeason);
        EXPECT_EQ(HasHeroPass(), isBattlePassFirst);
        EXPECT_FALSE(HasBattlePass());
        // The search begins on February 18, 60 days after the next season's day, to reach a later
        // period of the hero pass. By then the kept payment must be used up.
        Visit(GoToNextPeriod(GameEvent::HeroPass, NextSeason.AddDays(60)));
        EXPECT_FALSE(HasHeroPass()) << "must apply only once";
    }
}

TEST_F(TwoDevices, EveryDeviceGrantsThePromisedReward) {
    Paid.Product = Base::Gem[2].Product;
    OrderAt(BothRun);
    SwitchToOtherDevice(BothRun);
    // Another purchase of diamonds comes between the order and its payment. The order was made
    // earlier and still promises the double amount: a quantity of 100 must add 200.
    Purchases::GrantPurchase({"others", Base::Gem[1].Product});
    const uint64_t before = Save::User.Currency[CurrencyType::Diamond];
    Purchases::GrantPurchase(Paid);
    EXPECT_EQ(Save::User.Currency[CurrencyType::Diamond], before + 2 * Base::Gem[2].Quantity)
        << "the first diamonds must be doubled";

    Paid.Product = ProductPrefix + "hero_1";
    OrderAt(BothRun);
    SwitchToOtherDevice(BothRun);
    // The hero was not owned when the order was made, but is now. The payment must then raise the
    // count from 1 to 2.
    Save::Skin.Open(1, true);
    Purchases::GrantPurchase(Paid);
    EXPECT_EQ(Save::Skin.FindHero(1)->Count, 2) << "an owned hero must receive a copy";
}

TEST_F(TwoDevices, RestoresHeroesFromEndedEvents) {
    Paid.Product = ProductPrefix + "new_hero_6";
    OrderAt(BothRun);
    const UserDataCloud withHero = GrantOnOtherDeviceAt(BothRun);
    // Read while the clock is still on the day of the grant, because the hero of the week depends
    // on the date.
    const int hero = int(Utils::GetBannerHeroWeek());
    ASSERT_TRUE(Save::Skin.FindHero(hero));
    SwitchToOtherDevice(NextSeason);
    LoadCloudSave(withHero);
    // Without the heroes, Fix() has to find the paid one in the purchases, although its event is
    // over.
    Save::Skin = {};
    DatasaveManager::Fix();
    EXPECT_TRUE(Save::Skin.FindHero(hero));
}

TEST_F(TwoDevices, RestoresThePassOfAPermanentEvent) {
    Paid.Product = PurchaseProductKey::QuarloPlenthDailyboss_premium;
    const UserDataCloud withPass = GrantOnOtherDeviceAt(BothRun);
    SwitchToOtherDevice(NextSeason);
    LoadCloudSave(withPass);
    EXPECT_EQ(Purchases::GrantPurchase(Paid), GrantResult::GrantedBefore);
    // The event has no periods, so the pass must be restored even though it was granted on a day
    // in another season and Fresh does not contain it.
    LoadCloudSave(Fresh);
    EXPECT_TRUE(Save::DailyBoss.BoughtPremium);
}

TEST_F(TwoDevices, CloudSaveWithTheGoodsCompletesTheOrder) {
    const UserDataCloud withBothPasses = GrantOnOtherDeviceAt(BothRun);
    SwitchToOtherDevice(BothRun);
    // The order is stored as pending on this device, while its payment has been granted on the
    // other one.
    Purchases::SaveNewOrder(MainPass, Paid.Order);
    const std::string heroPass = Base::OfferBattlePassCharacterTable[HeroType::Gojo].Product;
    // Tells whether a pending order already covers the hero pass. The battle pass does, as long as
    // its order is open.
    auto isHeroPassIncluded = [&heroPass] {
        return Purchases::IsOrderedInAnotherProduct(*PurchaseProcessFactory::CreateReward(heroPass));
    };
    EXPECT_TRUE(isHeroPassIncluded());
    // The cloud save shows that the goods have been granted, so the order must be closed and the
    // hero pass must no longer count as ordered.
    LoadCloudSave(withBothPasses);
    EXPECT_FALSE(isHeroPassIncluded());
    EXPECT_FALSE(Purchases::IsOrderPending(MainPass));
}

// A guest buys several products, then loads the cloud save of an account. Permanent goods must be transferred once.
// Other goods stay in the guest's saved game, unless the store reports the payment to another device.
TEST_F(TwoDevices, TransfersPermanentGoodsOfAGuestToTheAccountOnce) {
    const std::string hero = ProductPrefix + "hero_1";
    for (const std::string& product : {MainPass, hero}) {
        SCOPED_TRACE(product);
        Paid.Product = product;
        OrderAt(BothRun);
        // Gives the guest's game an identity of its own, so that the cloud save loaded below
        // belongs to a different saved game.
        Save::General.SavedGameId = "guest";
        Purchases::GrantPurchase(Paid);
        // The counter keeps its value between the two products, so the test compares it with the
        // value before loading.
        const long postCount = On::PurchaseNotInCloudSave.PostCount;
        LoadCloudSave(Fresh);
        EXPECT_GT(On::PurchaseNotInCloudSave.PostCount, postCount) << "the cloud save must be updated";
        // Copied after the transfer, so it contains what the account has received from the guest.
        const UserDataCloud copy = DatasaveManager::NewUserDataCloud();
        SwitchToOtherDevice(NextSeason);
        LoadCloudSave(copy);
        const uint64_t diamonds = Save::User.Currency[CurrencyType::Diamond];
        Purchases::GrantPurchase(Paid);
        // The store reports the guest's payment again. For the battle pass, this device must still
        // add the diamonds. The hero was already transferred, so that payment must add nothing,
        // and the count checked below stays at 1.
        EXPECT_EQ(Save::User.Currency[CurrencyType::Diamond] > diamonds, product == MainPass);
        EXPECT_FALSE(HasBattlePass() || HasHeroPass());
        if (product == hero) EXPECT_EQ(Save::Skin.FindHero(1)->Count, 1);
    }
}

TEST_F(Calendar, RestoresActiveSubscriptions) {
    Visit(DateTime(2026, 3, 10, 9));
    // The copies contain no payment, one payment and two payments.
    std::vector<UserDataCloud> copies = {DatasaveManager::NewUserDataCloud()};
    for (const char* payment : {"first", "second"}) {
        Purchases::GrantPurchase({payment, Base::Offer[OfferType::MemberVIP].Product});
        copies.push_back(DatasaveManager::NewUserDataCloud());
    }
    int left = Save::VipMember.GetRemainingRewardCount();
    // Whichever copy is loaded, the missing payments must be added, without counting those that
    // the copy already contains.
    for (auto& copy : copies) {
        ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
        EXPECT_EQ(Save::VipMember.GetRemainingRewardCount(), left);
    }
    Visit(DateTime(2026, 3, 20, 9));
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copies[0]));
    // Ten days have passed, and one reward expires per day. The restored subscription must keep
    // its original dates: with 60 rewards left before, 50 remain.
    EXPECT_EQ(Save::VipMember.GetRemainingRewardCount(), left - 10);
}

// A way to earn progress in an event, and a function that returns this progress.
struct EventProgress {
    GameEvent Event;
    std::function<void(int)> Earn;
    std::function<int()> CountOwned;
};
std::vector<EventProgress> GetAllEventProgress() {
    // The two passes count defeated enemies instead of tokens, so they are listed here. The loop
    // below adds the events with a schedule and tokens.
    std::vector<EventProgress> all = {
        {GameEvent::BattlePass, [](int n) { Save::BattlePassVaruziv.AddEnemy(n); },
         [] { return Save::BattlePassVaruziv.Enemy; }},
        {GameEvent::HeroPass, [](int n) { Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo).AddEnemy(n); },
         [] { return Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo).Enemy; }}};
    for (const EventDefinition& event : EventDefinition::GetAll())
        if (event.HasSchedule() && event.AddToken) all.push_back({event.Id, event.AddToken, event.GetTokenCount});
    return all;
}

struct PeriodChanges : Calendar {
    // Postpones and extends all events.
    static void Announce(int daysLater, int daysLonger) {
        auto move = [](const std::string& name, int days) {
            DateTime moment;
            FromText(Save::RemoteConfig.Configs[name], moment);
            Save::RemoteConfig.Configs[name] = moment.AddDays(days).ToString("yyyy-MM-dd HH:mm");
        };
        for (const EventPlan& event : LocalRemoteConfig::LoadEventPlans()) {
            // The end moves by both values, so daysLonger changes the length: (2, 0) postpones an
            // event by two days, and (0, 9) keeps its start and adds nine days. A negative value
            // shortens it.
            move(event.StartSettingName, daysLater);
            move(event.EndSettingName, daysLater + daysLonger);
        }
        EventPeriods::SwitchPeriodsIfDue();
    }
    // Keeps the configured dates, as without a connection. After Announce(), this is needed
    // because Visit() would replace the changed dates with the planned ones.
    static void ContinueAt(DateTime moment) {
        SetTime(moment);
        EventPeriods::SwitchPeriodsIfDue();
    }
};

// Each event period must keep its own progress, whatever happens between two periods.
TEST_F(PeriodChanges, EachPeriodKeepsItsOwnProgress) {
    // Set anew for each case. It lets expect() be used inside the functions of the table, which do
    // not receive the event themselves.
    const EventProgress* current = nullptr;
    auto expect = [&current](int amount, const char* when) {
        EXPECT_EQ(current->CountOwned(), amount) << GetEnumName(current->Event) << ", " << when;
    };
    struct {
        const char* Name;
        int OtherDates;  // number of days after the usual end on which the dates change; 0 = never
        // Receives the first visited day and the end of the period, and starts with a progress of
        // 3. It may leave the clock anywhere, because the loop below visits the next period
        // afterwards.
        std::function<void(DateTime first, DateTime end)> Pass;
    } const moments[] = {
        {"the player does not play", 0, [](DateTime, DateTime) {}},
        {"the player plays every day", 0,
         [](DateTime, DateTime end) {
             // Seven daily visits, from three days before the end to three days after it, so the
             // day of grace is included.
             for (DateTime day = end.AddDays(-3); day < end.AddDays(4); day = day.AddDays(1)) Visit(day);
         }},
        {"without a connection", 0,
         [](DateTime, DateTime end) {
             for (DateTime day = end.AddDays(-3); day < end.AddDays(4); day = day.AddDays(1)) ContinueAt(day);
         }},
        {"the clock is 60 days ahead, then corrected", 0,
         [&](DateTime first, DateTime) {
             Visit(first.AddDays(60));
             expect(0, "clock 60 days ahead");
             Visit(first);
             expect(3, "clock corrected");
         }},
        {"the period is extended after its end", 40,
         [&](DateTime, DateTime end) {
             // The end plus three days is past the old end but before the extended one, which lies
             // nine days later. The closed period must open again with its progress.
             ContinueAt(end.AddDays(3));
             expect(0, "ended");
             Announce(0, 9);
             expect(3, "extended");
         }},
        {"the period is extended, but the next one begins as usual", 1,
         [&](DateTime first, DateTime) {
             // The extension is known just on this device. The next visit brings back the planned
             // dates, and the next period must still begin from zero.
             ContinueAt(first.AddDays(1));
             Announce(0, 3);
             expect(3, "extended");
         }},
        {"the period is extended, then shortened", 1,
         [&](DateTime first, DateTime end) {
             Announce(0, 30);
             ContinueAt(first.AddDays(4));
             // Together with the 30 added days, this moves the end to one day before the start:
             // for a length of 10 days, 30 - 41 = -11. The event is then over at once.
             Announce(0, -(end - first).Days() - 31);
             expect(0, "shortened");
         }},
        {"the period is moved to entirely different dates", 90,
         [&](DateTime first, DateTime end) {
             // The period is moved while it is running. It must stay open until the end that was
             // announced first, and day 42 then lies two days into the moved dates, which count as
             // a new period.
             constexpr int days = 40;  // longer than any event period
             ContinueAt(first.AddDays(1));
             Announce(days, 0);
             ContinueAt(end.AddMinutes(-1));
             expect(3, "before the first announced end");
             ContinueAt(first.AddDays(days + 2));
             expect(0, "next period");
         }},
        {"postponed", 40,
         [&](DateTime first, DateTime) {
             // The start now lies two days ahead, so the event pauses. The progress must survive
             // the pause and the second start, which is checked one day after the new start.
             Announce(2, 0);
             expect(3, "postponed");
             ContinueAt(first.AddDays(3));
             expect(3, "started again");
         }},
    };
    const Records fresh = ReadRecords();
    for (const EventProgress& progress : GetAllEventProgress())
        for (auto& moment : moments) {
            current = &progress;
            const EventDefinition& definition = EventDefinition::Get(progress.Event);
            // The game calculates the dates of this event, so the remote configuration cannot change them.
            if (moment.OtherDates && definition.GetSchedule().IsEndExclusive) continue;
            LoadRecords(fresh);
            DateTime first = GoToNextPeriod(progress.Event, DateTime(2026, 9, 15, 8));
            Visit(first);
            progress.Earn(3);
            // Read before the case runs, because it may change the announced dates.
            DateTime end = definition.GetSchedule().GetCurrentOrNearestPeriod().End;
            moment.Pass(first, end);
            // The search starts after the changed dates and the day of grace: with OtherDates at
            // 40, it begins 44 days after the old end.
            Visit(GoToNextPeriod(progress.Event, end.AddDays(moment.OtherDates + 4)));
            expect(0, moment.Name);
            progress.Earn(5);
            // Another switch within the same period must change nothing. The result must be 5, not
            // 0, and not 8 with the earlier progress.
            EventPeriods::SwitchPeriodsIfDue();
            expect(5, moment.Name);
        }
}

struct PaidLate : Calendar, testing::WithParamInterface<double> {};

// Payments on a grace day must count for the period that has just ended. All later payments must count for the next
// period.
TEST_P(PaidLate, LatePaymentIsAvailableInTheRightPeriod) {
    const Records fresh = ReadRecords();
    std::vector<EventProduct> products = GetEventProducts();
    // Ensures that the package tables contribute products. With the four passes alone, the loops
    // would pass without testing any tokens.
    EXPECT_GT(products.size(), 20u);
    const std::string normally, beforeUpdate = "before the game updates the event periods",
                                whileScreenIsOpen = "while the event's screen is open",
                                afterWrongClock = "after a wrong clock has started the next period";
    for (const EventProduct& product : products)
        for (const std::string& situation : {normally, beforeUpdate, whileScreenIsOpen, afterWrongClock}) {
            SCOPED_TRACE(product.Product + " " + situation);
            LoadRecords(fresh);
            // The purchases are stored apart from the records, and each case uses the same
            // payment. Without this, it would count as granted before.
            Preferences::Delete("Purchases");
            Visit(GoToNextPeriod(product.Event, DateTime(2026, 10, 20, 8)));
            int before = product.CountOwned();
            EventSchedule dates = EventDefinition::Get(product.Event).GetSchedule();
            // An exclusive end is the first moment after the event, so 00:00 becomes 23:59. An
            // inclusive end is already the last minute. Adding one minute below gives the first
            // moment after the event in both cases.
            DateTime lastMinute = dates.IsEndExclusive ? dates.End.AddMinutes(-1) : dates.End;
            // Starts the next period too early. The visit below returns to the old one, and the
            // payment must then follow the corrected time.
            if (situation == afterWrongClock) Visit(GoToNextPeriod(product.Event, dates.End.AddDays(2)));
            Visit(lastMinute);

            DateTime approved = lastMinute.AddMinutes(1).AddDays(GetParam());
            std::optional<Subscription> postponement;
            // Postpones the end of the period for as long as the subscription exists, as an open
            // event screen does.
            if (situation == whileScreenIsOpen)
                postponement = On::EventPeriodEnding.Listen([](EventPeriodEnd& end) { end.IsPostponed = true; });
            // Moves the time without a switch, so the purchase itself has to deal with periods
            // that are out of date.
            if (situation == beforeUpdate) SetTime(approved);
            else Visit(approved);
            ASSERT_EQ(Purchases::GrantPurchase({"late", product.Product}), GrantResult::Granted);
            // The player must see the goods at once, even if they count for the next period.
            EXPECT_EQ(product.CountOwned() - before, product.Amount) << "immediately";
            postponement.reset();
            EventPeriods::SwitchPeriodsIfDue();
            // An open period without an active schedule means a day of grace. The purchase then
            // belongs to the period that has just ended, and nothing may remain for the next one.
            bool belongsToLastPeriod = !EventPeriods::GetOpenPeriod(product.Event).IsEmpty() &&
                                       !EventDefinition::Get(product.Event).GetSchedule().IsActive();
            Visit(GoToNextPeriod(product.Event, approved));
            EXPECT_EQ(product.CountOwned() - before, belongsToLastPeriod ? 0 : product.Amount) << "in the next period";
            // Goes on to the period after the next, where a payment that was carried over must be
            // used up.
            Visit(GoToNextPeriod(product.Event, EventDefinition::Get(product.Event).GetSchedule().End.AddDays(2)));
            EXPECT_EQ(product.CountOwned() - before, 0) << "must apply only once";
        }
}

// Number of days between the order and its approval.
INSTANTIATE_TEST_SUITE_P(Long, PaidLate, testing::Values(0, 1, 7, 365));

struct TurnedClock : Calendar, testing::WithParamInterface<double> {};

// If a wrong clock has granted a daily reward too early, the reward must not be granted again on the actual day.
TEST_F(Calendar, ChangedClocksNeverGrantADayTwice) {
    int days = 0;
    auto play = [&](bool hasTimeServer) {
        HasTimeServer = hasTimeServer;
        Start();
        int deals = 0;
        // Claims until nothing is left. However many deals there are, the start counts as one day
        // with rewards.
        for (; Save::BonusEnergy.UseDailyClaim(BuyEnergyType::Ads); deals++) {}
        days += deals > 0;
        Step();
    };
    play(true);
    // The shifts add up, so the clock is wrong by 400, -400, 500, 470 and 5470 days in turn.
    for (double clockShift : {400, -800, 900, -30, 5000}) {
        Clock::ShiftSimulatedDeviceClock(clockShift * 86400);
        Clock::SimulateReboot();
        play(false);
    }
    for (int day = 1; day <= 8; day++) {
        // From here on, actual days pass and the time server is available again.
        Clock::AdvanceSimulatedClocks(86400);
        play(true);
    }
    // The first day and the eight actual days. Days that were granted early under a wrong clock
    // must be missing later, so the sum stays the same.
    EXPECT_EQ(days, 1 + 8);
}

// Sets the device's clock to a wrong time, with or without a time server, and corrects it before or after the next
// start. The player must keep everything, receive each daily reward once, and start from zero in the next Halloween
// event.
TEST_P(TurnedClock, KeepsEverythingAndGrantsEachDayOnce) {
    const DateTime begin(2026, 10, 22, 8);
    const Records fresh = ReadRecords();
    // The values that a wrong clock must not change. They are compared as one tuple after each
    // start.
    auto owned = [] {
        return std::tuple(Save::Halloween.BoughtPremium, Save::Halloween.Pumpkin, Save::BattleFood.Pizza,
                          Save::BattlePassVaruziv.Enemy, Save::NewHeroMode.heroModeSave.Medal,
                          Save::User.Currency[CurrencyType::BingoTicket], Save::NewVipMember.IsBoughtNormal,
                          Save::PiggyBank.CurrentDiamond, Save::PurchaseEventSave.MoneyPurchased);
    };
    // Claims all daily rewards, and returns which ones were available.
    auto claimDailyRewards = [] {
        // Notes 1 for a kind of reward, however many claims it allows. The loops claim until
        // nothing is left, so a second call on the same day must return nothing.
        std::map<std::string, int> taken;
        while (Save::BonusEnergy.UseDailyClaim(BuyEnergyType::Ads)) taken["deals"] = 1;
        for (; Save::DailyGift.GetRemainingClaims(0) > 0; Save::DailyGift.ClaimItem(0)) taken["gifts"] = 1;
        for (; Save::Chest.GetRemainingFreeOpenings(ChestType::Silver) > 0;
             Save::Chest.UseFreeOpening(ChestType::Silver))
            taken["chests"] = 1;
        for (; Save::BlackMarket.CanRefreshItems(); Save::BlackMarket.AddRefreshCount()) taken["market"] = 1;
        if (Save::VipMember.HasReward()) Save::VipMember.ClaimSuccess(), taken["member"] = 1;
        if (Save::IdleReward.HasReachedMaxReward()) Save::IdleReward.SetLastTimeIdleReward(), taken["idle"] = 1;
        return taken;
    };
    for (bool isOnline : {false, true})
        for (bool isRightBeforeStart : {false, true}) {
            SCOPED_TRACE(std::string(isOnline ? "online" : "offline") +
                         (isRightBeforeStart ? ", corrected before the start" : ""));
            LoadRecords(fresh);
            Visit(begin);
            DatasaveManager::Fix();
            Save::User.CompleteZone(0);
            Save::Halloween.BuyPremium();
            Save::Halloween.AddPumpkin(2400);
            Save::BattleFood.IncreasePizza(300);
            Save::BattlePassVaruziv.AddEnemy(900);
            Save::NewHeroMode.IncreaseMedal(50);
            Save::User.Currency[CurrencyType::BingoTicket] = 4;
            Save::NewVipMember.BuyNormal({"it", UnbiasedTime::UtcNow()});
            Save::VipMember.AddPurchase({"it", UnbiasedTime::UtcNow()});
            Save::PiggyBank.StartLoopTimePiggyBank();
            Save::PiggyBank.CurrentDiamond += 7;
            Save::PurchaseEventSave.MoneyPurchased = 5;
            // Uses up the rewards of the first day, so that anything claimed later belongs to a
            // new day.
            claimDailyRewards();
            const auto before = owned();
            Step();

            std::map<std::string, int> taken;
            auto play = [&](bool hasTimeServer) {
                HasTimeServer = hasTimeServer;
                Start();
                EXPECT_EQ(owned(), before);
                for (auto& [name, times] : claimDailyRewards()) taken[name] += times;
                Step();
            };
            // One hour later it is still the same day, so the actual time alone does not justify
            // any new reward.
            Clock::AdvanceSimulatedClocks(3600);
            Clock::ShiftSimulatedDeviceClock(GetParam() * 86400);
            Clock::SimulateReboot();
            if (!isRightBeforeStart) {
                // Plays twice with the wrong clock: the first start may grant a day early, and the
                // second must not grant it again.
                play(isOnline);
                play(isOnline);
            }
            // Moves the clock back by the same amount, so it shows the actual time again.
            Clock::ShiftSimulatedDeviceClock(-GetParam() * 86400);
            Clock::SimulateReboot();
            play(isOnline);
            // Four actual days pass with a time server.
            for (int day = 1; day <= 4; day++) {
                Clock::AdvanceSimulatedClocks(86400);
                play(true);
            }
            // Each kind must be claimed on four days in total. A day that was granted early under
            // the wrong clock is thus missing later, and a clock that was behind must not cost a
            // day.
            for (const char* name : {"deals", "gifts", "chests", "market", "member", "idle"})
                EXPECT_EQ(taken[name], 4) << name;

            // The pumpkins and the pass were kept through the wrong clock, but must not reach the
            // event of the following year.
            Visit(DateTime(2027, 10, 20));
            EXPECT_EQ(Save::Halloween.Pumpkin, 0);
            EXPECT_FALSE(Save::Halloween.BoughtPremium);
        }
}

// The error of the device's clock in days, from one day to about ten years. Positive values put it
// ahead, negative ones behind.
INSTANTIATE_TEST_SUITE_P(Long, TurnedClock, testing::Values(1, 40, 365, 3650, -1, -40, -365, -3650));
