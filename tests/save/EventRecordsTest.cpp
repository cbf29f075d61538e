// Tests the records of events, and the dates on which events are active.
#include "content/arena/Tournament.h"
#include "content/bosses/DailyBoss.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/DatasaveManager.h"
#include "save/MissionManager.h"
#include "save/RemoteConfig.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/EventModeUtils.h"
#include "save/events/EventPeriods.h"
#include "save/events/EventSchedule.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Tournament.h"
#include "save/events/Wheel.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/Daily.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"
#include "save/store/EventPeriodChange.h"
#include "save/store/GrowthPacks.h"
#include "save/store/PurchaseEvent.h"
#include "tests/support/Profile.h"

namespace {
class EventRecords : public Profile {};
// Returns a reference into the user record, so a test can set a balance as well as read it.
uint64_t& GetCurrency(CurrencyType type) { return Save::User.Currency[type]; }
DateTime GetNow() { return UnbiasedTime::UtcNow(); }
}  // namespace

TEST_F(EventRecords, InvalidRemoteValuesUseTheirDefaults) {
    auto& remote = Save::RemoteConfig;
    // Copies the settings of a newly constructed record, so the defaults checked below do not
    // depend on settings that were changed earlier.
    remote.Configs = RemoteConfigSave().Configs;
    int n = Base::DailyBossEnemy.size();
    std::set<int> bosses;
    // The clock moves by 86400 seconds, one day, after each call. The set drops repeated bosses,
    // so it reaches n entries only if n successive days show n different bosses.
    for (int day = 0; day < n; day++, Clock::AdvanceSimulatedClocks(86400)) bosses.insert(remote.DailyBoss());
    EXPECT_EQ(int(bosses.size()), n) << "each boss must appear once";

    // Must be read before the setting is overwritten, because the unreadable text has to give this
    // same date again.
    DateTime start = remote.TimeStartBannerS();
    remote.Configs["time_start_hero_banner_s"] = "soon";
    remote.Configs["ab_count_level_tier2"] = "many";
    // Unlike the other three texts, "0" is a readable number. It covers a value that can be parsed
    // but must still leave a boss to fight, so DailyBoss() has to return more than 0.
    remote.Configs["time_change_dailyboss"] = "0";
    remote.Configs["Time_start_pizza_mode"] = "never";
    EXPECT_EQ(remote.TimeStartBannerS(), start);
    EXPECT_EQ(remote.GetNumber("ab_count_level_tier2"), 2);
    EXPECT_EQ(remote.GetTime("Time_start_pizza_mode"), DateTime(2023, 9, 15));
    EXPECT_GT(remote.DailyBoss(), 0);

    int hero = remote.HeroBannerS();
    EXPECT_TRUE(hero == 14 || hero == 8);
    // Moves the clock to exactly the announced moment of the change. The other hero must be shown
    // from that second on, not only after it.
    Clock::AdvanceSimulatedClocks((remote.NextDateTimeHeroBannerS() - GetNow()).TotalSeconds());
    EXPECT_EQ(remote.HeroBannerS(), hero == 14 ? 8 : 14);
    // The clock is decades before this start, so the time since the start is negative. The
    // rotation must cope with that and give 14.
    remote.Configs["time_start_hero_banner_s"] = "2090-01-01 00:00";
    EXPECT_EQ(remote.HeroBannerS(), 14) << "a rotation in the future must show its first hero";
    EXPECT_TRUE(EventSchedule::GetNewHeroSchedule().IsActive()) << "the event of this hero must be active too";
    // A fixed hero takes precedence over the rotation, which gave 14 just before.
    remote.Configs["fixed_hero_banner_s"] = "7";
    EXPECT_EQ(remote.HeroBannerS(), 7);
    remote.Configs["fixed_hero_banner_s"] = "999";
    // No hero has the id 999, so another one takes its place. The repeated calls below would
    // reveal a substitute that is drawn anew for each call.
    const int substitute = remote.HeroBannerS();
    EXPECT_LT(substitute, int(GetEnumValues<HeroType>().size()));
    for (int i = 0; i < 20; i++)
        EXPECT_EQ(remote.HeroBannerS(), substitute) << "the substitute for an unknown hero must not change";

    EXPECT_EQ(remote.HeroNotInBannerS(), (std::vector{0, 1, 2, 3, 5, 6}));
    // Nothing is left of this list once the unknown hero is removed, yet the result must contain
    // one hero. In the next case 14 remains, so no substitute is added.
    remote.Configs["hero_not_in_banner_s"] = "999";
    Save::General.SetFirstDayOpenGame();
    EXPECT_EQ(remote.HeroNotInBannerS().size(), 1u);
    remote.Configs["hero_not_in_banner_s"] = "14,999";
    EXPECT_EQ(remote.HeroNotInBannerS(), std::vector{14}) << "unknown heroes must be removed";

    remote.Configs["fixed_hero_banner_s"] = remote.Configs["fixed_dailyboss"] = "";
    EXPECT_EQ(remote.HeroBannerS(), 0);
    EXPECT_EQ(remote.DailyBoss(), 0);
}

TEST_F(EventRecords, CalculatesOnWhichDaysEventsAreOpen) {
    using EventModeUtils::CheckAvailable, EventModeUtils::CheckNotExpiredDate,
        EventModeUtils::CheckNotExpiredHolidayDate;
    // Each row holds a day and the expected result of the three checks below. The plain period is
    // still closed on its first date, 10 October, whereas both holiday periods include their first
    // and last dates.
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
        // Uses 13:00 instead of midnight. On 10 November the time is then later than the date that
        // ends the autumn period, but this last day must still count as a whole.
        SetTime(day.Today.AddHours(13));
        std::string text = day.Today.ToString();
        EXPECT_EQ(CheckNotExpiredDate({2026, 10, 10}, {2026, 10, 20}), day.Plain) << text;
        // The holiday check must ignore the years of its dates: a period written with 2001 and
        // 2002 has to match days in 2026.
        EXPECT_EQ(CheckNotExpiredHolidayDate({2001, 10, 25}, {2002, 11, 10}), day.Autumn) << text;
        // This period crosses the end of the year, so its last day comes before its first within a
        // calendar year. 20 December and 5 January are inside, 6 January is outside.
        EXPECT_EQ(CheckNotExpiredHolidayDate({2001, 12, 15}, {2002, 1, 5}), day.NewYear) << text;
    }
    SetTime(DateTime(2026, 2, 3, 9));
    DateTime first(2026, 1, 28, 20);
    // Day 1 is 28 January itself and counts from midnight, not from 20:00. Seven days later is 4
    // February at 00:00, so the period is still open on 3 February.
    EXPECT_EQ(CheckAvailable({1}, 7, first).value().End, DateTime(2026, 2, 4));
    // Day 7 is 3 February, so the later of the two periods is the open one. Its 2.5 days end on 5
    // February at 12:00.
    EXPECT_EQ(CheckAvailable({1, 7}, 2.5, first).value().End, DateTime(2026, 2, 5, 12));
    EXPECT_FALSE(CheckAvailable({1}, 7, first, DateTime(2026, 2, 3)));
    // Day 8 is 4 February, which is tomorrow, so no period is open yet.
    EXPECT_FALSE(CheckAvailable({8}, 7, first));
}

TEST_F(EventRecords, ChristmasDatesAreCountedFromThePlayersFirstDay) {
    // The test changes this table row, and restores it at the end.
    auto& calendar = const_cast<EventModeEntity&>(Base::EventMode[EventModeID::Christmas]);
    // Must be a copy, because `calendar` refers to the row that is about to change.
    const EventModeEntity whole = calendar;
    // With 10 days each, the periods cover days 1 to 10 and 15 to 24 of the game. The loop counts
    // from 0, so there they are 0 to 9 and 14 to 23.
    calendar.DaysOfGame = {1, 15};
    calendar.Duration = 10;
    const DateTime firstDay(2026, 12, 10);
    SetTime(firstDay.AddHours(8));
    Start();
    for (int day = 0; day < 30; day++, Clock::AdvanceSimulatedClocks(86400)) {
        // Comes before the checks, because the gift boxes of an ended period are cleared by the
        // switch and not by the passing of time alone.
        EventPeriods::SwitchPeriodsIfDue();
        const bool isFirst = day < 10, isSecond = day >= 14 && day < 24;
        EXPECT_EQ(EventSchedule::GetChristmasSchedule().IsActive(), isFirst || isSecond) << day;
        // The first period ends on 20 December and the second on 3 January. Between and after
        // them, the end must be an empty date.
        const DateTime end = isFirst ? firstDay.AddDays(10) : isSecond ? firstDay.AddDays(24) : DateTime();
        EXPECT_EQ(EventPeriods::GetOpenPeriod(GameEvent::Christmas).End, end) << day;
        // From day 10 to 13 no period is open, but the schedule must already give the start of the
        // second one, 24 December.
        if (day < 14)
            EXPECT_EQ(EventSchedule::GetChristmasSchedule().Start, firstDay.AddDays(isFirst ? 0 : 14))
                << "the event's card shows this date";
        // The boxes are added only once, on the first day. They must last until day 9, be gone on
        // day 10 without any grace, and not return in the second period.
        if (day == 0) Save::Christmas.AddGiftBox(7);
        EXPECT_EQ(Save::Christmas.GiftBox, isFirst ? 7 : 0) << day;
    }
    EXPECT_EQ(EventSchedule::GetChristmasSchedule().Start, DateTime())
        << "the calendar restarts after the 28th, so no period is left";
    calendar = whole;
    // The loop has left the clock on 9 January 2027. With the original row back in place, the next
    // start is in December of that year.
    EXPECT_EQ(EventSchedule::GetChristmasSchedule().Start, DateTime(2027, 12, 8));
}

TEST_F(EventRecords, EndedEventResetsAfterADayOfGrace) {
    Save::RemoteConfig.Configs["Time_end_halloween_event"] = "2026-03-10 00:00";
    Save::Halloween.AddPumpkin(10);
    Save::Halloween.SubtractPumpkin(4);
    Save::Halloween.CheckCanGet(5);
    // Joins two values in one number: 10 pumpkins in total and 6 left to spend. Subtracting 4 must
    // lower only NewPumpkin.
    EXPECT_EQ(Save::Halloween.Pumpkin * 100 + Save::Halloween.NewPumpkin, 1006);
    EXPECT_EQ(Save::Halloween.CanGet, 1);
    // The end date still counts as a day of the event. On 11 March the event is disabled but keeps
    // its pumpkins, and on 12 March they are cleared.
    const std::pair<DateTime, int> days[] = {{{2026, 3, 10, 5}, 10}, {{2026, 3, 11, 5}, 10}, {{2026, 3, 12, 5}, 0}};
    for (auto& [day, pumpkins] : days) {
        SetTime(day);
        Save::Halloween.Fix();
        EventPeriods::SwitchPeriodsIfDue();
        EXPECT_EQ(Save::Halloween.Pumpkin, pumpkins) << day.ToString();
        EXPECT_EQ(Save::Halloween.HalloweenEnable, day.Day() == 10);
    }
    Save::Halloween.NextDay();
    EXPECT_EQ(Save::Halloween.Mission[HalloweenMissionType::Login], 1) << "today's login must count";
}

// The player has fought a duel, which completes a daily quest and a mission in each event.
TEST_F(EventRecords, DailyResetGrantsUnclaimedMissionRewardsOnce) {
    // Adds up the diamonds of the duel rows in one table. The tables have different mission types,
    // so the rows are found by the name of the type. A matching row must have a currency as its
    // first reward.
    auto getDuelReward = [](auto& rows) {
        uint64_t diamonds = 0;
        for (auto& row : rows)
            if (GetEnumName(row.Type) == "PlayPvp") diamonds += row.Rewards.front().AsCurrency()->Value;
        return diamonds;
    };
    const uint64_t questReward = getDuelReward(Base::QuestDaily),
                   dailyBossReward = getDuelReward(Base::DailyBossMission),
                   holidayRewards = getDuelReward(Base::HalloweenMission) + getDuelReward(Base::ChristmasMission);
    const struct {
        const char* Name;
        DateTime Day;
        std::vector<int> Won;
        bool IsClaimed;
        uint64_t Granted;
    } cases[] = {
        {"all", {2026, 12, 20}, {0, 1, 2}, false, questReward + dailyBossReward + holidayRewards},
        {"claimed", {2026, 12, 22}, {0, 1, 2}, true, 0},
        {"events locked", {2026, 12, 24}, {}, false, questReward},
        {"no holiday", {2027, 3, 2}, {0, 1, 2}, false, questReward + dailyBossReward},
    };
    // Moves this event into December, so that it overlaps with Christmas and the first case can
    // expect the rewards of both.
    Save::RemoteConfig.Configs["Time_start_halloween_event"] = "2026-12-10 00:00";
    Save::RemoteConfig.Configs["Time_end_halloween_event"] = "2026-12-30 00:00";
    // The cases share one profile and run in the order of their dates. Each uses its own day and
    // the next, so the days must be at least two apart.
    for (auto& c : cases) {
        SCOPED_TRACE(c.Name);
        SetTime(c.Day);
        Save::User.CompletedZone = c.Won;
        DatasaveManager::RepairAllRecords();
        // Removes what earlier cases or the repair have left, because the size of this list is
        // compared with 0 or 1 below.
        Save::General.UnseenRewards.clear();
        MissionManager::AddPlayPvpMission();
        // Sets each claim mark to the same value but keeps the size of the lists, which differs
        // between the records.
        for (auto* marks :
             {&Save::QuestDaily.StateReward, &Save::DailyBoss.State, &Save::Halloween.State, &Save::Christmas.State})
            marks->assign(marks->size(), c.IsClaimed);

        uint64_t before = GetCurrency(CurrencyType::Diamond);
        SetTime(c.Day.AddDays(1));
        DatasaveManager::RunDailyResetIfDue();
        EXPECT_EQ(GetCurrency(CurrencyType::Diamond) - before, c.Granted);
        EXPECT_EQ(Save::General.UnseenRewards.size(), c.IsClaimed ? 0u : 1u)
            << "the player must be shown a single total";
        // Restarts the game and repeats the reset on the same day. The balance is still compared
        // with `before`, so a second grant would show up in the difference.
        Step();
        Start();
        SetTime(c.Day.AddDays(1));
        DatasaveManager::RunDailyResetIfDue();
        EXPECT_EQ(GetCurrency(CurrencyType::Diamond) - before, c.Granted) << "must be granted only once";
    }
}

TEST_F(EventRecords, BingoAndWheelCountDrawsAndResetWithTheEvent) {
    auto& bingo = Save::Bingo;
    Save::Bingo.Reset();
    Save::Bingo.Fix();
    // A set, so a number that occurs twice on the card would leave fewer than 25 entries.
    std::set<int> numbers;
    for (auto& cell : bingo.BingoItems) numbers.insert(cell.Id);
    EXPECT_EQ(numbers.size(), 25u) << "a new card must also contain each number once";
    // Gives a milestone an id that the table does not use. Fix() must add the missing one again,
    // because the loop below dereferences the result of GetMilestone() for each id in the table.
    bingo.Milestones[0].Id = 99;
    bingo.Fix();
    for (auto& chest : Base::BingoMilestoneRewardTable) bingo.GetMilestone(chest.Id)->IsClaimed = true;
    EXPECT_FALSE(bingo.HaveRewardNeedToClaim()) << "only milestones of the current table must count";
    bingo.ResetValue();
    GetCurrency(CurrencyType::BingoTicket) = 2;
    // Draws three times with two tickets. The balance is unsigned, so the third draw must leave it
    // at 0 instead of wrapping to a huge number.
    for (int i = 0; i < 3; i++) bingo.PlusMilestone(1);
    EXPECT_EQ(GetCurrency(CurrencyType::BingoTicket), 0u);
    EXPECT_FALSE(bingo.ClaimMilestone(0).empty());
    EXPECT_TRUE(bingo.ClaimMilestone(0).empty()) << "must be granted only once";

    auto& wheel = Save::WheelOfFortuneSave;
    wheel.PlusCoinWheel(5);
    wheel.ResetLimitTime = 1;
    int limit = wheel.Dictionary.at(0).Limit;
    ASSERT_TRUE(wheel.IsHasTimeLimitSpecialReward());
    wheel.SubtractCoin(0);
    EXPECT_EQ(wheel.Dictionary.at(0).Limit, limit - 1);
    // 4 coins and 1 spin give 41, so one spin must cost one coin and be counted once.
    EXPECT_EQ(wheel.CoinWheelOfFortune * 10 + wheel.WheelTime, 41);
    // With this end date, the switch must restore the limit and remove the coins, while
    // ResetLimitTime is still 1 afterwards.
    Save::RemoteConfig.Configs["time_end_wheel_event"] = "2026-02-10 00:00";
    EventPeriods::SwitchPeriodsIfDue();
    EXPECT_EQ(wheel.Dictionary.at(0).Limit, limit);
    EXPECT_EQ(wheel.CoinWheelOfFortune, 0);
    EXPECT_EQ(wheel.ResetLimitTime, 1);
}

TEST_F(EventRecords, TournamentRankFollowsThePoints) {
    auto& season = Save::Tournament;
    for (int i = 0; i < 2; i++) season.AddPoint(200, 0);
    EXPECT_TRUE(season.IsNoRank());
    // The first two results leave the player without a rank. The third one gives rank 1, even
    // though it is passed to SubtractPoint().
    season.SubtractPoint(100, 0);
    EXPECT_EQ(season.Rank, 1);
    auto [last, next] = season.GetLastAndNextPointRequire();
    // The points must start in the last fifth before the next requirement. Between 100 and 200,
    // for example, that means 180 to 199.
    EXPECT_GE(season.Point, last + int(0.8f * float(next - last)));
    EXPECT_LT(season.Point, next);

    season.Point = 0;
    season.NewRank = 1;
    season.NewStar = season.NewStarAmount = 0;
    // Adds exactly the points that rank 2 requires, so reaching the limit must be enough. Rank 2
    // with star 0 gives 20.
    season.AddPoint(Base::Tournament[2].Points[0], 0);
    EXPECT_EQ(season.Rank * 10 + season.Star, 20);
    EXPECT_EQ(season.NewRankAmount, 1);
    // Takes away far more points than the player has. The result must stop at 0 points and rank 1
    // instead of going below them.
    season.SubtractPoint(-100000, 0);
    EXPECT_EQ(season.Rank * 10 + season.Point, 10);
    season.NewRankAmount = 0;
    season.AddPoint(Base::Tournament[2].Points[0], 0);
    EXPECT_EQ(season.NewRankAmount, 0) << "a regained rank must not be announced";
    season.Clear();
    EXPECT_TRUE(season.IsNoRank() && season.Battles.empty());
}

TEST_F(EventRecords, AnnouncesEachNewHighestRankOnce) {
    auto& season = Save::Tournament;
    season.Rank = season.NewRank = 1;
    struct Move {
        RankStarPair To;
        bool IsAnnounced;
    };
    // The moves go up, fall back and climb again. Returning to {1, 3} and {2, 0} is not announced,
    // because both were reached before. {3, 1} is announced although {3, 0} was skipped, but not a
    // second time.
    for (auto [to, isAnnounced] : std::vector<Move>{{{1, 3}, true},
                                                    {{2, 0}, true},
                                                    {{1, 2}, false},
                                                    {{1, 3}, false},
                                                    {{2, 0}, false},
                                                    {{2, 1}, true},
                                                    {{2, 3}, true},
                                                    {{3, 1}, true},
                                                    {{3, 1}, false}}) {
        int points = Base::Tournament[to.Rank].Points[to.Star] - season.Point;
        // SubtractPoint() receives the difference with its negative sign. A difference of 0, as in
        // the last move, goes to AddPoint().
        if (points < 0) season.SubtractPoint(points, 0);
        else season.AddPoint(points, 0);
        EXPECT_EQ(season.HasUnseenRankUp(), isAnnounced) << "rank " << to.Rank << " with star " << to.Star;
        // Acts as if the player had seen the announcement. Otherwise it would still be pending
        // after the next move.
        season.NewRankAmount = season.NewStarAmount = 0;
    }
}

TEST_F(EventRecords, NewHeroEventLimitsPurchasesAndResets) {
    auto& event = Save::NewHeroMode;
    // This reference is read again after the period switch, so the reset has to change the entry
    // in place.
    auto& mission = event.heroModeSave.Mission.Dictionary.at(NewHeroModeMissionType::ConsumeDiamond);
    // Reaches the second target exactly, which includes the first. Of the three attempts to claim,
    // only two can succeed.
    event.AddMission(mission.Type, mission.List.at(1).Target);
    for (int attempt = 0; attempt < 3; attempt++) mission.ClaimAchievement();
    EXPECT_EQ(mission.GetClaimedRewardCount(), 2) << "the third target is not reached";
    event.IncreaseMedal(50);
    // The loop ends when a purchase is refused. The 50 medals must suffice for the whole limit, or
    // it would end too early.
    int id = event.heroModeSave.Shop.ShopBought.at(0).Id, bought = 0;
    while (event.heroModeSave.BuyShopItem(id)) bought++;
    EXPECT_EQ(bought, Base::NewHeroModeShop[id].Limit);
    // Sets the clock to the exact end, which must already count as over for this event. The switch
    // then has to set a later end for the next period.
    SetTime(event.EndTime);
    EventPeriods::SwitchPeriodsIfDue();
    EXPECT_EQ(event.heroModeSave.Medal + mission.Progress + event.heroModeSave.GetShopItem(id)->Bought, 0);
    EXPECT_GT(event.EndTime, GetNow());
}
