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
    ScriptWords words({std::istream_iterator<std::string>(text), {}});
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
        AdvanceTo(std::max(event.GetSchedule().GetNearestPeriod().Start, UnbiasedTime::UtcNow().AddDays(7)));
    }
    RunCommand("dismiss");
}

// The screen or battle that the player has open when a period ends.
struct TestCase {
    std::string Name;
    bool (*Enter)(const EventDefinition&);  // returns false if the event has no such battle
    bool EarnsTokens = false;
};

bool StayInMenu(const EventDefinition&) { return true; }

bool OpenPage(const EventDefinition& event) {
    for (auto* button : World::GetScene().FindComponentsInChildren<UIBaseButtonMainMenu>())
        if (auto* inEvent = button->GetComponent<InEvent>(); inEvent && inEvent->Event == event.Id)
            return OnScreen::TapButton(button->Owner());
    throw ScriptError{"the menu has no button for this event"};
}

void StartFight() {
    RunCommand("autopilot on");
    RunCommand("until event RunGame 30");
    Script::SimulateGame(FightDuration);
}

bool FightInEvent(const EventDefinition& event) {
    const EventRun* run = EventSpec::Exists(event.Id) ? &EventSpec::Get(event.Id).Run : nullptr;
    if (!run || (run->Zone == 0 && run->Scene.empty())) return false;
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

const TestCase testCases[] = {{"in the menu", StayInMenu},
                              {"on its page", OpenPage},
                              {"in its battle", FightInEvent, true},
                              {"in another battle", FightInCampaign}};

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
    for (auto& [name, amount] : GetSavedNumbersByPath())
        if (auto previous = before.find(name); previous == before.end() || previous->second != amount)
            changed.insert(name);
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
    EarnedNames earnedNames;
    auto before = GetSavedNumbersByPath();
    if (auto* countKills = FindValue(event.ActionCounters, PlayerAction::DefeatEnemy)) (*countKills)(LargeAmount);
    earnedNames.Kills = GetChangedNames(before);
    for (auto& [action, count] : event.ActionCounters) count(LargeAmount);
    if (event.AddToken) event.AddToken(LargeAmount);
    earnedNames.All = GetChangedNames(before);
    return earnedNames;
}

// The state at the end of an event period.
struct EndState {
    std::map<std::string, double> Amounts;
    long Kills = 0;  // number of kills since the program started
    int Tokens = 0;
    Value Records;  // the event's records, without its tokens
};

// Advances the clock past the end of the event period, and then returns to the menu. Returns the state at the end of
// the period.
EndState EndPeriod(const EventDefinition& event) {
    EndState endState;
    const Subscription subscription = On::EventPeriodEnding.Listen([&](const EventPeriodEnd& end) {
        if (end.Event != event.Id) return;
        // The game automatically claims finished missions and reached steps of the pass.
        event.GrantUnclaimedMissionRewards();
        event.GrantReachedRewards();
        endState = {GetSavedNumbersByPath(), On::KillEnemy.PostCount, event.RemoveAllTokens(),
                    event.SerializePeriodRecords()};
        event.AddTokens(endState.Tokens);
    });
    AdvanceTo(event.GetSchedule().GetClosingTime(EventPeriods::GetOpenPeriod(event.Id).End).AddMinutes(5));
    if (Player::S()) FinishBattle();
    RunCommand("dismiss");
    Script::SimulateGame(UpdateDuration);
    return endState;
}

void TestPlace(const EventDefinition& event, const TestCase& testCase) {
    AdvanceToNextPeriod(event);
    const EventPeriod oldPeriod = EventPeriods::GetOpenPeriod(event.Id);
    AdvanceTo(oldPeriod.End.AddMinutes(-5));
    RunCommand("dismiss");
    const EarnedNames earnedNames = EarnLargeAmounts(event);
    Expect(!earnedNames.All.empty(), "no player action or token is counted");
    if (!testCase.Enter(event)) return;
    EndState endState = EndPeriod(event);

    // The archive must contain everything that the player earned in the old period.
    for (auto& name : earnedNames.All)
        Expect(endState.Amounts[name] >= LargeAmount, name + " was lost before the period ended");
    const std::vector<EventPeriodRecord>& archive = Save::Turns.Of[event.Id].Aside;
    auto archived = std::ranges::find(archive, oldPeriod, &EventPeriodRecord::Of);
    Expect(archived != archive.end(), "the old period was not archived");
    Expect(archived->Tokens == endState.Tokens,
           Format("expected {0} archived tokens, but there are {1}", endState.Tokens, archived->Tokens));
    Expect(archived->Kept == endState.Records,
           "expected the archived records " + endState.Records.ToText() + ", but there are " + archived->Kept.ToText());

    // Everything that the player has earned since then must count for the next period. Kills count only if the next
    // period has already started.
    long kills = !EventPeriods::GetOpenPeriod(event.Id).IsEmpty() ? On::KillEnemy.PostCount - endState.Kills : 0;
    int tokens = event.GetTokenCount ? event.GetTokenCount() : 0;
    Expect(tokens > 0 || !testCase.EarnsTokens, "the battle has earned no tokens");
    AdvanceToNextPeriod(event);
    Expect(!event.GetTokenCount || event.GetTokenCount() == tokens,
           Format("{0} tokens are missing in the next period", tokens));
    auto now = GetSavedNumbersByPath();
    for (auto& name : earnedNames.All) Expect(now[name] < LargeAmount, name + " still belongs to the last period");
    for (auto& name : earnedNames.Kills)
        Expect(now[name] == kills, Format("{0} is {1} after {2} kills", name, now[name], kills));
    Expect(OpenPage(event), "the event's page cannot be opened");
    Expect(Script::GetLoggedErrors().empty(), "the log contains errors");
}

void EndAllPeriods(ScriptWords&) {
    std::string errors;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasSchedule()) continue;
        for (const TestCase& testCase : testCases) {
            try {
                Script::RunInFork([&] {
                    TestPlace(event, testCase);
                    return std::string();
                });
            } catch (const ScriptError& error) {
                errors += "\n  " + GetEnumName(event.Id) + ", " + testCase.Name + ": " + error.Message;
            }
        }
    }
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyTurn(
    "every turn",
    "ends a period of each event in the menu, on its page and in battles; fails if tokens get into another period",
    EndAllPeriods);
}  // namespace
