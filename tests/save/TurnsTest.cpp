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
#include "services/remote/EventPlan.h"
#include "tests/support/Profile.h"

namespace {
class Calendar : public Profile {
protected:
    // Tokens come only from the test: a login would be claimed for him as a turn ends, and bring some.
    Calendar() {
        Base::BingoMissionTable.ModifyOriginals([](BingoMissionEntity& mission) { mission.Targets.clear(); });
        Base::WheelOfFortuneMissionTable.ModifyOriginals(
            [](WheelOfFortuneMissionEntity& mission) { mission.Targets.clear(); });
    }
    ~Calendar() {
        Base::BingoMissionTable.ModifyOriginals([](BingoMissionEntity&) {});
        Base::WheelOfFortuneMissionTable.ModifyOriginals([](WheelOfFortuneMissionEntity&) {});
    }
    // The operator's dates as they are on that day.
    static void TakeDates(DateTime day) {
        for (auto lines = LocalRemoteConfig::GetValues(day); auto& line : *lines)
            Save::RemoteConfig.Configs[line.Name] = line.Value;
    }
    // He plays on that day, and has the dates.
    static void Visit(DateTime moment) {
        GoTo(moment);
        TakeDates(moment);
        EventPeriods::OpenDuePeriods();
    }
    void TakeNewDevice() {
        Preferences::Close();
        Forget();
        Start();
    }
    // The next moment from then on at which the event is on.
    static DateTime NextTurn(GameEvent event, DateTime day) {
        for (const EventDefinition& kind = EventDefinition::Get(event);;
             day = std::max(day.AddDays(1), kind.GetSchedule().Start)) {
            GoTo(day);
            TakeDates(day);
            if (kind.GetSchedule().IsActive()) return day;
        }
    }
    static void Become(const Records& records) {
        for (auto& record : GetAllRecords()) {
            record.Reset();
            record.Read(records.at(record.Name));
        }
    }
};

// Something that is sold for an event, and how much of it he has.
struct Ware {
    std::string Product;
    GameEvent Event;
    int Amount = 1;
    std::function<int()> Held;
};

std::vector<Ware> AllWares() {
    std::vector<Ware> wares = {
        {PurchaseProductKey::QuarloPlenthHalloween_premium, GameEvent::Halloween, 1,
         [] { return Save::Halloween.BoughtPremium; }},
        {PurchaseProductKey::QuarloPlenthChristmas_premium, GameEvent::Christmas, 1,
         [] { return Save::Christmas.BoughtPremium; }},
        {Base::Offer[OfferType::BattlePass].Product, GameEvent::BattlePass, 1,
         [] { return Save::BattlePassVaruziv.BoughtPremium; }},
        {Base::OfferBattlePassCharacterTable[HeroType::Gojo].Product, GameEvent::HeroPass, 1,
         [] { return Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo); }},
    };
    for (const EventDefinition& event : EventDefinition::GetAll())
        if (event.HasPeriods() && event.Packages.Rows)
            for (auto& package : *event.Packages.Rows)
                if (int tokens = event.CountTokens(package.Reward); !package.Product.empty() && tokens > 0)
                    wares.push_back({package.Product, event.Id, tokens, event.GetTokenCount});
    return wares;
}
}  // namespace

// On the first, a middle and the last day of each event's turn in autumn.
TEST_F(Calendar, WhoStartsForTheFirstTimeHasNoEventUntilItsDatesHaveCome) {
    for (const EventPlan& plan : LocalRemoteConfig::LoadEventPlans()) {
        const EventPlan::Period turn = plan.GetPeriodAt(DateTime(2026, 10, 1));
        for (DateTime day : {turn.First, turn.First.AddDays(turn.GetDayCount() / 2), turn.Last}) {
            SCOPED_TRACE(plan.StartName + " " + day.ToString());
            Preferences::Close();
            Forget();
            Clock::StartSimulation(day.AddHours(9));
            Start();
            const EventDefinition* event = nullptr;
            for (const EventDefinition& kind : EventDefinition::GetAll()) {
                if (!kind.Announcement) continue;
                if (kind.Announcement->Start.Name == plan.StartName) event = &kind;
                EXPECT_FALSE(kind.GetSchedule().IsActive()) << NameOf(kind.Id);
                EXPECT_TRUE(kind.GetSchedule().GetNearestPeriod().IsNone()) << NameOf(kind.Id) << " would be coming";
                EXPECT_TRUE(EventPeriods::GetOpen(kind.Id).IsNone()) << NameOf(kind.Id);
            }
            ASSERT_TRUE(event);
            if (event->AddToken) event->AddToken(3);  // paid for on another device, say
            Visit(day.AddHours(9));
            EXPECT_FALSE(EventPeriods::GetOpen(event->Id).IsNone());
            if (event->AddToken) EXPECT_EQ(event->GetTokenCount(), 3);
            Save::MarkChanged();
            Step();
            Start();
            EXPECT_FALSE(EventPeriods::GetOpen(event->Id).IsNone()) << "without a connection";
        }
    }
}

// On the day between them he can still claim what the first one brought.
TEST_F(Calendar, TheSecondOfTwoTurnsIsANewOneForWhoPlaysEveryDay) {
    auto pizza = [](const std::string& first, const std::string& last) {
        Save::RemoteConfig.Configs["Time_start_pizza_mode"] = "2026-03-" + first + " 00:00";
        Save::RemoteConfig.Configs["Time_end_pizza_mode"] = "2026-03-" + last + " 23:59";
    };
    for (int day = 3; day <= 20; day++) {
        GoTo(DateTime(2026, 3, day, 9));
        if (day <= 10) pizza("01", "10");
        else pizza("11", "20");
        EventPeriods::OpenDuePeriods();
        if (day == 3) Save::BattleFood.IncreasePizza(5);
        EXPECT_EQ(Save::BattleFood.Pizza, day <= 11 ? 5 : 0) << "on day " << day;
    }
}

// The operator's dates are read by the device's own time, where days may begin at any hour of ours.
TEST_F(Calendar, ASeasonThatFollowsAtOnceIsANewOneInEveryTimeZone) {
    auto season = [](const std::string& first, const std::string& last) {
        Save::RemoteConfig.Configs["Time_Start_Banner_Varuziv"] = first + " 00:00";
        Save::RemoteConfig.Configs["Time_End_Banner_Varuziv"] = last + " 23:59";
    };
    for (const char* zone : {"UTC0", "ICT-7", "PST8"}) {
        setenv("TZ", zone, 1);
        tzset();
        GoTo(DateTime(2026, 3, 20));
        season("2026-03-10", "2026-04-09");
        Save::BattlePassVaruziv.Reset();
        EventPeriods::OpenDuePeriods();
        Save::BattlePassVaruziv.AddEnemy(900);
        GoTo(DateTime(2026, 4, 12));
        season("2026-04-10", "2026-05-09");
        EventPeriods::OpenDuePeriods();
        EXPECT_EQ(Save::BattlePassVaruziv.Enemy, 0) << zone;
    }
    setenv("TZ", "UTC", 1);
    tzset();
}

TEST_F(Calendar, WhoFliesWestTakesNoSeasonAlong) {
    auto play = [](const char* zone, DateTime day) {
        setenv("TZ", zone, 1);
        tzset();
        GoTo(day);
        EventPeriods::OpenDuePeriods();  // by the dates that were fetched before the flight
        for (auto lines = LocalRemoteConfig::GetValues(day); auto& line : *lines)
            Save::RemoteConfig.Configs[line.Name] = line.Value;
        EventPeriods::OpenDuePeriods();
    };
    play("CET-1", DateTime(2026, 11, 8, 9));
    Save::BattlePassVaruziv.AddEnemy(900);
    play("PST8", DateTime(2026, 11, 12, 9));
    EXPECT_EQ(Save::BattlePassVaruziv.Enemy, 0);
    setenv("TZ", "UTC", 1);
    tzset();
}

// Where his season begins as the days of that place do, it has begun there before the last one ended at home.
TEST_F(Calendar, WhoFliesEastFindsHisSeasonAgainAfterTheClockWasAhead) {
    auto play = [](const char* zone, DateTime day, const std::string& first, const std::string& last) {
        setenv("TZ", zone, 1);
        tzset();
        GoTo(day);
        Save::RemoteConfig.Configs["Time_Start_Banner_Varuziv"] = first + " 00:00";
        Save::RemoteConfig.Configs["Time_End_Banner_Varuziv"] = last + " 23:59";
        EventPeriods::OpenDuePeriods();
    };
    play("PST8", DateTime(2026, 3, 20), "2026-03-10", "2026-04-09");
    Save::BattlePassVaruziv.AddEnemy(100);
    play("PST8", DateTime(2026, 4, 12), "2026-04-10", "2026-05-09");
    Save::BattlePassVaruziv.AddEnemy(900);
    play("ICT-7", DateTime(2026, 4, 20), "2026-04-10", "2026-05-09");
    play("ICT-7", DateTime(2026, 5, 12), "2026-05-10", "2026-06-09");
    play("ICT-7", DateTime(2026, 4, 20), "2026-04-10", "2026-05-09");
    EXPECT_EQ(Save::BattlePassVaruziv.Enemy, 900);
    setenv("TZ", "UTC", 1);
    tzset();
}

TEST_F(Calendar, WhatHeHasReachedOnAPassIsHisOnceThoughItsTurnEndsTwice) {
    for (GameEvent event : {GameEvent::BattleFood, GameEvent::Christmas, GameEvent::Halloween, GameEvent::BattlePass,
                            GameEvent::HeroPass}) {
        SCOPED_TRACE(NameOf(event));
        const EventDefinition& kind = EventDefinition::Get(event);
        const DateTime day = NextTurn(event, DateTime(2026, 10, 20, 8));
        Visit(day);
        const EventPeriod turn = EventPeriods::GetOpen(event);
        for (const Ware& ware : AllWares())
            if (ware.Event == event && PurchaseProcessFactory::CreateReward(ware.Product)->IsPass)
                Purchases::Grant({ware.Product, ware.Product});
        constexpr int enough = 1000000;
        kind.AddToken ? kind.AddToken(enough) : kind.ActionCounters.at(PlayerAction::DefeatEnemy)(enough);

        auto given = [&](DateTime moment) {
            Save::General.Unseen.clear();
            Visit(moment);
            return Save::General.Unseen.size();
        };
        EXPECT_GT(given(turn.End.AddDays(3)), 0u);
        Visit(day);
        EXPECT_EQ(EventPeriods::GetOpen(event), turn) << "the clock had been ahead";
        EXPECT_EQ(given(turn.End.AddDays(3)), 0u);
    }
}

// Others watch an ad for each of its rewards. He comes back when every card is over.
TEST_F(Calendar, WhoNeedsNoAdsAsTheTurnEndsKeepsThePremiumSideOfThePizzaPass) {
    const DateTime day(2026, 10, 25, 9);
    auto card = [](DateTime paid) { return [paid] { Save::NewVipMember.BuyPremium({"it", paid}); }; };
    auto subscription = [day] { Save::VipMember.Subscribe({"it", day}); };
    const struct {
        const char* Name;
        std::function<void()> Buy;
        bool HasPremium;
    } cases[] = {
        {"nothing", [] {}, false},
        {"a card that ends after it", card(day), true},
        {"a card that ends before", card(day.AddDays(-25)), false},
        {"the subscription", subscription, true},
    };
    const Records fresh = Read();
    for (auto& [name, buy, hasPremium] : cases) {
        SCOPED_TRACE(name);
        Become(fresh);
        Visit(day);
        Save::BattleFood.IncreasePizza(1000000);
        buy();
        GoTo(day.AddDays(60));
        DatasaveManager::Fix();
        EXPECT_FALSE(Save::NewVipMember.IsBoughtPremium);
        Visit(day);
        EXPECT_GT(Save::BattleFood.ReceivedFree, 0);
        EXPECT_EQ(Save::BattleFood.ReceivedPremium > 0, hasPremium);
    }
}

// The operator adds a hero to the banner's list while an event period is open, so that the dates lead to another hero.
TEST_F(Calendar, SixtyDrawsGrantTheHeroForWhomThePlayerMadeThem) {
    const DateTime day(2026, 3, 9, 9), end(2026, 3, 11, 9);
    constexpr int first = 13, added = 10;  // on the banner before and after the change
    auto draw = [](int hero, int times) {
        for (; times > 0; times--) {
            Save::SBanner.GetSBanner(hero).Open();
            MissionManager::AddMissionOpenSChest();
        }
    };
    auto openShop = [] { Save::SBanner.GetSBanner(Save::RemoteConfig.HeroBannerS()); };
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
             Save::SBanner.Banner.ResetGachaNumber();
         },
         [&] { draw(added, 5); }, [] {}, first},
        {"an older version has stored the draws",
         [&] {
             draw(first, 60);
             Value stored = Value::Map();
             Save::SBanner.Banner.ForEachField([&stored](const Field& field) {
                 if (std::string_view(field.Name) != "Draws") stored.Set(field.Name, field.Write());
             });
             Save::SBanner.Banner = {};
             ASSERT_TRUE(ReadValue(stored, Save::SBanner.Banner));
         },
         [&] { draw(added, 5); }, [] {}, first},
        {"the record is lost", [&] { draw(first, 60); }, [] { Save::SBanner = {}; }, [] {}, added},
        {"too few draws", [&] { draw(first, 59); }, [] {}, [] {}, {}},
    };
    const Records fresh = Read();
    for (auto& [name, beforeChange, afterChange, afterEnd, hero] : cases) {
        SCOPED_TRACE(name);
        Become(fresh);
        Save::User.CompletedZone = {0, 1, 2, 3, 4, 5};
        Visit(day);
        ASSERT_EQ(Save::RemoteConfig.HeroBannerS(), first);
        beforeChange();
        Save::RemoteConfig.Configs["hero_banner_s"] = "13,14,8,11,9,10,12,6";
        ASSERT_EQ(Save::RemoteConfig.HeroBannerS(), added);
        EventPeriods::OpenDuePeriods();
        afterChange();
        GoTo(end);
        afterEnd();
        EventPeriods::OpenDuePeriods();
        for (int other : {first, added}) EXPECT_EQ(Save::Skin.Find(other) != nullptr, other == hero) << other;

        draw(added, 60);
        GoTo(end.AddDays(14));
        EventPeriods::OpenDuePeriods();
        EXPECT_TRUE(Save::Skin.Find(added)) << "the draws of the first period do not count in the second";
    }
}

TEST_F(Calendar, WhatWasPaidForLateComesAlongToAnotherDevice) {
    Visit(DateTime(2026, 11, 4, 9));
    Visit(DateTime(2026, 11, 8, 9));
    Purchases::Grant({"late", PurchaseProductKey::QuarloPlenthHalloween_premium});
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    TakeNewDevice();
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    Visit(DateTime(2027, 10, 25, 9));
    EXPECT_TRUE(Save::Halloween.BoughtPremium);
}

// The device was off for longer than is believed.
TEST_F(Calendar, WhatIsPaidForWhileTheClockIsBehindAnEventsEndIsForItsNextTurn) {
    Visit(DateTime(2026, 11, 5, 9));
    Step();
    Clock::AdvanceSimulation(20 * 86400);
    Clock::SimulateReboot();
    HasTimeServer = false;
    Start();
    ASSERT_FALSE(EventPeriods::GetOpen(GameEvent::Halloween).IsNone());
    int tokens = 0;
    for (auto& package : Base::HalloweenPackageTable) {
        if (package.Product.empty()) continue;
        tokens += EventDefinition::Get(GameEvent::Halloween).CountTokens(package.Reward);
        Purchases::Grant({package.Product, package.Product});
    }
    Purchases::Grant({"pass", PurchaseProductKey::QuarloPlenthHalloween_premium});
    Visit(*Clock::GetSimulatedTime());
    Visit(DateTime(2027, 10, 25, 9));
    EXPECT_EQ(Save::Halloween.NewPumpkin, tokens);
    EXPECT_TRUE(Save::Halloween.BoughtPremium);
}

TEST_F(Calendar, APassThatWaitsForItsNextTurnOutlastsARestore) {
    Visit(DateTime(2026, 11, 4, 9));
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    for (int day : {8, 20}) {
        Visit(DateTime(2026, 11, day, 9));
        Purchases::Grant({"late", PurchaseProductKey::QuarloPlenthHalloween_premium});
        ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    }
    Visit(DateTime(2027, 10, 25, 9));
    EXPECT_TRUE(Save::Halloween.BoughtPremium);
    Visit(DateTime(2028, 10, 25, 9));
    EXPECT_FALSE(Save::Halloween.BoughtPremium) << "once";
}

TEST_F(Calendar, TheMainPassBringsTheHerosAlongIfThatRunsAsHePays) {
    auto isHeros = [] { return Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo); };
    const std::string mainPass = Base::Offer[OfferType::BattlePass].Product;
    Visit(DateTime(2026, 11, 8, 9));
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    Purchases::Grant({"both", mainPass});
    EXPECT_TRUE(isHeros());
    EXPECT_FALSE(Save::Skin.Find(12)) << "its goods were not paid for";

    Visit(DateTime(2026, 11, 12, 9));
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    EXPECT_TRUE(isHeros()) << "though the main pass's own season is over";
    EXPECT_FALSE(Save::BattlePassVaruziv.BoughtPremium);
    EXPECT_FALSE(Save::Skin.Find(12));

    Visit(DateTime(2026, 11, 20, 9));
    Purchases::Grant({"between two of the hero's", mainPass});
    Visit(DateTime(2026, 12, 20, 9));
    EXPECT_FALSE(isHeros());
}

// Days of the main pass: the first two are of one turn, the others each of its own. The hero's runs on some.
const DateTime BeforeHeros(2026, 10, 12, 9), BothRun(2026, 11, 8, 9), NextRun(2026, 12, 20, 9);

// The store may tell two devices of one payment, also in two turns. Whatever it tells this one, and when: with the copy
// of the other comes the pass of the turn in which that one has granted it, and no second one.
struct TwoDevices : Calendar {
    const std::string MainPass = Base::Offer[OfferType::BattlePass].Product;
    Payment Paid{"paid", MainPass};
    UserDataCloud Fresh;

    void SetUp() override {
        Calendar::SetUp();
        Visit(BeforeHeros);
        Save::Turns = {};  // by this profile's first dates everything is on all year
        Fresh = DatasaveManager::NewUserDataCloud();
        OrderAt(BothRun);
    }
    void OrderAt(DateTime moment) {
        BecomeAnotherDevice(moment);
        Paid.Order = Purchases::MakeOrderText(Paid.Product, {});
    }
    // The progress of a device that goes on from the same one, and is told then.
    UserDataCloud ToldAt(DateTime moment) {
        BecomeAnotherDevice(moment);
        EXPECT_EQ(Purchases::Grant(Paid), GrantResult::Granted);
        return DatasaveManager::NewUserDataCloud();
    }
    void BecomeAnotherDevice(DateTime moment) {
        TakeNewDevice();
        Visit(moment);
        Take(Fresh);
    }
    static void Take(const UserDataCloud& copy) { ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy)); }
    static bool HasMain() { return Save::BattlePassVaruziv.BoughtPremium; }
    static bool HasHeros() { return Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo); }
};

TEST_F(TwoDevices, APassThatAnotherOneHasGrantedStaysOfItsTurn) {
    const UserDataCloud withPass = ToldAt(BothRun);
    BecomeAnotherDevice(NextRun);
    Take(withPass);
    EXPECT_EQ(Purchases::Grant(Paid), GrantResult::GrantedBefore);
    DatasaveManager::Fix();
    EXPECT_FALSE(HasMain() || HasHeros()) << "told after it has taken the copy";

    ToldAt(NextRun);
    EXPECT_TRUE(HasMain() && HasHeros());
    Take(withPass);
    DatasaveManager::Fix();
    EXPECT_FALSE(HasMain() || HasHeros()) << "told before that";
}

TEST_F(TwoDevices, APassComesBackInTheTurnInWhichAnotherOneHasGrantedIt) {
    const UserDataCloud withNext = ToldAt(NextRun);
    ToldAt(BothRun);
    Visit(NextRun);
    EXPECT_FALSE(HasMain());
    Take(withNext);
    Save::BattlePassVaruziv = {};
    DatasaveManager::Fix();
    EXPECT_TRUE(HasMain());
}

TEST_F(TwoDevices, WhatCameAlongComesAgainWithThePass) {
    const UserDataCloud withBoth = ToldAt(BothRun);
    for (bool isToldFirst : {false, true}) {
        SCOPED_TRACE(isToldFirst);
        BecomeAnotherDevice(BothRun);
        if (isToldFirst) Purchases::Grant(Paid);
        Take(withBoth);
        Purchases::Grant(Paid);
        Take(Fresh);
        EXPECT_TRUE(HasMain() && HasHeros());
    }
}

// It did not run yet as the other one was told.
TEST_F(TwoDevices, WhatCameAlongOnOneGoesWithItsCopy) {
    OrderAt(BeforeHeros);
    const UserDataCloud withMain = ToldAt(BeforeHeros);
    ToldAt(BothRun);
    EXPECT_TRUE(HasHeros());
    Take(withMain);
    EXPECT_TRUE(HasMain());
    EXPECT_FALSE(HasHeros());
}

// He had ordered the hero's own one before.
TEST_F(TwoDevices, AHerosPassThatIsPaidForAfterItCameAlongIsForItsNextTurn) {
    const Payment heros{"hero's", Base::OfferBattlePassCharacterTable[HeroType::Gojo].Product};
    for (bool isMainFirst : {true, false}) {
        SCOPED_TRACE(isMainFirst);
        BecomeAnotherDevice(BothRun);
        if (isMainFirst) Purchases::Grant(Paid);
        Purchases::Grant(heros);
        if (!isMainFirst) Purchases::Grant(Paid);
        EXPECT_TRUE(HasMain() && HasHeros());
        Visit(NextRun);
        EXPECT_EQ(HasHeros(), isMainFirst);
        EXPECT_FALSE(HasMain());
        Visit(NextTurn(GameEvent::HeroPass, NextRun.AddDays(60)));
        EXPECT_FALSE(HasHeros()) << "once";
    }
}

TEST_F(TwoDevices, AnyOneBringsWhatWasPromisedAsHeOrdered) {
    Paid.Product = Base::Gem[2].Product;
    OrderAt(BothRun);
    BecomeAnotherDevice(BothRun);
    Purchases::Grant({"others", Base::Gem[1].Product});
    const uint64_t before = Save::User.Currency[CurrencyType::Diamond];
    Purchases::Grant(Paid);
    EXPECT_EQ(Save::User.Currency[CurrencyType::Diamond], before + 2 * Base::Gem[2].Quantity) << "his first ones";

    Paid.Product = ProductPrefix + "hero_1";
    OrderAt(BothRun);
    BecomeAnotherDevice(BothRun);
    Save::Skin.Open(1, true);
    Purchases::Grant(Paid);
    EXPECT_EQ(Save::Skin.Find(1)->Count, 2) << "he has him there already";
}

TEST_F(TwoDevices, AHeroOfAnEventsPackageComesBackThoughThatTurnIsOver) {
    Paid.Product = ProductPrefix + "new_hero_6";
    OrderAt(BothRun);
    const UserDataCloud withHero = ToldAt(BothRun);
    const int hero = int(Utils::GetBannerHeroWeek());
    ASSERT_TRUE(Save::Skin.Find(hero));
    BecomeAnotherDevice(NextRun);
    Take(withHero);
    Save::Skin = {};
    DatasaveManager::Fix();
    EXPECT_TRUE(Save::Skin.Find(hero));
}

TEST_F(TwoDevices, APassOfAnEventThatIsAlwaysOnComesAgain) {
    Paid.Product = PurchaseProductKey::QuarloPlenthDailyboss_premium;
    const UserDataCloud withPass = ToldAt(BothRun);
    BecomeAnotherDevice(NextRun);
    Take(withPass);
    EXPECT_EQ(Purchases::Grant(Paid), GrantResult::GrantedBefore);
    Take(Fresh);
    EXPECT_TRUE(Save::DailyBoss.BoughtPremium);
}

TEST_F(TwoDevices, AnOrderIsOverOnceTheCopyWithItsGoodsIsHere) {
    const UserDataCloud withBoth = ToldAt(BothRun);
    BecomeAnotherDevice(BothRun);
    Purchases::BeginOrder(MainPass, Paid.Order);
    const std::string heros = Base::OfferBattlePassCharacterTable[HeroType::Gojo].Product;
    auto comesAlong = [&heros] {
        return Purchases::IsIncludedInPendingOrder(*PurchaseProcessFactory::CreateReward(heros));
    };
    EXPECT_TRUE(comesAlong());
    Take(withBoth);
    EXPECT_FALSE(comesAlong());
    EXPECT_FALSE(Purchases::IsOrderPending(MainPass));
}

// A guest has paid, and goes on with the copy of his account. What lasts comes along, once; the goods he has given up,
// and that progress can have them if the store tells another device.
TEST_F(TwoDevices, WhatLastsOfAGuestsPaymentComesOnceIntoHisAccountsProgress) {
    const std::string hero = ProductPrefix + "hero_1";
    for (const std::string& product : {MainPass, hero}) {
        SCOPED_TRACE(product);
        Paid.Product = product;
        OrderAt(BothRun);
        Save::General.Progress = "a guest's";
        Purchases::Grant(Paid);
        const long known = On::PurchaseNotInCloudSave.Posts;
        Take(Fresh);
        EXPECT_GT(On::PurchaseNotInCloudSave.Posts, known) << "his other devices must know";
        const UserDataCloud copy = DatasaveManager::NewUserDataCloud();
        BecomeAnotherDevice(NextRun);
        Take(copy);
        const uint64_t diamonds = Save::User.Currency[CurrencyType::Diamond];
        Purchases::Grant(Paid);
        EXPECT_EQ(Save::User.Currency[CurrencyType::Diamond] > diamonds, product == MainPass);
        EXPECT_FALSE(HasMain() || HasHeros());
        if (product == hero) EXPECT_EQ(Save::Skin.Find(1)->Count, 1);
    }
}

TEST_F(Calendar, ARestoreBringsBackEverySubscriptionThatStillRuns) {
    Visit(DateTime(2026, 3, 10, 9));
    std::vector<UserDataCloud> copies = {DatasaveManager::NewUserDataCloud()};
    for (const char* payment : {"first", "second"}) {
        Purchases::Grant({payment, Base::Offer[OfferType::MemberVIP].Product});
        copies.push_back(DatasaveManager::NewUserDataCloud());
    }
    int left = Save::VipMember.GetRemainingRewardCount();
    for (auto& copy : copies) {
        ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
        EXPECT_EQ(Save::VipMember.GetRemainingRewardCount(), left);
    }
    Visit(DateTime(2026, 3, 20, 9));
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copies[0]));
    EXPECT_EQ(Save::VipMember.GetRemainingRewardCount(), left - 10);
}

// What he earns in an event, and has of it.
struct Earning {
    GameEvent Event;
    std::function<void(int)> Earn;
    std::function<int()> Held;
};
std::vector<Earning> AllEarnings() {
    std::vector<Earning> all = {
        {GameEvent::BattlePass, [](int n) { Save::BattlePassVaruziv.AddEnemy(n); },
         [] { return Save::BattlePassVaruziv.Enemy; }},
        {GameEvent::HeroPass, [](int n) { Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo).AddEnemy(n); },
         [] { return Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo).Enemy; }}};
    for (const EventDefinition& event : EventDefinition::GetAll())
        if (event.HasPeriods() && event.AddToken) all.push_back({event.Id, event.AddToken, event.GetTokenCount});
    return all;
}

struct Moments : Calendar {
    // The operator announces other dates for what is on.
    static void Announce(int daysLater, int daysLonger) {
        auto move = [](const std::string& name, int days) {
            DateTime moment;
            FromText(Save::RemoteConfig.Configs[name], moment);
            Save::RemoteConfig.Configs[name] = moment.AddDays(days).ToString("yyyy-MM-dd HH:mm");
        };
        for (const EventPlan& event : LocalRemoteConfig::LoadEventPlans()) {
            move(event.StartName, daysLater);
            move(event.EndName, daysLater + daysLonger);
        }
        EventPeriods::OpenDuePeriods();
    }
    static void GoOn(DateTime moment) {
        GoTo(moment);
        EventPeriods::OpenDuePeriods();
    }
};

// However a turn ends and the next one begins: he has what he has earned in the one that is on, and nothing is gone.
TEST_F(Moments, EachTurnHasWhatWasEarnedInIt) {
    const Earning* now = nullptr;
    auto expect = [&now](int amount, const char* when) {
        EXPECT_EQ(now->Held(), amount) << NameOf(now->Event) << ", " << when;
    };
    struct {
        const char* Name;
        int OtherDates;  // for so many days after the usual end; 0: they are as usual
        std::function<void(DateTime first, DateTime end)> Pass;
    } const moments[] = {
        {"away", 0, [](DateTime, DateTime) {}},
        {"there every day", 0,
         [](DateTime, DateTime end) {
             for (DateTime day = end.AddDays(-3); day < end.AddDays(4); day = day.AddDays(1)) Visit(day);
         }},
        {"without a connection", 0,
         [](DateTime, DateTime end) {
             for (DateTime day = end.AddDays(-3); day < end.AddDays(4); day = day.AddDays(1)) GoOn(day);
         }},
        {"with the clock 60 days ahead, and right again", 0,
         [&](DateTime first, DateTime) {
             Visit(first.AddDays(60));
             expect(0, "60 days ahead");
             Visit(first);
             expect(3, "with the clock right again");
         }},
        {"prolonged, which he hears of late", 40,
         [&](DateTime, DateTime end) {
             GoOn(end.AddDays(3));
             expect(0, "over");
             Announce(0, 9);
             expect(3, "prolonged");
         }},
        {"prolonged, and the next one begins on its usual day", 1,
         [&](DateTime first, DateTime) {
             GoOn(first.AddDays(1));
             Announce(0, 3);
             expect(3, "prolonged");
         }},
        {"cut short, after a longer time was announced", 1,
         [&](DateTime first, DateTime end) {
             Announce(0, 30);
             GoOn(first.AddDays(4));
             Announce(0, -(end - first).Days() - 31);
             expect(0, "cut short");
         }},
        {"moved to dates that do not touch those before", 90,
         [&](DateTime first, DateTime end) {
             constexpr int days = 40;  // longer than any of them
             GoOn(first.AddDays(1));
             Announce(days, 0);
             GoOn(end.AddMinutes(-1));
             expect(3, "until the end that he was told");
             GoOn(first.AddDays(days + 2));
             expect(0, "the next one");
         }},
        {"moved", 40,
         [&](DateTime first, DateTime) {
             Announce(2, 0);
             expect(3, "moved");
             GoOn(first.AddDays(3));
             expect(3, "begun again");
         }},
    };
    const Records fresh = Read();
    for (const Earning& earning : AllEarnings())
        for (auto& moment : moments) {
            now = &earning;
            const EventDefinition& kind = EventDefinition::Get(earning.Event);
            if (moment.OtherDates && kind.GetSchedule().EndsAtMidnight) continue;  // they are the game's own
            Become(fresh);
            DateTime first = NextTurn(earning.Event, DateTime(2026, 9, 15, 8));
            Visit(first);
            earning.Earn(3);
            DateTime end = kind.GetSchedule().GetNearestPeriod().End;
            moment.Pass(first, end);
            Visit(NextTurn(earning.Event, end.AddDays(moment.OtherDates + 4)));
            expect(0, moment.Name);
            earning.Earn(5);
            EventPeriods::OpenDuePeriods();
            expect(5, moment.Name);
        }
}

struct PaidLate : Calendar, testing::WithParamInterface<double> {};

// What comes on a day of grace is for the turn that has just ended, all else for the next one.
TEST_P(PaidLate, OfTheLastMinuteIsThereWhenItCanNextBeUsed) {
    const Records fresh = Read();
    std::vector<Ware> wares = AllWares();
    EXPECT_GT(wares.size(), 20u);
    const std::string plainly, firstOfAll = "before the game has looked at the calendar",
                               stillThere = "while he stays on the event's page",
                               wasAhead = "after a clock had begun the next turn";
    for (const Ware& ware : wares)
        for (const std::string& how : {plainly, firstOfAll, stillThere, wasAhead}) {
            SCOPED_TRACE(ware.Product + " " + how);
            Become(fresh);
            Preferences::Delete("Purchases");
            Visit(NextTurn(ware.Event, DateTime(2026, 10, 20, 8)));
            int before = ware.Held();
            EventSchedule dates = EventDefinition::Get(ware.Event).GetSchedule();
            DateTime lastMinute = dates.EndsAtMidnight ? dates.End.AddMinutes(-1) : dates.End;
            if (how == wasAhead) Visit(NextTurn(ware.Event, dates.End.AddDays(2)));
            Visit(lastMinute);

            DateTime approved = lastMinute.AddMinutes(1).AddDays(GetParam());
            std::optional<Subscription> stays;
            if (how == stillThere)
                stays = On::EventPeriodEnding.Listen([](EventPeriodEnd& end) { end.IsPostponed = true; });
            if (how == firstOfAll) GoTo(approved);
            else Visit(approved);
            ASSERT_EQ(Purchases::Grant({"late", ware.Product}), GrantResult::Granted);
            EXPECT_EQ(ware.Held() - before, ware.Amount) << "at once";
            stays.reset();
            EventPeriods::OpenDuePeriods();
            bool isOfLastTurn = !EventPeriods::GetOpen(ware.Event).IsNone() &&
                                !EventDefinition::Get(ware.Event).GetSchedule().IsActive();
            Visit(NextTurn(ware.Event, approved));
            EXPECT_EQ(ware.Held() - before, isOfLastTurn ? 0 : ware.Amount) << "in the next turn";
            Visit(NextTurn(ware.Event, EventDefinition::Get(ware.Event).GetSchedule().End.AddDays(2)));
            EXPECT_EQ(ware.Held() - before, 0) << "once";
        }
}

// Approved a minute, a day, a week and a year later.
INSTANTIATE_TEST_SUITE_P(Long, PaidLate, testing::Values(0, 1, 7, 365));

struct TurnedClock : Calendar, testing::WithParamInterface<double> {};

// Each early day is one that does not come later.
TEST_F(Calendar, HoweverOftenTheClockIsTurnedNoDayComesTwice) {
    int days = 0;
    auto play = [&](bool hasTimeServer) {
        HasTimeServer = hasTimeServer;
        Start();
        int deals = 0;
        for (; Save::BonusEnergy.UseOne(BuyEnergyType::Ads); deals++) {}
        days += deals > 0;
        Step();
    };
    play(true);
    for (double turn : {400, -800, 900, -30, 5000}) {
        Clock::ShiftDeviceClock(turn * 86400);
        Clock::SimulateReboot();
        play(false);
    }
    for (int day = 1; day <= 8; day++) {
        Clock::AdvanceSimulation(86400);
        play(true);
    }
    EXPECT_EQ(days, 1 + 8);
}

// Whatever the device's clock shows, with a time server or without, and whether that is put right before the next start
// or after it: what he owns is there, a day comes once, and the next year's Halloween is a new one.
TEST_P(TurnedClock, TakesNothingAndBringsNoDayTwice) {
    const DateTime begin(2026, 10, 22, 8);
    const Records fresh = Read();
    auto owned = [] {
        return std::tuple(Save::Halloween.BoughtPremium, Save::Halloween.Pumpkin, Save::BattleFood.Pizza,
                          Save::BattlePassVaruziv.Enemy, Save::NewHeroMode.heroModeSave.Medal,
                          Save::User.Currency[CurrencyType::BingoTicket], Save::NewVipMember.IsBoughtNormal,
                          Save::PiggyBank.CurrentDiamond, Save::PurchaseEventSave.MoneyPurchased);
    };
    // Everything that comes anew each day, taken at once. How many of them were there.
    auto takeTheDay = [] {
        std::map<std::string, int> taken;
        while (Save::BonusEnergy.UseOne(BuyEnergyType::Ads)) taken["deals"] = 1;
        for (; Save::DailyGift.GetRemaining(0) > 0; Save::DailyGift.ClaimItem(0)) taken["gifts"] = 1;
        for (; Save::Chest.GetFreeOpeningsLeft(ChestType::Silver) > 0; Save::Chest.UseFreeOpening(ChestType::Silver))
            taken["chests"] = 1;
        for (; Save::BlackMarket.CanRefresh(); Save::BlackMarket.AddRefreshCount()) taken["market"] = 1;
        if (Save::VipMember.HasReward()) Save::VipMember.ClaimSuccess(), taken["member"] = 1;
        if (Save::IdleReward.IsFull()) Save::IdleReward.SetLastTimeIdleReward(), taken["idle"] = 1;
        return taken;
    };
    for (bool isOnline : {false, true})
        for (bool isRightBeforeStart : {false, true}) {
            SCOPED_TRACE(std::string(isOnline ? "online" : "offline") +
                         (isRightBeforeStart ? ", put right before the start" : ""));
            Become(fresh);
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
            Save::VipMember.Subscribe({"it", UnbiasedTime::UtcNow()});
            Save::PiggyBank.StartLoopTimePiggyBank();
            Save::PiggyBank.CurrentDiamond += 7;
            Save::PurchaseEventSave.MoneyPurchased = 5;
            takeTheDay();
            const auto before = owned();
            Step();

            std::map<std::string, int> taken;
            auto play = [&](bool hasTimeServer) {
                HasTimeServer = hasTimeServer;
                Start();
                EXPECT_EQ(owned(), before);
                for (auto& [name, times] : takeTheDay()) taken[name] += times;
                Step();
            };
            Clock::AdvanceSimulation(3600);
            Clock::ShiftDeviceClock(GetParam() * 86400);
            Clock::SimulateReboot();
            if (!isRightBeforeStart) {
                play(isOnline);
                play(isOnline);
            }
            Clock::ShiftDeviceClock(-GetParam() * 86400);
            Clock::SimulateReboot();
            play(isOnline);
            for (int day = 1; day <= 4; day++) {
                Clock::AdvanceSimulation(86400);
                play(true);
            }
            for (const char* name : {"deals", "gifts", "chests", "market", "member", "idle"})
                EXPECT_EQ(taken[name], 4) << name;

            Visit(DateTime(2027, 10, 20));
            EXPECT_EQ(Save::Halloween.Pumpkin, 0);
            EXPECT_FALSE(Save::Halloween.BoughtPremium);
        }
}

INSTANTIATE_TEST_SUITE_P(Long, TurnedClock, testing::Values(1, 40, 365, 3650, -1, -40, -365, -3650));
