// Presses every button that can be reached from where a script stands, and every one that those bring: once, twice,
// again and again, and once more after what it has opened was closed again. Each screen is also left alone for an hour.
// Each trial runs in a copy of the game, so that it leaves nothing behind for the next; new screens are tried by
// themselves.
#include <unistd.h>

#include <sstream>

#include "app/workshop/scripts/IdleGrowth.h"
#include "app/workshop/scripts/OnScreen.h"
#include "app/workshop/scripts/Possessions.h"
#include "app/workshop/scripts/RapidTaps.h"
#include "app/workshop/scripts/Report.h"
#include "app/workshop/scripts/Spending.h"
#include "engine/base/Files.h"
#include "engine/screen/Button.h"
#include "engine/script/Copy.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
using namespace OnScreen;

// What is in one and not in the other, the first few of it.
std::string Difference(const LineSet& before, const LineSet& after) {
    constexpr int told = 6;
    std::string text;
    int count = 0;
    for (auto& line : before)
        if (!after.contains(line) && ++count <= told) text += "  - " + line;
    for (auto& line : after)
        if (!before.contains(line) && ++count <= told) text += "  + " + line;
    return count > told ? text + "  and " + std::to_string(count - told) + " more" : text;
}

LineSet Below(const std::string& path, const LineSet& lines) {
    LineSet below;
    std::ranges::copy_if(lines, std::inserter(below, below.end()), [&](auto& line) { return line.starts_with(path); });
    return below;
}
LineSet DiamondsIn(const LineSet& possessions) { return Below("User.Currency.Diamond ", possessions); }

// What comes or goes here by itself within some seconds.
LineSet Restless() {
    constexpr int looks = 16;
    constexpr double betweenLooks = .5;
    return RunInForkAndReport([&]() -> Report {
        LineSet first = GetVisibleNames(), restless;
        for (int look = 0; look < looks; look++) {
            Script::RunFor(betweenLooks);
            LineSet now = GetVisibleNames();
            std::ranges::set_symmetric_difference(first, now, std::inserter(restless, restless.end()));
        }
        return {restless};
    })[0];
}

// What a press has brought.
struct Outcome {
    LineSet Sights, Buttons;
    bool IsFree = false;  // nothing that the player has is changed
};

class Walker {
public:
    explicit Walker(LineSet tried) : tried(std::move(tried)) {}

    // `way`: what was pressed last on the way here. Returns what each button that is new has brought.
    std::map<std::string, Outcome> Walk(const std::string& way) {
        if (HasNewPanel())
            if (std::string dearer = FindGrowthWhileIdle(); !dearer.empty())
                faults.insert(way + ": left alone" + dearer);
        std::map<std::string, Outcome> brought;
        State here{GetPossessions(), GetVisibleNames(), GetButtonNames(), Scenes::GetCurrent()};
        std::vector<Target> targets = FindButtons();
        // Those that are left for later too: whatever leads back here has no need to try them.
        std::erase_if(targets, [&](const Target& target) { return !tried.insert(target.Name).second; });
        for (auto& target : targets) {
            try {
                brought[target.Name] = Try(target, way, here);
            } catch (const ScriptError& fault) {
                faults.insert(way + " > " + target.Name + ": " + fault.Message);
            }
        }
        return brought;
    }
    const LineSet& Faults() const { return faults; }
    const LineSet& Tried() const { return tried; }

private:
    struct State {
        LineSet Owned, Sights, Buttons;
        std::string Scene;
    };
    // What was opened, by which button, and what there was to press before.
    struct Page {
        std::string Opener;
        LineSet Before;
        Outcome First;
        LineSet Restless, Panels;

        // What is to be seen of it, but for what comes and goes by itself.
        LineSet Settled(LineSet sights) const {
            std::erase_if(
                sights, [&](auto& sight) { return Restless.contains(sight) || !Panels.contains(GetPanelName(sight)); });
            return sights;
        }
    };

    // Whether something is on the screen of which no button was tried yet.
    bool HasNewPanel() const {
        LineSet known;
        for (auto& button : tried) known.insert(GetPanelName(button));
        return std::ranges::any_of(GetButtonNames(),
                                   [&](auto& button) { return !known.contains(GetPanelName(button)); });
    }

    Outcome Try(const Target& target, const std::string& way, const State& here) {
        enum Part { Owned, Seen, Offered, Taken, Tried, Faults };
        Report once = RunInForkAndReport([&]() -> Report {
            Spending spending;
            if (!Press(*target.Button)) return {};
            Report report{GetPossessions(), GetVisibleNames(), GetButtonNames(), {spending.GetNewSpending()}};
            Outcome outcome{report[Seen], report[Offered], report[Owned] == here.Owned};
            if (Scenes::GetCurrent() == here.Scene && !Scenes::HasPreloaded())
                Enter(target.Name, here.Buttons, outcome);
            report.push_back(tried);
            report.push_back(faults);
            return report;
        });
        if (once.empty()) throw ScriptError{"no finger reaches it"};
        tried = once[Tried];
        faults = once[Faults];
        const State after{once[Owned], once[Seen], once[Offered]};
        bool isFree = after.Owned == here.Owned;
        std::string taken = *once[Taken].begin();
        if (!taken.empty() && !target.Button->Get<Button>()->Takes)
            faults.insert(way + " > " + target.Name + " does not say that it takes" + taken);
        if (!isFree || after.Buttons != here.Buttons) {
            TapTwice(target, way, here, after);
            HammerOn(target, way, false);
            if (!isFree) HammerOn(target, way, true);
        }
        return {after.Sights, after.Buttons, isFree};
    }

    // A second tap right behind the first must change nothing more.
    void TapTwice(const Target& target, const std::string& way, const State& before, const State& once) {
        Report twice =
            RunInForkAndReport([&]() -> Report { return {Press(*target.Button, 2) ? GetPossessions() : LineSet{}}; });
        std::string more = Difference(once.Owned, twice[0]);
        // Whoever hammers on a button that stays as it is, such as "Upgrade", means each tap, unless it is dear.
        std::string face = Script::GetPath(*target.Button);
        bool isSame = once.Buttons.contains(target.Name) && Below(face, once.Sights) == Below(face, before.Sights);
        bool isMeant = isSame && DiamondsIn(once.Owned) == DiamondsIn(twice[0]);
        if (!more.empty() && !isMeant) faults.insert(way + " > " + target.Name + ": a second tap changes" + more);
    }

    void HammerOn(const Target& target, const std::string& way, bool withBothThumbs) {
        auto hammer = [&](const std::string& costsLater) {
            return Script::RunInFork([&] {
                auto at = FindTouchPosition(*target.Button);
                return at ? FindSpendingByRapidTaps(*at, withBothThumbs, costsLater) : "";
            });
        };
        std::string bill = hammer("");
        if (!bill.empty()) bill = hammer(CostsLater(target));
        if (bill.empty()) return;
        faults.insert(way + " > " + target.Name + ": hammering there" + (withBothThumbs ? " and elsewhere" : "") +
                      " pays " + bill);
    }

    // What a single tap still costs after a while, as a ticket when the search that it has begun ends.
    static std::string CostsLater(const Target& target) {
        return Script::RunInFork([&] {
            Spending spending;
            Press(*target.Button);
            spending.GetNewSpending();
            Script::RunFor(RapidTapDuration);
            return spending.GetNewSpending();
        });
    }

    // Goes on with what it has brought, if that is new. Then closes it in each way it can be closed, and comes again.
    void Enter(const std::string& opener, const LineSet& before, const Outcome& first) {
        if (std::ranges::includes(tried, first.Buttons)) return;
        Page page{opener, before, first, {}, {}};
        for (auto& button : first.Buttons)
            if (!before.contains(button)) page.Panels.insert(GetPanelName(button));
        if (first.IsFree) page.Restless = Restless();
        auto brought = Walk(opener);
        if (!first.IsFree) return;
        ComeAgain(page, "the back key", Script::PressBack, brought);
        for (auto& [name, outcome] : brought)
            if (outcome.IsFree && outcome.Buttons == before) ComeAgain(page, name, [&] { Press(name); }, {});
    }

    void ComeAgain(const Page& page, const std::string& closer, const std::function<void()>& close,
                   const std::map<std::string, Outcome>& brought) {
        Report report = RunInForkAndReport([&]() -> Report {
            close();
            Script::RunFor(SettleTime);
            if (GetButtonNames() != page.Before) return {{}};
            if (!Press(page.Opener)) return {{"nothing opens it again"}};
            LineSet found;
            std::string changes = Difference(page.Settled(page.First.Sights), page.Settled(GetVisibleNames()));
            if (!changes.empty()) found.insert("it differs by" + changes);
            for (auto& [name, first] : brought) {
                if (!page.Panels.contains(GetPanelName(name)) || first.Buttons == page.Before) continue;
                changes = Script::RunInFork([&] {
                    LineSet now = Press(name) ? GetVisibleNames() : LineSet{};
                    return Difference(page.Settled(first.Sights), page.Settled(now));
                });
                if (!changes.empty()) found.insert(name + " brings something else:" + changes);
            }
            return {found};
        });
        for (auto& fault : report[0])
            faults.insert(page.Opener + ", closed by " + closer + " and opened again: " + fault);
    }

    LineSet tried, faults;
};

// What was tried on one day, or in one battle, need not be tried in the next. The app forgets it with each of its
// lives, which all have the script's process as their parent.
std::string MemoryFile() { return Script::Folder + "/tried-" + std::to_string(getppid()); }
LineSet TriedBefore() {
    std::istringstream text(ReadFile(MemoryFile()).value_or(""));
    LineSet tried;
    for (std::string line; std::getline(text, line);) tried.insert(line);
    return tried;
}

void TryAll(ScriptWords&) {
    Walker walker(TriedBefore());
    Script::RunFor(SettleTime);
    walker.Walk("from here");
    WriteFile(MemoryFile(), JoinLines(walker.Tried()));
    if (!walker.Faults().empty()) throw ScriptError{"\n" + JoinLines(walker.Faults())};
}
const ScriptCommand everyButton("every button",
                                "presses every button that can be reached from here; fails if double or repeated taps "
                                "pay twice, if a reopened screen differs, or if the game gets slower within an hour",
                                TryAll);
}  // namespace
