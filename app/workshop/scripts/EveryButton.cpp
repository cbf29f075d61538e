// Adds the script command `every button`, which tests every button that can be reached from the current screen.
// The command presses each button once, twice and repeatedly, and again after it has closed and reopened the panel. It
// also leaves each screen idle for an hour. Each test runs in a forked process, so that it does not influence the next
// one.
#include <unistd.h>

#include <sstream>

#include "app/workshop/scripts/IdleGrowth.h"
#include "app/workshop/scripts/OnScreen.h"
#include "app/workshop/scripts/Possessions.h"
#include "app/workshop/scripts/RapidTaps.h"
#include "app/workshop/scripts/Report.h"
#include "app/workshop/scripts/SpendingMonitor.h"
#include "engine/base/Files.h"
#include "engine/screen/Button.h"
#include "engine/script/Copy.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
using namespace OnScreen;

// Returns the first few lines that only one of the two sets contains.
std::string DescribeDifference(const LineSet& before, const LineSet& after) {
    constexpr size_t maxLines = 6;
    std::vector<std::string> differences;
    for (auto& line : before)
        if (!after.contains(line)) differences.push_back("  - " + line);
    for (auto& line : after)
        if (!before.contains(line)) differences.push_back("  + " + line);

    std::string text;
    for (size_t i = 0; i < differences.size() && i < maxLines; i++) text += differences[i];
    if (differences.size() > maxLines) text += "  and " + std::to_string(differences.size() - maxLines) + " more";
    return text;
}

LineSet FilterByPath(const std::string& path, const LineSet& lines) {
    LineSet filtered;
    std::ranges::copy_if(lines, std::inserter(filtered, filtered.end()),
                         [&](auto& line) { return line.starts_with(path); });
    return filtered;
}
LineSet GetDiamondLines(const LineSet& possessions) { return FilterByPath("User.Currency.Diamond ", possessions); }

// Returns the names of objects that appear or disappear within some seconds without a touch.
LineSet FindChangingNames() {
    constexpr int comparisonCount = 16;
    constexpr double interval = .5;  // seconds
    return RunInForkedProcess([&]() -> Report {
        LineSet initialNames = GetVisibleObjectNames(), changingNames;
        for (int i = 0; i < comparisonCount; i++) {
            Script::SimulateGame(interval);
            std::ranges::set_symmetric_difference(initialNames, GetVisibleObjectNames(),
                                                  std::inserter(changingNames, changingNames.end()));
        }
        return {changingNames};
    })[0];
}

// The visible objects and buttons after a button was pressed.
struct PressResult {
    LineSet VisibleNames, ButtonNames;
    bool IsFree = false;  // whether the press left all records unchanged
};

class ButtonTester {
public:
    explicit ButtonTester(LineSet tried) : tried(std::move(tried)) {}

    // Tests all buttons on the current screen that have not been tested yet. `opener` is the button that opened this
    // screen. Returns the result for each button.
    std::map<std::string, PressResult> TestButtons(const std::string& opener) {
        if (HasUntestedPanel()) {
            std::string growth = FindLeaksWhileIdle();
            if (!growth.empty()) errors.insert(opener + ": after an idle hour" + growth);
        }
        std::map<std::string, PressResult> results;
        State before{DescribeGameState(), GetVisibleObjectNames(), GetPressableButtonNames(),
                     Scenes::GetCurrentSceneName()};
        std::vector<NamedButton> targets = FindPressableButtons();
        // Marks all buttons as tested before pressing them. Otherwise, buttons that lead back to this screen would test
        // them again.
        std::erase_if(targets, [&](const NamedButton& target) { return !tried.insert(target.Name).second; });
        for (auto& target : targets) {
            try {
                results[target.Name] = TestButton(target, opener, before);
            } catch (const ScriptError& error) {
                errors.insert(opener + " > " + target.Name + ": " + error.Message);
            }
        }
        return results;
    }
    const LineSet& Errors() const { return errors; }
    const LineSet& Tried() const { return tried; }

private:
    struct State {
        LineSet Owned, VisibleNames, ButtonNames;
        std::string Scene;
    };
    // A panel that a button has opened, and the buttons that were available before.
    struct OpenedPanel {
        std::string Opener;
        LineSet Before;
        PressResult First;
        LineSet ChangingNames, Panels;

        // Returns only the names of objects in this panel that do not appear or disappear by themselves.
        LineSet WithoutChangingNames(LineSet names) const {
            std::erase_if(names, [&](auto& name) {
                return ChangingNames.contains(name) || !Panels.contains(GetPanelNameOfButton(name));
            });
            return names;
        }
    };

    // Whether the screen shows a panel whose buttons have not been tested yet.
    bool HasUntestedPanel() const {
        LineSet known;
        for (auto& button : tried) known.insert(GetPanelNameOfButton(button));
        return std::ranges::any_of(GetPressableButtonNames(),
                                   [&](auto& button) { return !known.contains(GetPanelNameOfButton(button)); });
    }

    PressResult TestButton(const NamedButton& target, const std::string& opener, const State& before) {
        enum ReportPart { Owned, Visible, ButtonsNow, Spent, Tried, Errors };
        Report singleTap = RunInForkedProcess([&]() -> Report {
            SpendingMonitor spending;
            if (!TapButton(*target.Button)) return {};
            Report report{DescribeGameState(),
                          GetVisibleObjectNames(),
                          GetPressableButtonNames(),
                          {spending.DescribeNewSpending()}};
            PressResult result{report[Visible], report[ButtonsNow], report[Owned] == before.Owned};
            if (Scenes::GetCurrentSceneName() == before.Scene && !Scenes::HasPreloadedScene())
                TestOpenedPanel(target.Name, before.ButtonNames, result);
            report.push_back(tried);
            report.push_back(errors);
            return report;
        });
        if (singleTap.empty()) throw ScriptError{"it cannot be pressed"};
        tried = singleTap[Tried];
        errors = singleTap[Errors];
        const State after{singleTap[Owned], singleTap[Visible], singleTap[ButtonsNow]};
        bool isFree = after.Owned == before.Owned;
        std::string spent = *singleTap[Spent].begin();
        if (!spent.empty() && !target.Button->GetComponent<Button>()->Takes)
            errors.insert(opener + " > " + target.Name + " needs takes=true, because it spends" + spent);
        if (!isFree || after.ButtonNames != before.ButtonNames) {
            TapTwice(target, opener, before, after);
            TapRapidly(target, opener, Thumbs::One);
            if (!isFree) TapRapidly(target, opener, Thumbs::Two);
        }
        return {after.VisibleNames, after.ButtonNames, isFree};
    }

    // Taps the button twice in quick succession. Reports an error if the second tap changes more records
    // unintentionally.
    void TapTwice(const NamedButton& target, const std::string& opener, const State& before, const State& singleTap) {
        Report doubleTap = RunInForkedProcess(
            [&]() -> Report { return {TapButton(*target.Button, 2) ? DescribeGameState() : LineSet{}}; });
        std::string change = DescribeDifference(singleTap.Owned, doubleTap[0]);
        // The second tap counts as intended if the button still looks the same, such as "Upgrade", and if the tap costs
        // no diamonds.
        std::string buttonPath = Script::GetObjectPath(*target.Button);
        bool isUnchanged =
            singleTap.ButtonNames.contains(target.Name) &&
            FilterByPath(buttonPath, singleTap.VisibleNames) == FilterByPath(buttonPath, before.VisibleNames);
        bool isIntended = isUnchanged && GetDiamondLines(singleTap.Owned) == GetDiamondLines(doubleTap[0]);
        if (!change.empty() && !isIntended)
            errors.insert(opener + " > " + target.Name + ": a second tap changes" + change);
    }

    enum class Thumbs { One, Two };
    void TapRapidly(const NamedButton& target, const std::string& opener, Thumbs thumbs) {
        const bool withTwoThumbs = thumbs == Thumbs::Two;
        auto tapRapidly = [&](const std::string& laterSpending) {
            return Script::RunInFork([&] {
                auto position = ScrollToButton(*target.Button);
                return position ? FindAccidentalSpending(*position, withTwoThumbs, laterSpending) : "";
            });
        };
        std::string spending = tapRapidly("");
        if (!spending.empty()) spending = tapRapidly(GetLaterSpending(target));
        if (spending.empty()) return;
        errors.insert(opener + " > " + target.Name + ": rapid taps there" + (withTwoThumbs ? " and elsewhere" : "") +
                      " spend " + spending);
    }

    // Returns what a single tap spends after a delay, such as the ticket that is deducted at the end of a search for
    // opponents.
    static std::string GetLaterSpending(const NamedButton& target) {
        return Script::RunInFork([&] {
            SpendingMonitor spending;
            TapButton(*target.Button);
            spending.DescribeNewSpending();
            Script::SimulateGame(RapidTapDuration);
            return spending.DescribeNewSpending();
        });
    }

    // Tests the buttons that became available after the first press. Then closes the panel in every possible way, and
    // checks that it looks the same when it is opened again.
    void TestOpenedPanel(const std::string& opener, const LineSet& before, const PressResult& first) {
        if (std::ranges::includes(tried, first.ButtonNames)) return;
        OpenedPanel panel{opener, before, first, {}, {}};
        for (auto& button : first.ButtonNames)
            if (!before.contains(button)) panel.Panels.insert(GetPanelNameOfButton(button));
        if (first.IsFree) panel.ChangingNames = FindChangingNames();
        auto results = TestButtons(opener);
        if (!first.IsFree) return;
        ReopenAndCompare(panel, "the back key", Script::PressBackKey, results);
        for (auto& [name, result] : results)
            if (result.IsFree && result.ButtonNames == before)
                ReopenAndCompare(panel, name, [&] { TapButton(name); }, {});
    }

    void ReopenAndCompare(const OpenedPanel& panel, const std::string& closingAction,
                          const std::function<void()>& close, const std::map<std::string, PressResult>& results) {
        Report report = RunInForkedProcess([&]() -> Report {
            close();
            Script::SimulateGame(SettleTime);
            if (GetPressableButtonNames() != panel.Before) return {{}};
            if (!TapButton(panel.Opener)) return {{"its button is missing"}};
            LineSet found;
            std::string changes = DescribeDifference(panel.WithoutChangingNames(panel.First.VisibleNames),
                                                     panel.WithoutChangingNames(GetVisibleObjectNames()));
            if (!changes.empty()) found.insert("it differs by" + changes);
            for (auto& [name, first] : results) {
                if (!panel.Panels.contains(GetPanelNameOfButton(name)) || first.ButtonNames == panel.Before) continue;
                changes = Script::RunInFork([&] {
                    LineSet now = TapButton(name) ? GetVisibleObjectNames() : LineSet{};
                    return DescribeDifference(panel.WithoutChangingNames(first.VisibleNames),
                                              panel.WithoutChangingNames(now));
                });
                if (!changes.empty()) found.insert(name + " has a different result:" + changes);
            }
            return {found};
        });
        for (auto& error : report[0])
            errors.insert(panel.Opener + ", closed by " + closingAction + " and opened again: " + error);
    }

    LineSet tried, errors;
};

// Returns the file with the buttons tested so far, which later commands of the same script skip.
// All app starts of a script have the same parent process, so its ID identifies the script.
std::string GetProgressFile() { return Script::Folder + "/tried-" + std::to_string(getppid()); }
LineSet LoadTriedButtons() {
    std::istringstream text(ReadFile(GetProgressFile()).value_or(""));
    LineSet tried;
    for (std::string line; std::getline(text, line);) tried.insert(line);
    return tried;
}

void TestAllButtons(ScriptWords&) {
    ButtonTester tester(LoadTriedButtons());
    Script::SimulateGame(SettleTime);
    tester.TestButtons("from here");
    WriteFile(GetProgressFile(), JoinLines(tester.Tried()));
    if (!tester.Errors().empty()) throw ScriptError{"\n" + JoinLines(tester.Errors())};
}
const ScriptCommand everyButton("every button",
                                "presses every button that can be reached from here; fails if double or repeated taps "
                                "pay twice, if a reopened screen differs, or if the game gets slower within an hour",
                                TestAllButtons);
}  // namespace
