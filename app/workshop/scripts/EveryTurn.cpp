// Adds the script command `every turn`, which tests the end of an event period for each event.
// The period ends while the player is in the menu, on the event's page, in its battle, or in another battle. The
// command checks that all tokens and progress belong to the correct period. Each test runs in a forked process.
#include <sstream>

#include "app/workshop/scripts/Possessions.h"
#include "app/workshop/scripts/TapButton.h"
#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/script/Copy.h"
#include "engine/script/Script.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "framework/UnbiasedTime.h"
#include "modes/shared/SideBattle.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
constexpr int LargeAmount = 1000;     // more than the player can earn between the end of the period and the check
constexpr double UpdateDuration = 3;  // seconds until the game has detected a new day and received the event dates
constexpr double FightDuration = 20;  // seconds of battle before and after the end of the period
constexpr int FewMinutes = 5;         // time between the end of a period and the start or end of its test

// Runs a command as if it were a line of the script.
void RunCommand(const std::string& command) {
    std::istringstream text(command);
    const std::istream_iterator<std::string> firstWord(text), end;
    ScriptWords words{std::vector<std::string>(firstWord, end)};
    Script::ReadCommand(words).Run(words);
}

void AdvanceTo(DateTime moment) {
    Clock::AdvanceSimulatedClocks((moment - UnbiasedTime::UtcNow()).TotalSeconds());
    Script::SimulateGame(UpdateDuration);
}

void CloseAllPanels() { RunCommand("dismiss"); }

// Advances the clock by a week or to the start of the event's next period, whichever is later. If the dates of the next
// period are still unknown, the game may receive them during this week.
void AdvanceTowardsNextPeriod(const EventDefinition& event) {
    constexpr int daysPerWeek = 7, shortestPeriodInDays = 14;
    static_assert(daysPerWeek < shortestPeriodInDays, "a week must not skip a whole period");
    const DateTime nextWeek = UnbiasedTime::UtcNow().AddDays(daysPerWeek);
    const DateTime periodStart = event.GetSchedule().GetCurrentOrNearestPeriod().Start;
    const bool startsAfterNextWeek = periodStart > nextWeek;
    AdvanceTo(startsAfterNextWeek ? periodStart : nextWeek);
}

// Advances the clock until a period of the event is active, and closes the panels that have opened in the menu.
void WaitInMenuForActivePeriod(const EventDefinition& event) {
    constexpr int weeksInTwoYears = 104;
    auto isActive = [&] { return event.GetSchedule().IsActive(); };
    for (int week = 0; week < weeksInTwoYears && !isActive(); week++) AdvanceTowardsNextPeriod(event);
    if (!isActive()) throw ScriptError{"there is no next period"};
    CloseAllPanels();
}

// What the player does when a period ends.
struct Scenario {
    std::string Name;
    bool (*TryStart)(const EventDefinition&);  // returns false if the event has no such battle
    bool EarnsTokens = false;                  // whether the player can win the event's tokens in this scenario
};

bool StayInMenu(const EventDefinition&) { return true; }

bool OpensPageOf(const EventDefinition& event, const UIBaseButtonMainMenu& button) {
    const auto* inEvent = button.GetComponent<InEvent>();
    return inEvent && inEvent->Event == event.Id;
}

// Returns false if the event's button cannot be pressed.
bool OpenPage(const EventDefinition& event) {
    for (const auto* button : World::GetScene().FindComponentsInChildren<UIBaseButtonMainMenu>())
        if (OpensPageOf(event, *button)) return TapButton(button->Owner());
    throw ScriptError{"the menu has no button for this event"};
}

void StartFight() {
    RunCommand("autopilot on");
    RunCommand("until event RunGame 30");
    Script::SimulateGame(FightDuration);
}

bool HasBattle(const EventDefinition& event) {
    if (!EventSpec::Exists(event.Id)) return false;
    const EventRun& run = EventSpec::Get(event.Id).Run;
    return run.Zone != 0 || !run.Scene.empty();
}

bool FightInEvent(const EventDefinition& event) {
    if (!HasBattle(event)) return false;
    RunCommand("tap tabEvent");
    RunCommand("tap EventCard" + GetEnumName(event.Id));
    RunCommand("tap btnPlay");
    RunCommand("tap btnEasy");
    StartFight();
    return true;
}

bool FightInCampaign(const EventDefinition&) {
    RunCommand("tap btnStart");
    StartFight();
    return true;
}

const Scenario scenarios[] = {{.Name = "in the menu", .TryStart = StayInMenu},
                              {.Name = "on its page", .TryStart = OpenPage},
                              {.Name = "in its battle", .TryStart = FightInEvent, .EarnsTokens = true},
                              {.Name = "in another battle", .TryStart = FightInCampaign}};

void FinishBattle() {
    Script::SimulateGame(FightDuration);
    // Waits until the card selection is closed, because the battle cannot be won before.
    RunCommand("until no panel UIClearWave 9");
    if (SideBattle* battle = SideBattle::GetCurrent()) battle->GetClock().Start(1);
    else RunCommand("win");
    RunCommand("until scene Menu 30");
    RunCommand("autopilot off");
}

// Returns the names of all amounts that differ from `before`.
std::set<std::string> GetChangedNames(const std::map<std::string, double>& before) {
    std::set<std::string> changed;
    for (auto& [name, amount] : GetSavedNumbersByFieldPath()) {
        const double* previousAmount = FindValue(before, name);
        const bool isUnchanged = previousAmount && *previousAmount == amount;
        if (!isUnchanged) changed.insert(name);
    }
    return changed;
}

void Expect(bool condition, const std::string& message) {
    if (!condition) throw ScriptError{message};
}

// The names of the saved numbers that count the player's progress in an event.
struct ProgressNames {
    std::set<std::string> Kills;
    std::set<std::string> All;  // kills, other player actions and tokens
};

void AddKills(const EventDefinition& event, int count) {
    if (const auto* addKills = FindValue(event.ActionCounters, PlayerAction::DefeatEnemy)) (*addKills)(count);
}
void RepeatEveryPlayerAction(const EventDefinition& event, int count) {
    for (auto& [action, addToCounter] : event.ActionCounters) addToCounter(count);
}
void AddTokens(const EventDefinition& event, int count) {
    if (event.AddToken) event.AddToken(count);
}

// Adds large numbers of player actions and tokens to the event, and finds out which saved numbers have changed.
ProgressNames AddLargeAmountsAndListChangedNames(const EventDefinition& event) {
    const std::map<std::string, double> numbersBefore = GetSavedNumbersByFieldPath();
    ProgressNames changedNames;
    AddKills(event, LargeAmount);
    changedNames.Kills = GetChangedNames(numbersBefore);
    RepeatEveryPlayerAction(event, LargeAmount);
    AddTokens(event, LargeAmount);
    changedNames.All = GetChangedNames(numbersBefore);
    Expect(!changedNames.All.empty(), "no player action or token is counted");
    return changedNames;
}

// The state at the end of an event period.
struct EndState {
    std::map<std::string, double> Amounts;
    long KillCount = 0;  // number of kills since the program started
    int TokenCount = 0;
    Value Records;  // the event's records, without its tokens
};

int GetTokenCount(const EventDefinition& event) { return event.GetTokenCount ? event.GetTokenCount() : 0; }

Value SerializeRecordsWithoutTokens(const EventDefinition& event) {
    const int tokenCount = event.TakeAllTokens();
    const Value records = event.SerializePeriodRecords();
    event.GiveTokens(tokenCount);
    return records;
}

EndState GetEndState(const EventDefinition& event) {
    return {.Amounts = GetSavedNumbersByFieldPath(),
            .KillCount = On::KillEnemy.PostCount,
            .TokenCount = GetTokenCount(event),
            .Records = SerializeRecordsWithoutTokens(event)};
}

// Claims finished missions and reached steps of the pass, as the game does at the end of a period.
void ClaimRewards(const EventDefinition& event) {
    event.GrantUnclaimedMissionRewards();
    event.GrantReachedRewards();
}

// Returns the time at which the open event period closes. A period can stay open for some days after its end, so that
// the player can still claim rewards.
DateTime GetClosingTime(const EventDefinition& event) {
    const DateTime periodEnd = EventPeriods::GetOpenPeriod(event.Id).End;
    return event.GetSchedule().GetEndWithGraceDays(periodEnd);
}

void ReturnToMenu() {
    const bool isInBattle = GetPlayer();
    if (isInBattle) FinishBattle();
    CloseAllPanels();
    Script::SimulateGame(UpdateDuration);
}

// Advances the clock past the end of the event period, and then returns to the menu. Returns the state at the end of
// the period.
EndState EndPeriod(const EventDefinition& event) {
    EndState endState;
    auto onPeriodEnding = [&](const EventPeriodEnd& end) {
        if (end.Event != event.Id) return;
        ClaimRewards(event);
        endState = GetEndState(event);
    };
    const Subscription subscription = On::EventPeriodEnding.Listen(onPeriodEnding);
    const DateTime shortlyAfterPeriod = GetClosingTime(event).AddMinutes(FewMinutes);
    AdvanceTo(shortlyAfterPeriod);
    ReturnToMenu();
    return endState;
}

// Checks that the archive of the old period contains everything that the player earned in it.
void CheckArchive(const EventDefinition& event, const EventPeriod& oldPeriod, const EndState& endState) {
    const std::vector<EventPeriodRecord>& archive = EventPeriods::GetRecords(event.Id).Archive;
    const auto archived = std::ranges::find(archive, oldPeriod, &EventPeriodRecord::Period);
    Expect(archived != archive.end(), "the old period was not archived");
    Expect(archived->Tokens == endState.TokenCount,
           Format("expected {0} archived tokens, but there are {1}", endState.TokenCount, archived->Tokens));
    Expect(archived->ArchivedContent == endState.Records, "expected the archived records " + endState.Records.ToText() +
                                                              ", but there are " + archived->ArchivedContent.ToText());
}

// Returns the number of kills since the end of the old period that belong to a new period. Kills between two periods
// belong to neither of them.
long CountKillsInNewPeriod(const EventDefinition& event, const EndState& endState) {
    const bool hasNewPeriodStarted = !EventPeriods::GetOpenPeriod(event.Id).IsEmpty();
    return hasNewPeriodStarted ? On::KillEnemy.PostCount - endState.KillCount : 0;
}

void CheckKillCounters(const std::set<std::string>& counterNames, long expectedKills) {
    const std::map<std::string, double> savedNumbers = GetSavedNumbersByFieldPath();
    for (const std::string& name : counterNames) {
        const double kills = GetValueOrDefault(savedNumbers, name);
        Expect(kills == double(expectedKills), Format("{0} is {1} after {2} kills", name, kills, expectedKills));
    }
}

// Checks that the next period does not contain the large amounts that this test has added to the old period.
void CheckThatLargeAmountsAreGone(const std::set<std::string>& progressNames) {
    const std::map<std::string, double> savedNumbers = GetSavedNumbersByFieldPath();
    for (const std::string& name : progressNames)
        Expect(GetValueOrDefault(savedNumbers, name) < LargeAmount, name + " still belongs to the last period");
}

// Checks that the next period begins with the tokens and kills that the player has earned since the end of the old one.
void CheckNextPeriod(const EventDefinition& event, const ProgressNames& progressNames, const EndState& endState) {
    const long killsSinceOldPeriod = CountKillsInNewPeriod(event, endState);
    const int tokensSinceOldPeriod = GetTokenCount(event);
    WaitInMenuForActivePeriod(event);
    const bool areTokensKept = GetTokenCount(event) == tokensSinceOldPeriod;
    Expect(areTokensKept, Format("{0} tokens are missing in the next period", tokensSinceOldPeriod));
    CheckThatLargeAmountsAreGone(progressNames.All);
    CheckKillCounters(progressNames.Kills, killsSinceOldPeriod);
}

// Advances the clock to the last minutes of a period, and closes the panels that open in the menu.
void AdvanceToLastMinutes(const EventPeriod& period) {
    const DateTime shortlyBeforeEnd = period.End.AddMinutes(-FewMinutes);
    AdvanceTo(shortlyBeforeEnd);
    CloseAllPanels();
}

// Checks that the event's records contained everything that the player had earned until the end of the period.
void CheckEndState(const ProgressNames& progressNames, const EndState& endState) {
    for (const std::string& name : progressNames.All)
        Expect(GetValueOrDefault(endState.Amounts, name) >= LargeAmount, name + " was lost before the period ended");
}

// Ends a period of the event during this scenario. Ends the test early if the event has no such battle.
void TestEndOfPeriod(const EventDefinition& event, const Scenario& scenario) {
    WaitInMenuForActivePeriod(event);
    const EventPeriod oldPeriod = EventPeriods::GetOpenPeriod(event.Id);
    AdvanceToLastMinutes(oldPeriod);
    const ProgressNames progressNames = AddLargeAmountsAndListChangedNames(event);
    const bool isScenarioPossible = scenario.TryStart(event);
    if (!isScenarioPossible) return;

    const EndState endState = EndPeriod(event);
    CheckEndState(progressNames, endState);
    CheckArchive(event, oldPeriod, endState);
    const bool hasTokensForNextPeriod = GetTokenCount(event) > 0;
    Expect(hasTokensForNextPeriod || !scenario.EarnsTokens, "the battle has earned no tokens");
    CheckNextPeriod(event, progressNames, endState);
    Expect(OpenPage(event), "the event's page cannot be opened");
    Expect(Script::GetLoggedErrors().empty(), "the log contains errors");
}

// Runs the test in a forked process. Returns an error, or an empty string if the test succeeds.
std::string GetTestError(const EventDefinition& event, const Scenario& scenario) {
    try {
        return Script::RunInFork([&] {
            TestEndOfPeriod(event, scenario);
            return std::string();
        });
    } catch (const ScriptError& error) {
        return "\n  " + GetEnumName(event.Id) + ", " + scenario.Name + ": " + error.Message;
    }
}

void TestAllEvents(ScriptWords&) {
    std::string errors;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasSchedule()) continue;
        for (const Scenario& scenario : scenarios) errors += GetTestError(event, scenario);
    }
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyTurn(
    "every turn",
    "ends a period of each event in the menu, on its page and in battles; fails if tokens get into another period",
    TestAllEvents);
}  // namespace
