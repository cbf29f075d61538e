// Adds the script command `every button`. It presses every button that can be reached from the current screen: once,
// twice, repeatedly, and again after closing and reopening the panel. It also leaves each screen idle for an hour. Each
// trial runs in a forked process, so it does not influence the next one.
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

// Returns the first lines that only one of the sets contains.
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

// Returns the names of objects that appear or disappear by themselves within some seconds.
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

// The visible objects and buttons after a button was pressed.
struct Outcome {
    LineSet Sights, Buttons;
    bool IsFree = false;  // the press has not changed any records
};

class Walker {
public:
    explicit Walker(LineSet tried) : tried(std::move(tried)) {}

    // Tries all new buttons on the current screen. `way` is the button that led here. Returns the outcome for each
    // button.
    std::map<std::string, Outcome> Walk(const std::string& way) {
        if (HasNewPanel())
            if (std::string dearer = FindGrowthWhileIdle(); !dearer.empty())
                errors.insert(way + ": left alone" + dearer);
        std::map<std::string, Outcome> brought;
        State here{GetPossessions(), GetVisibleNames(), GetButtonNames(), Scenes::GetCurrent()};
        std::vector<Target> targets = FindButtons();
        // Marks all buttons as tried before pressing them, so that other buttons that lead back here do not try them
        // again.
        std::erase_if(targets, [&](const Target& target) { return !tried.insert(target.Name).second; });
        for (auto& target : targets) {
            try {
                brought[target.Name] = Try(target, way, here);
            } catch (const ScriptError& error) {
                errors.insert(way + " > " + target.Name + ": " + error.Message);
            }
        }
        return brought;
    }
    const LineSet& Faults() const { return errors; }
    const LineSet& Tried() const { return tried; }

private:
    struct State {
        LineSet Owned, Sights, Buttons;
        std::string Scene;
    };
    // A panel that a button has opened, and the buttons that were available before.
    struct Page {
        std::string Opener;
        LineSet Before;
        Outcome First;
        LineSet Restless, Panels;

        // Returns the visible objects of this panel, without those that appear or disappear by themselves.
        LineSet Settled(LineSet sights) const {
            std::erase_if(
                sights, [&](auto& sight) { return Restless.contains(sight) || !Panels.contains(GetPanelName(sight)); });
            return sights;
        }
    };

    // Whether the screen shows a panel whose buttons have not been tried yet.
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
            report.push_back(errors);
            return report;
        });
        if (once.empty()) throw ScriptError{"no finger reaches it"};
        tried = once[Tried];
        errors = once[Faults];
        const State after{once[Owned], once[Seen], once[Offered]};
        bool isFree = after.Owned == here.Owned;
        std::string taken = *once[Taken].begin();
        if (!taken.empty() && !target.Button->Get<Button>()->Takes)
            errors.insert(way + " > " + target.Name + " does not say that it takes" + taken);
        if (!isFree || after.Buttons != here.Buttons) {
            TapTwice(target, way, here, after);
            HammerOn(target, way, false);
            if (!isFree) HammerOn(target, way, true);
        }
        return {after.Sights, after.Buttons, isFree};
    }

    // Reports a fault if a second tap immediately after the first one changes more records.
    void TapTwice(const Target& target, const std::string& way, const State& before, const State& once) {
        Report twice =
            RunInForkAndReport([&]() -> Report { return {Press(*target.Button, 2) ? GetPossessions() : LineSet{}}; });
        std::string more = Difference(once.Owned, twice[0]);
        // Repeated taps on a button that does not change, such as "Upgrade", are intended, unless they cost diamonds.
        std::string face = Script::GetPath(*target.Button);
        bool isSame = once.Buttons.contains(target.Name) && Below(face, once.Sights) == Below(face, before.Sights);
        bool isMeant = isSame && DiamondsIn(once.Owned) == DiamondsIn(twice[0]);
        if (!more.empty() && !isMeant) errors.insert(way + " > " + target.Name + ": a second tap changes" + more);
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
        errors.insert(way + " > " + target.Name + ": hammering there" + (withBothThumbs ? " and elsewhere" : "") +
                      " pays " + bill);
    }

    // Returns the later costs of a single tap, such as the ticket that is deducted when a started search ends.
    static std::string CostsLater(const Target& target) {
        return Script::RunInFork([&] {
            Spending spending;
            Press(*target.Button);
            spending.GetNewSpending();
            Script::RunFor(RapidTapDuration);
            return spending.GetNewSpending();
        });
    }

    // Tries the buttons that the first press has made available. Then closes the panel in every possible way and opens
    // it again.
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
        for (auto& error : report[0])
            errors.insert(page.Opener + ", closed by " + closer + " and opened again: " + error);
    }

    LineSet tried, errors;
};

// The buttons tried so far are stored in a file, so that later commands of the same script skip them. The parent
// process is the same for all app starts in a script, so its ID identifies the script.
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
