// Adds the script command `every turn`, which tests the end of an event period for each event.
// The period ends while the player is in the menu, on the event's page, in its battle, or in another battle. The
// command checks that all tokens and progress belong to the correct period. Each test runs in a forked process.
#include <sstream>

#include "app/workshop/scripts/OnScreen.h"
#include "app/workshop/scripts/Possessions.h"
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

// Advances the clock to the event's next period. If the dates of the next year are unknown, advances week by week until
// they are available.
void AdvanceToNextPeriod(const EventDefinition& event) {
    constexpr int maxWeeks = 104;
    for (int week = 0; !event.GetSchedule().IsActive(); week++) {
        if (week == maxWeeks) throw ScriptError{"there is no next period"};
        const DateTime nextWeek = UnbiasedTime::UtcNow().AddDays(7);
        const DateTime nearestStart = event.GetSchedule().GetNearestPeriod().Start;
        AdvanceTo(std::max(nearestStart, nextWeek));
    }
    RunCommand("dismiss");
}

// The screen or battle that the player has open when a period ends.
struct TestCase {
    std::string Name;
    bool (*Enter)(const EventDefinition&);  // returns false if the event has no such battle
    bool EarnsTokens = false;               // whether the event's tokens can be won there
};

bool StayInMenu(const EventDefinition&) { return true; }

bool OpensPageOf(const EventDefinition& event, const UIBaseButtonMainMenu& button) {
    const auto* inEvent = button.GetComponent<InEvent>();
    return inEvent && inEvent->Event == event.Id;
}

// Returns false if the event's button cannot be pressed.
bool OpenPage(const EventDefinition& event) {
    for (const auto* button : World::GetScene().FindComponentsInChildren<UIBaseButtonMainMenu>())
        if (OpensPageOf(event, *button)) return OnScreen::TapButton(button->Owner());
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

const TestCase testCases[] = {{.Name = "in the menu", .Enter = StayInMenu},
                              {.Name = "on its page", .Enter = OpenPage},
                              {.Name = "in its battle", .Enter = FightInEvent, .EarnsTokens = true},
                              {.Name = "in another battle", .Enter = FightInCampaign}};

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
    for (auto& [name, amount] : GetSavedNumbersByPath()) {
        const double* previousAmount = FindValue(before, name);
        const bool isUnchanged = previousAmount && *previousAmount == amount;
        if (!isUnchanged) changed.insert(name);
    }
    return changed;
}

void Expect(bool condition, const std::string& message) {
    if (!condition) throw ScriptError{message};
}

// `Kills` contains the names of the amounts that increase with kills. `All` also contains the names of those that
// increase with other player actions or with tokens.
struct EarnedNames {
    std::set<std::string> Kills, All;
};
EarnedNames EarnLargeAmounts(const EventDefinition& event) {
    const std::map<std::string, double> amountsBefore = GetSavedNumbersByPath();
    EarnedNames earnedNames;
    if (auto* countKills = FindValue(event.ActionCounters, PlayerAction::DefeatEnemy)) (*countKills)(LargeAmount);
    earnedNames.Kills = GetChangedNames(amountsBefore);
    for (auto& [action, countAction] : event.ActionCounters) countAction(LargeAmount);
    if (event.AddToken) event.AddToken(LargeAmount);
    earnedNames.All = GetChangedNames(amountsBefore);
    return earnedNames;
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
    const int tokenCount = event.RemoveAllTokens();
    const Value records = event.SerializePeriodRecords();
    event.AddTokensToPlayer(tokenCount);
    return records;
}

EndState GetEndState(const EventDefinition& event) {
    return {.Amounts = GetSavedNumbersByPath(),
            .KillCount = On::KillEnemy.PostCount,
            .TokenCount = GetTokenCount(event),
            .Records = SerializeRecordsWithoutTokens(event)};
}

// Claims finished missions and reached steps of the pass, as the game does at the end of a period.
void ClaimRewards(const EventDefinition& event) {
    event.GrantUnclaimedMissionRewards();
    event.GrantReachedRewards();
}

// Advances the clock past the end of the event period, and then returns to the menu. Returns the state at the end of
// the period.
EndState EndPeriod(const EventDefinition& event) {
    EndState endState;
    const Subscription subscription = On::EventPeriodEnding.Listen([&](const EventPeriodEnd& end) {
        if (end.Event != event.Id) return;
        ClaimRewards(event);
        endState = GetEndState(event);
    });
    const DateTime periodEnd = EventPeriods::GetOpenPeriod(event.Id).End;
    const DateTime closingTime = event.GetSchedule().GetClosingTime(periodEnd);
    AdvanceTo(closingTime.AddMinutes(5));
    const bool isInBattle = Player::S();
    if (isInBattle) FinishBattle();
    RunCommand("dismiss");
    Script::SimulateGame(UpdateDuration);
    return endState;
}

// Checks that the archive of the old period contains everything that the player earned in it.
void CheckArchive(const EventDefinition& event, const EventPeriod& oldPeriod, const EndState& endState) {
    const std::vector<EventPeriodRecord>& archive = Save::Turns.Of[event.Id].Aside;
    const auto archived = std::ranges::find(archive, oldPeriod, &EventPeriodRecord::Of);
    Expect(archived != archive.end(), "the old period was not archived");
    Expect(archived->Tokens == endState.TokenCount,
           Format("expected {0} archived tokens, but there are {1}", endState.TokenCount, archived->Tokens));
    Expect(archived->Kept == endState.Records,
           "expected the archived records " + endState.Records.ToText() + ", but there are " + archived->Kept.ToText());
}

// Returns the number of kills that count for the next period. This period may not have started yet.
long CountKillsForNextPeriod(const EventDefinition& event, const EndState& endState) {
    const bool hasNextPeriodStarted = !EventPeriods::GetOpenPeriod(event.Id).IsEmpty();
    return hasNextPeriodStarted ? On::KillEnemy.PostCount - endState.KillCount : 0;
}

// Checks that the next period begins with the tokens and kills that the player has earned since the end of the old one.
void CheckNextPeriod(const EventDefinition& event, const EarnedNames& earnedNames, const EndState& endState) {
    const long killCount = CountKillsForNextPeriod(event, endState);
    const int tokenCount = GetTokenCount(event);
    AdvanceToNextPeriod(event);
    Expect(GetTokenCount(event) == tokenCount, Format("{0} tokens are missing in the next period", tokenCount));
    const std::map<std::string, double> amounts = GetSavedNumbersByPath();
    for (const std::string& name : earnedNames.All)
        Expect(GetValueOrDefault(amounts, name) < LargeAmount, name + " still belongs to the last period");
    for (const std::string& name : earnedNames.Kills) {
        const double amount = GetValueOrDefault(amounts, name);
        Expect(amount == killCount, Format("{0} is {1} after {2} kills", name, amount, killCount));
    }
}

// Ends a period of the event while the player is in the place of the test case.
void TestEndOfPeriod(const EventDefinition& event, const TestCase& testCase) {
    AdvanceToNextPeriod(event);
    const EventPeriod period = EventPeriods::GetOpenPeriod(event.Id);
    AdvanceTo(period.End.AddMinutes(-5));
    RunCommand("dismiss");
    const EarnedNames earnedNames = EarnLargeAmounts(event);
    Expect(!earnedNames.All.empty(), "no player action or token is counted");
    const bool canBeTested = testCase.Enter(event);
    if (!canBeTested) return;

    const EndState endState = EndPeriod(event);
    for (const std::string& name : earnedNames.All)
        Expect(GetValueOrDefault(endState.Amounts, name) >= LargeAmount, name + " was lost before the period ended");
    CheckArchive(event, period, endState);
    Expect(GetTokenCount(event) > 0 || !testCase.EarnsTokens, "the battle has earned no tokens");
    CheckNextPeriod(event, earnedNames, endState);
    Expect(OpenPage(event), "the event's page cannot be opened");
    Expect(Script::GetLoggedErrors().empty(), "the log contains errors");
}

// Runs the test in a forked process. Returns an error, or an empty text if the test succeeds.
std::string GetTestError(const EventDefinition& event, const TestCase& testCase) {
    try {
        return Script::RunInFork([&] {
            TestEndOfPeriod(event, testCase);
            return std::string();
        });
    } catch (const ScriptError& error) {
        return "\n  " + GetEnumName(event.Id) + ", " + testCase.Name + ": " + error.Message;
    }
}

void TestAllEvents(ScriptWords&) {
    std::string errors;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasSchedule()) continue;
        for (const TestCase& testCase : testCases) errors += GetTestError(event, testCase);
    }
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyTurn(
    "every turn",
    "ends a period of each event in the menu, on its page and in battles; fails if tokens get into another period",
    TestAllEvents);
}  // namespace
