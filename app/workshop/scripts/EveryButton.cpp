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

// Returns the lines that only one of the two sets contains.
std::vector<std::string> FindDifferences(const LineSet& before, const LineSet& after) {
    std::vector<std::string> differences;
    for (const std::string& line : before)
        if (!after.contains(line)) differences.push_back("  - " + line);
    for (const std::string& line : after)
        if (!before.contains(line)) differences.push_back("  + " + line);
    return differences;
}

// Returns the first few differences as text, or an empty text if the sets are equal.
std::string DescribeDifferences(const LineSet& before, const LineSet& after) {
    constexpr size_t maxLineCount = 6;
    const std::vector<std::string> differences = FindDifferences(before, after);
    const size_t describedCount = std::min(differences.size(), maxLineCount);
    const size_t omittedCount = differences.size() - describedCount;
    std::string description;
    for (size_t i = 0; i < describedCount; i++) description += differences[i];
    if (omittedCount > 0) description += "  and " + std::to_string(omittedCount) + " more";
    return description;
}

LineSet FilterByPath(const std::string& path, const LineSet& lines) {
    LineSet filtered;
    for (const std::string& line : lines)
        if (line.starts_with(path)) filtered.insert(line);
    return filtered;
}
LineSet GetDiamondLines(const LineSet& gameState) { return FilterByPath("User.Currency.Diamond ", gameState); }

// Returns the names of objects that appear or disappear within the next seconds without a touch.
LineSet ObserveChangingNames() {
    constexpr int observationCount = 16;
    constexpr double interval = .5;  // seconds
    const LineSet initialNames = GetVisibleObjectNames();
    LineSet changingNames;
    for (int i = 0; i < observationCount; i++) {
        Script::SimulateGame(interval);
        std::ranges::set_symmetric_difference(initialNames, GetVisibleObjectNames(),
                                              std::inserter(changingNames, changingNames.end()));
    }
    return changingNames;
}

// What the player owns and sees at a moment.
struct Snapshot {
    LineSet GameState, VisibleNames, ButtonNames;

    static Snapshot Take() {
        return {.GameState = DescribeGameState(),
                .VisibleNames = GetVisibleObjectNames(),
                .ButtonNames = GetPressableButtonNames()};
    }
};

// The visible objects and buttons after a button was pressed.
struct PressResult {
    LineSet VisibleNames, ButtonNames;
    bool IsFree = false;  // whether the press left all records unchanged
};
using PressResults = std::map<std::string, PressResult>;  // by the name of the pressed button

// A panel that a button has opened.
struct OpenedPanel {
    std::string Opener;       // name of the button that opens the panel
    LineSet PreviousButtons;  // buttons that were available before the panel was opened
    LineSet InitialNames;     // visible objects after the panel was opened for the first time
    LineSet PanelNames;       // the panel can consist of several panels
    LineSet ChangingNames;    // objects that appear or disappear by themselves

    bool Contains(const std::string& objectName) const { return PanelNames.contains(GetPanelNameOfButton(objectName)); }
    // Compares only objects in this panel that do not appear or disappear by themselves.
    std::string DescribeChanges(const LineSet& namesBefore, const LineSet& namesAfter) const {
        return DescribeDifferences(GetStableNames(namesBefore), GetStableNames(namesAfter));
    }

private:
    LineSet GetStableNames(LineSet names) const {
        std::erase_if(names, [&](auto& name) { return ChangingNames.contains(name) || !Contains(name); });
        return names;
    }
};

// Presses the buttons of the reopened panel. Returns the differences to their first results.
LineSet FindDifferentResults(const OpenedPanel& panel, const PressResults& firstResults) {
    LineSet differences;
    for (auto& [buttonName, firstResult] : firstResults) {
        const bool closesPanel = firstResult.ButtonNames == panel.PreviousButtons;
        if (closesPanel || !panel.Contains(buttonName)) continue;
        const std::string resultChanges = Script::RunInFork([&] {
            const LineSet newNames = TapButton(buttonName) ? GetVisibleObjectNames() : LineSet{};
            return panel.DescribeChanges(firstResult.VisibleNames, newNames);
        });
        if (!resultChanges.empty()) differences.insert(buttonName + " has a different result:" + resultChanges);
    }
    return differences;
}

// Closes the panel and opens it again. Returns the differences in the panel and in the results of its buttons.
LineSet FindDifferencesAfterReopening(const OpenedPanel& panel, const std::function<void()>& closePanel,
                                      const PressResults& firstResults) {
    closePanel();
    Script::SimulateGame(SettleTime);
    const bool isClosed = GetPressableButtonNames() == panel.PreviousButtons;
    if (!isClosed) return {};
    if (!TapButton(panel.Opener)) return {"its button is missing"};

    LineSet differences = FindDifferentResults(panel, firstResults);
    const std::string panelChanges = panel.DescribeChanges(panel.InitialNames, GetVisibleObjectNames());
    if (!panelChanges.empty()) differences.insert("it differs by" + panelChanges);
    return differences;
}

// Whether the button is still there and looks the same, such as "Upgrade".
bool HasSameLook(const NamedButton& button, const Snapshot& before, const Snapshot& after) {
    const std::string path = Script::GetObjectPath(*button.Button);
    return after.ButtonNames.contains(button.Name) &&
           FilterByPath(path, after.VisibleNames) == FilterByPath(path, before.VisibleNames);
}

// Returns what the player spends by mistake, see FindAccidentalSpending().
std::string TapRapidly(const NamedButton& button, Thumbs thumbs, const std::string& expectedSpending) {
    return Script::RunInFork([&] {
        const std::optional<Point> position = ScrollToButton(*button.Button);
        return position ? FindAccidentalSpending(*position, thumbs, expectedSpending) : "";
    });
}

// Returns what a single tap spends after a delay, such as the ticket that is deducted at the end of a search for
// opponents.
std::string GetDelayedSpending(const NamedButton& button) {
    return Script::RunInFork([&] {
        SpendingMonitor spendingMonitor;
        TapButton(*button.Button);
        spendingMonitor.DescribeNewSpending();  // ignores what the tap spends at once
        Script::SimulateGame(RapidTapDuration);
        return spendingMonitor.DescribeNewSpending();
    });
}

class ButtonTester {
public:
    explicit ButtonTester(LineSet testedButtons) : testedButtons(std::move(testedButtons)) {}

    // Tests all buttons on the current screen that have not been tested yet. `opener` is the button that opened this
    // screen. Returns the result for each button.
    PressResults TestButtons(const std::string& opener) {
        if (HasUntestedPanel()) TestIdleHour(opener);
        PressResults results;
        const Snapshot before = Snapshot::Take();
        for (const NamedButton& button : MarkButtonsAsTested()) {
            const std::string path = opener + " > " + button.Name;
            try {
                results[button.Name] = TestButton(button, path, before);
            } catch (const ScriptError& error) {
                errors.insert(path + ": " + error.Message);
            }
        }
        return results;
    }
    const LineSet& GetErrors() const { return errors; }
    const LineSet& GetTestedButtons() const { return testedButtons; }

private:
    // Whether the screen shows a panel whose buttons have not been tested yet.
    bool HasUntestedPanel() const {
        LineSet testedPanels;
        for (const std::string& button : testedButtons) testedPanels.insert(GetPanelNameOfButton(button));
        return std::ranges::any_of(GetPressableButtonNames(), [&](const std::string& button) {
            return !testedPanels.contains(GetPanelNameOfButton(button));
        });
    }

    void TestIdleHour(const std::string& opener) {
        const std::string growth = FindLeaksWhileIdle();
        if (!growth.empty()) errors.insert(opener + ": after an idle hour" + growth);
    }

    // Returns the buttons on the screen that have not been tested yet. Marks them as tested before they are pressed.
    // Otherwise, buttons that lead back to this screen would test them again.
    std::vector<NamedButton> MarkButtonsAsTested() {
        std::vector<NamedButton> newButtons;
        for (const NamedButton& button : FindPressableButtons()) {
            const bool isNew = testedButtons.insert(button.Name).second;
            if (isNew) newButtons.push_back(button);
        }
        return newButtons;
    }

    // `path` describes the button in error messages.
    PressResult TestButton(const NamedButton& button, const std::string& path, const Snapshot& before) {
        const Snapshot after = TestSingleTap(button, path, before);
        const bool isFree = after.GameState == before.GameState;
        const bool hasEffect = !isFree || after.ButtonNames != before.ButtonNames;
        if (hasEffect) {
            TestDoubleTap(button, path, before, after);
            TestRapidTaps(button, path, Thumbs::One);
        }
        if (!isFree) TestRapidTaps(button, path, Thumbs::Two);
        return {after.VisibleNames, after.ButtonNames, isFree};
    }

    // Taps the button once in a forked process, and tests the panel that it opens. Returns a snapshot after the tap.
    Snapshot TestSingleTap(const NamedButton& button, const std::string& path, const Snapshot& before) {
        const Report report = RunInForkedProcess([&] { return TapAndTestOpenedPanel(button, before); });
        if (report.empty()) throw ScriptError{"it cannot be pressed"};
        testedButtons = report[TestedButtons];
        errors = report[Errors];
        const std::string spending = *report[Spending].begin();
        const bool isMarkedAsTaking = button.Button->GetComponent<Button>()->Takes;
        if (!spending.empty() && !isMarkedAsTaking)
            errors.insert(path + " needs takes=true, because it spends" + spending);
        return {report[GameState], report[VisibleNames], report[ButtonNames]};
    }

    enum ReportPart { GameState, VisibleNames, ButtonNames, Spending, TestedButtons, Errors };
    // Returns a set of lines for each ReportPart, or an empty report if the button cannot be pressed.
    Report TapAndTestOpenedPanel(const NamedButton& button, const Snapshot& before) {
        const std::string initialScene = Scenes::GetCurrentSceneName();
        SpendingMonitor spendingMonitor;
        if (!TapButton(*button.Button)) return {};
        const Snapshot after = Snapshot::Take();
        const std::string spending = spendingMonitor.DescribeNewSpending();
        const bool isSameScene = Scenes::GetCurrentSceneName() == initialScene && !Scenes::HasPreloadedScene();
        if (isSameScene) TestOpenedPanel(button.Name, before, after);
        return {after.GameState, after.VisibleNames, after.ButtonNames, {spending}, testedButtons, errors};
    }

    // Taps the button twice in quick succession. Reports an error if the second tap changes more records
    // unintentionally.
    void TestDoubleTap(const NamedButton& button, const std::string& path, const Snapshot& before,
                       const Snapshot& afterSingleTap) {
        const Report report = RunInForkedProcess([&]() -> Report {
            const bool isPressed = TapButtonTwice(*button.Button);
            return {isPressed ? DescribeGameState() : LineSet{}};
        });
        const LineSet& stateAfterDoubleTap = report.front();
        const std::string changes = DescribeDifferences(afterSingleTap.GameState, stateAfterDoubleTap);
        // Players tap a button again on purpose if it looks the same. But they must not lose diamonds by mistake.
        const bool costsDiamonds = GetDiamondLines(afterSingleTap.GameState) != GetDiamondLines(stateAfterDoubleTap);
        const bool isIntended = HasSameLook(button, before, afterSingleTap) && !costsDiamonds;
        if (!changes.empty() && !isIntended) errors.insert(path + ": a second tap changes" + changes);
    }

    void TestRapidTaps(const NamedButton& button, const std::string& path, Thumbs thumbs) {
        std::string spending = TapRapidly(button, thumbs, "");
        if (!spending.empty()) spending = TapRapidly(button, thumbs, GetDelayedSpending(button));
        if (spending.empty()) return;
        const std::string place = thumbs == Thumbs::One ? "there" : "there and elsewhere";
        errors.insert(path + ": rapid taps " + place + " spend " + spending);
    }

    // Tests the buttons that became available after `opener` was pressed. Then closes the panel in every possible way,
    // and checks that it looks the same when it is opened again.
    void TestOpenedPanel(const std::string& opener, const Snapshot& before, const Snapshot& after) {
        const bool hasNewButtons = !std::ranges::includes(testedButtons, after.ButtonNames);
        if (!hasNewButtons) return;
        const bool canBeReopened = after.GameState == before.GameState;
        if (!canBeReopened) {
            TestButtons(opener);
            return;
        }
        const OpenedPanel panel = DescribeOpenedPanel(opener, before, after);
        const PressResults results = TestButtons(opener);
        TestReopening(panel, "the back key", Script::PressBackKey, results);
        for (auto& [buttonName, result] : results) {
            const bool closesPanel = result.IsFree && result.ButtonNames == before.ButtonNames;
            const PressResults noResults;  // the results are compared only once
            if (closesPanel)
                TestReopening(
                    panel, buttonName, [&] { TapButton(buttonName); }, noResults);
        }
    }

    static OpenedPanel DescribeOpenedPanel(const std::string& opener, const Snapshot& before, const Snapshot& after) {
        OpenedPanel panel{.Opener = opener, .PreviousButtons = before.ButtonNames, .InitialNames = after.VisibleNames};
        for (const std::string& button : after.ButtonNames)
            if (!before.ButtonNames.contains(button)) panel.PanelNames.insert(GetPanelNameOfButton(button));
        panel.ChangingNames = RunInForkedProcess([]() -> Report { return {ObserveChangingNames()}; }).front();
        return panel;
    }

    void TestReopening(const OpenedPanel& panel, const std::string& closingAction,
                       const std::function<void()>& closePanel, const PressResults& firstResults) {
        const Report report = RunInForkedProcess(
            [&]() -> Report { return {FindDifferencesAfterReopening(panel, closePanel, firstResults)}; });
        for (const std::string& difference : report.front())
            errors.insert(panel.Opener + ", closed by " + closingAction + " and opened again: " + difference);
    }

    LineSet testedButtons, errors;
};

// Returns the file with the buttons tested so far, which later commands of the same script skip.
// All app starts of a script have the same parent process, so its ID identifies the script.
std::string GetProgressFile() { return Script::Folder + "/tried-" + std::to_string(getppid()); }
LineSet LoadTestedButtons() {
    std::istringstream text(ReadFile(GetProgressFile()).value_or(""));
    LineSet buttons;
    for (std::string line; std::getline(text, line);) buttons.insert(line);
    return buttons;
}

void TestAllButtons(ScriptWords&) {
    ButtonTester tester(LoadTestedButtons());
    Script::SimulateGame(SettleTime);
    tester.TestButtons("from here");
    WriteFile(GetProgressFile(), JoinLines(tester.GetTestedButtons()));
    if (!tester.GetErrors().empty()) throw ScriptError{"\n" + JoinLines(tester.GetErrors())};
}
const ScriptCommand everyButton("every button",
                                "presses every button that can be reached from here; fails if double or repeated taps "
                                "pay twice, if a reopened screen differs, or if the game gets slower within an hour",
                                TestAllButtons);
}  // namespace
