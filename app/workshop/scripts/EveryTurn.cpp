// Adds the script command `every turn`. It ends a period of each event while the player is in the menu, on the event's
// page, in its battle or in another battle. Then it checks which tokens and progress belong to which period. Each trial
// runs in a forked process.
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
constexpr int LargeAmount = 1000;     // more than the player can earn between the period's end and the check
constexpr double UpdateDuration = 3;  // seconds until the game has noticed a new day and fetched the event dates
constexpr double FightDuration = 20;  // seconds of battle before and after the period's end

// Runs a command as if it were a line of the script.
void RunCommand(const std::string& command) {
    std::istringstream text(command);
    ScriptWords words({std::istream_iterator<std::string>(text), {}});
    Script::ReadCommand(words).Run(words);
}

void AdvanceTo(DateTime moment) {
    Clock::AdvanceSimulation((moment - UnbiasedTime::UtcNow()).TotalSeconds());
    Script::RunFor(UpdateDuration);
}

// Advances the clock to the event's next period. The dates of the next year are not known yet, so the clock may have to
// advance week by week.
void AdvanceToNextPeriod(const EventDefinition& event) {
    constexpr int maxWeeks = 104;
    for (int week = 0; !event.GetSchedule().IsActive(); week++) {
        if (week == maxWeeks) throw ScriptError{"there is no next period"};
        AdvanceTo(std::max(event.GetSchedule().GetNearestPeriod().Start, UnbiasedTime::UtcNow().AddDays(7)));
    }
    RunCommand("dismiss");
}

// The screen or battle in which the player is when a period ends.
struct TestCase {
    std::string Name;
    bool (*Enter)(const EventDefinition&);  // returns false if the event has no such battle
    bool EarnsTokens = false;
};

bool StayInMenu(const EventDefinition&) { return true; }

bool OpenPage(const EventDefinition& event) {
    for (auto* button : World::GetScene().FindAllInChildren<UIBaseButtonMainMenu>())
        if (auto* inEvent = button->Get<InEvent>(); inEvent && inEvent->Event == event.Id)
            return OnScreen::Press(button->Owner());
    throw ScriptError{"the menu has no button for this event"};
}

void StartFight() {
    RunCommand("autopilot on");
    RunCommand("until event RunGame 30");
    Script::RunFor(FightDuration);
}

bool FightInEvent(const EventDefinition& event) {
    const EventRun* run = EventSpec::Exists(event.Id) ? &EventSpec::Get(event.Id).Run : nullptr;
    if (!run || (run->Zone == 0 && run->Scene.empty())) return false;
    RunCommand("tap tabEvent");
    RunCommand("tap EventCard" + NameOf(event.Id));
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
    Script::RunFor(FightDuration);
    RunCommand("until no panel UIClearWave 9");  // the battle cannot be won while the player chooses a card
    if (SideBattle* battle = SideBattle::S()) battle->GetClock().Start(1);
    else RunCommand("win");
    RunCommand("until scene Menu 30");
    RunCommand("autopilot off");
}

// Returns the names of all amounts that have changed since `before`.
std::set<std::string> GetChangedNames(const std::map<std::string, double>& before) {
    std::set<std::string> changed;
    for (auto& [name, amount] : GetAmounts())
        if (auto previous = before.find(name); previous == before.end() || previous->second != amount)
            changed.insert(name);
    return changed;
}

void Expect(bool condition, const std::string& message) {
    if (!condition) throw ScriptError{message};
}

// The names of the amounts that have increased.
struct EarnedNames {
    std::set<std::string> Kills, All;
};
EarnedNames EarnLargeAmounts(const EventDefinition& event) {
    EarnedNames earnedNames;
    auto before = GetAmounts();
    if (auto* countKills = FindValue(event.ActionCounters, PlayerAction::DefeatEnemy)) (*countKills)(LargeAmount);
    earnedNames.Kills = GetChangedNames(before);
    for (auto& [action, count] : event.ActionCounters) count(LargeAmount);
    if (event.AddToken) event.AddToken(LargeAmount);
    earnedNames.All = GetChangedNames(before);
    return earnedNames;
}

// The state at the moment when the period ended.
struct EndState {
    std::map<std::string, double> Amounts;
    long Kills = 0;  // since the program started
    int Tokens = 0;
    Value Records;  // the event's records without its tokens
};

// Lets the period end at the current place, and returns to the menu.
EndState EndPeriod(const EventDefinition& event) {
    EndState endState;
    const Subscription subscription = On::EventPeriodEnding.Listen([&](const EventPeriodEnd& end) {
        if (end.Event != event.Id) return;
        // Finished missions and reached steps of the pass are claimed automatically.
        event.GrantUnclaimed();
        event.GrantReachedRewards();
        endState = {GetAmounts(), On::KillEnemy.Posts, event.RemoveAllTokens(), event.WriteRecords()};
        event.AddTokens(endState.Tokens);
    });
    AdvanceTo(event.GetSchedule().GetClosingTime(EventPeriods::GetOpen(event.Id).End).AddMinutes(5));
    if (Player::S()) FinishBattle();
    RunCommand("dismiss");
    Script::RunFor(UpdateDuration);
    return endState;
}

void TestPlace(const EventDefinition& event, const TestCase& testCase) {
    AdvanceToNextPeriod(event);
    const EventPeriod oldPeriod = EventPeriods::GetOpen(event.Id);
    AdvanceTo(oldPeriod.End.AddMinutes(-5));
    RunCommand("dismiss");
    const EarnedNames earnedNames = EarnLargeAmounts(event);
    Expect(!earnedNames.All.empty(), "no player action or token is counted");
    if (!testCase.Enter(event)) return;
    EndState endState = EndPeriod(event);

    // Everything from the old period must be archived with it.
    for (auto& name : earnedNames.All)
        Expect(endState.Amounts[name] >= LargeAmount, name + " was lost before the period ended");
    const std::vector<EventPeriodRecord>& archive = Save::Turns.Of[event.Id].Aside;
    auto archived = std::ranges::find(archive, oldPeriod, &EventPeriodRecord::Of);
    Expect(archived != archive.end(), "the old period was not archived");
    Expect(archived->Tokens == endState.Tokens,
           Format("expected {0} archived tokens, but there are {1}", endState.Tokens, archived->Tokens));
    Expect(archived->Kept == endState.Records,
           "expected the archived records " + endState.Records.ToText() + ", but there are " + archived->Kept.ToText());

    // Everything earned since then must be available in the next period. Kills count for it only if it has already
    // started.
    long kills = !EventPeriods::GetOpen(event.Id).IsNone() ? On::KillEnemy.Posts - endState.Kills : 0;
    int tokens = event.GetTokenCount ? event.GetTokenCount() : 0;
    Expect(tokens > 0 || !testCase.EarnsTokens, "the battle has earned no tokens");
    AdvanceToNextPeriod(event);
    Expect(!event.GetTokenCount || event.GetTokenCount() == tokens,
           Format("{0} tokens are missing in the next period", tokens));
    auto now = GetAmounts();
    for (auto& name : earnedNames.All) Expect(now[name] < LargeAmount, name + " still belongs to the last period");
    for (auto& name : earnedNames.Kills)
        Expect(now[name] == kills, Format("{0} is {1} after {2} kills", name, now[name], kills));
    Expect(OpenPage(event), "the event's page cannot be opened");
    Expect(Script::GetErrors().empty(), "the log contains errors");
}

void EndAllPeriods(ScriptWords&) {
    std::string errors;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasPeriods()) continue;
        for (const TestCase& testCase : testCases) {
            try {
                Script::RunInFork([&] {
                    TestPlace(event, testCase);
                    return std::string();
                });
            } catch (const ScriptError& error) {
                errors += "\n  " + NameOf(event.Id) + ", " + testCase.Name + ": " + error.Message;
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
