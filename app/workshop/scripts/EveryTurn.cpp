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
constexpr int Much = 1000;     // more than the player can earn between the period's end and the check
constexpr double Notices = 3;  // seconds until the game has noticed a new day and fetched the event dates
constexpr double Fights = 20;  // seconds of battle before and after the period's end

// Runs a command as if it were a line of the script.
void Say(const std::string& command) {
    std::istringstream text(command);
    ScriptWords words({std::istream_iterator<std::string>(text), {}});
    Script::ReadCommand(words).Run(words);
}

void GoTo(DateTime moment) {
    Clock::AdvanceSimulation((moment - UnbiasedTime::UtcNow()).TotalSeconds());
    Script::RunFor(Notices);
}

// Advances the clock to the event's next period. The dates of the next year are not known yet, so the clock may have to
// advance week by week.
void GoToNextTurn(const EventDefinition& event) {
    constexpr int weeksOfTwoYears = 104;
    for (int week = 0; !event.GetSchedule().IsActive(); week++) {
        if (week == weeksOfTwoYears) throw ScriptError{"it has no next turn"};
        GoTo(std::max(event.GetSchedule().GetNearestPeriod().Start, UnbiasedTime::UtcNow().AddDays(7)));
    }
    Say("dismiss");
}

// The screen or battle in which the player is when a period ends.
struct Place {
    std::string Name;
    bool (*Enter)(const EventDefinition&);  // returns false if the event has no such place
    bool BringsTokens = false;
};

bool StayInMenu(const EventDefinition&) { return true; }

bool OpenPage(const EventDefinition& event) {
    for (auto* button : World::GetScene().FindAllInChildren<UIBaseButtonMainMenu>())
        if (auto* in = button->Get<InEvent>(); in && in->Event == event.Id) return OnScreen::Press(button->Owner());
    throw ScriptError{"no button of the menu leads to it"};
}

void Fight() {
    Say("autopilot on");
    Say("until event RunGame 30");
    Script::RunFor(Fights);
}

bool FightForIt(const EventDefinition& event) {
    const EventRun* run = EventSpec::Exists(event.Id) ? &EventSpec::Get(event.Id).Run : nullptr;
    if (!run || (run->Zone == 0 && run->Scene.empty())) return false;
    Say("tap tabEvent");
    Say("tap EventCard" + NameOf(event.Id));
    Say("tap btnPlay");
    Say("tap btnEasy");
    Fight();
    return true;
}

bool FightElsewhere(const EventDefinition&) {
    Say("tap btnStart");
    Fight();
    return true;
}

const Place places[] = {{"in the menu", StayInMenu},
                        {"on its page", OpenPage},
                        {"in its battle", FightForIt, true},
                        {"in another battle", FightElsewhere}};

void FinishBattle() {
    Script::RunFor(Fights);
    Say("until no panel UIClearWave 9");  // the battle cannot be won while the player chooses a card
    if (SideBattle* battle = SideBattle::S()) battle->GetClock().Start(1);
    else Say("win");
    Say("until scene Menu 30");
    Say("autopilot off");
}

// Returns the names of all amounts that have changed since `before`.
std::set<std::string> ChangedSince(const std::map<std::string, double>& before) {
    std::set<std::string> changed;
    for (auto& [name, amount] : GetAmounts())
        if (auto old = before.find(name); old == before.end() || old->second != amount) changed.insert(name);
    return changed;
}

void Expect(bool holds, const std::string& what) {
    if (!holds) throw ScriptError{what};
}

// The names of the amounts that have increased.
struct Earned {
    std::set<std::string> Kills, All;
};
Earned EarnMuch(const EventDefinition& event) {
    Earned earned;
    auto before = GetAmounts();
    if (auto* kill = FindValue(event.ActionCounters, PlayerAction::DefeatEnemy)) (*kill)(Much);
    earned.Kills = ChangedSince(before);
    for (auto& [deed, count] : event.ActionCounters) count(Much);
    if (event.AddToken) event.AddToken(Much);
    earned.All = ChangedSince(before);
    return earned;
}

// The state at the moment when the period ended.
struct LastMoment {
    std::map<std::string, double> Amounts;
    long Kills = 0;  // since the program started
    int Tokens = 0;
    Value Kept;  // the event's records without its tokens
};

// Lets the period end at the current place, and returns to the menu.
LastMoment EndTurn(const EventDefinition& event) {
    LastMoment last;
    const Subscription ends = On::EventPeriodEnding.Listen([&](const EventPeriodEnd& end) {
        if (end.Event != event.Id) return;
        // Finished missions and reached steps of the pass are claimed automatically.
        event.GrantUnclaimed();
        event.GrantReachedRewards();
        last = {GetAmounts(), On::KillEnemy.Posts, event.RemoveAllTokens(), event.WriteRecords()};
        event.AddTokens(last.Tokens);
    });
    GoTo(event.GetSchedule().GetClosingTime(EventPeriods::GetOpen(event.Id).End).AddMinutes(5));
    if (Player::S()) FinishBattle();
    Say("dismiss");
    Script::RunFor(Notices);
    return last;
}

void TryPlace(const EventDefinition& event, const Place& place) {
    GoToNextTurn(event);
    const EventPeriod over = EventPeriods::GetOpen(event.Id);
    GoTo(over.End.AddMinutes(-5));
    Say("dismiss");
    const Earned earned = EarnMuch(event);
    Expect(!earned.All.empty(), "it counts nothing");
    if (!place.Enter(event)) return;
    LastMoment last = EndTurn(event);

    // Everything from the old period must be archived with it.
    for (auto& name : earned.All) Expect(last.Amounts[name] >= Much, name + " was gone before its turn ended");
    const std::vector<EventPeriodRecord>& aside = Save::Turns.Of[event.Id].Aside;
    auto kept = std::ranges::find(aside, over, &EventPeriodRecord::Of);
    Expect(kept != aside.end(), "its turn goes on");
    Expect(kept->Tokens == last.Tokens, Format("of {0} tokens {1} were kept", last.Tokens, kept->Tokens));
    Expect(kept->Kept == last.Kept, "there was " + last.Kept.ToText() + ", and kept is " + kept->Kept.ToText());

    // Everything earned since then must be available in the next period. Kills count for it only if it has already
    // started.
    long kills = !EventPeriods::GetOpen(event.Id).IsNone() ? On::KillEnemy.Posts - last.Kills : 0;
    int tokens = event.GetTokenCount ? event.GetTokenCount() : 0;
    Expect(tokens > 0 || !place.BringsTokens, "the battle has brought no tokens");
    GoToNextTurn(event);
    Expect(!event.GetTokenCount || event.GetTokenCount() == tokens,
           Format("{0} tokens are gone in the next turn", tokens));
    auto now = GetAmounts();
    for (auto& name : earned.All) Expect(now[name] < Much, name + " is still that of the last turn");
    for (auto& name : earned.Kills)
        Expect(now[name] == kills, Format("{0} is {1} after {2} kills", name, now[name], kills));
    Expect(OpenPage(event), "its page cannot be reached");
    Expect(Script::GetErrors().empty(), "the log told of an error");
}

void EndEveryTurn(ScriptWords&) {
    std::string errors;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasPeriods()) continue;
        for (const Place& place : places) {
            try {
                Script::RunInFork([&] {
                    TryPlace(event, place);
                    return std::string();
                });
            } catch (const ScriptError& error) {
                errors += "\n  " + NameOf(event.Id) + ", " + place.Name + ": " + error.Message;
            }
        }
    }
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyTurn(
    "every turn",
    "ends a period of each event in the menu, on its page and in battles; fails if tokens get into another period",
    EndEveryTurn);
}  // namespace
