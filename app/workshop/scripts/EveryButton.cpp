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
#include "app/workshop/scripts/TapButton.h"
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

// Returns the first few differences as text, or an empty string if the sets are equal.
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

// Everything that the player owns and sees at a moment.
struct Snapshot {
    LineSet GameState, VisibleNames, ButtonNames;

    static Snapshot Take() {
        return {.GameState = GetGameStateAsTextLines(),
                .VisibleNames = GetVisibleObjectNames(),
                .ButtonNames = GetNamesOfButtonsToTest()};
    }
};

// The visible objects and buttons after a button was pressed.
struct PressResult {
    LineSet VisibleNames, ButtonNames;
    bool ChangesGameState = false;  // whether the press has changed records or the scene
};
using PressResults = std::map<std::string, PressResult>;  // by the name of the pressed button

// A panel that a button has opened.
struct OpenedPanel {
    std::string OpenerName;   // name of the button that opens the panel
    LineSet PreviousButtons;  // buttons that were available before the panel was opened
    LineSet InitialNames;     // visible objects after the panel was opened for the first time
    LineSet PanelNames;       // the panel can consist of several panels
    LineSet ChangingNames;    // objects that appear or disappear by themselves

    bool Contains(const std::string& objectName) const { return PanelNames.contains(GetPanelNameOfButton(objectName)); }
    // Whether the panel is closed if these are the buttons on the screen.
    bool IsClosed(const LineSet& buttonNames) const { return buttonNames == PreviousButtons; }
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

// Presses the button again in a forked process. Returns how the visible objects differ from the objects after the first
// press, or an empty string if nothing differs. If the button cannot be pressed anymore, all objects count as missing.
std::string PressAgainAndDescribeChanges(const OpenedPanel& panel, const std::string& buttonName,
                                         const PressResult& firstResult) {
    return Script::RunInFork([&] {
        const bool isPressed = TapButton(buttonName);
        const LineSet visibleNames = isPressed ? GetVisibleObjectNames() : LineSet();
        return panel.DescribeChanges(firstResult.VisibleNames, visibleNames);
    });
}

// Presses the buttons of the reopened panel again. Returns an error for each button whose result has changed.
LineSet RepeatPresses(const OpenedPanel& panel, const PressResults& firstResults) {
    LineSet errors;
    for (auto& [buttonName, firstResult] : firstResults) {
        const bool closesPanel = panel.IsClosed(firstResult.ButtonNames);
        if (closesPanel || !panel.Contains(buttonName)) continue;
        const std::string changes = PressAgainAndDescribeChanges(panel, buttonName, firstResult);
        if (!changes.empty()) errors.insert(buttonName + " has a different result:" + changes);
    }
    return errors;
}

// A way to close a panel.
struct ClosingAction {
    std::string Name;  // for error messages
    std::function<void()> Run;
};

// Returns false if the action does not close the panel.
bool TryClosePanel(const OpenedPanel& panel, const ClosingAction& closingAction) {
    closingAction.Run();
    Script::SimulateGame(SettleTime);
    return panel.IsClosed(GetNamesOfButtonsToTest());
}

// Closes the panel and opens it again. Returns an error for each difference in the panel and in the results of its
// buttons. Returns no errors if the action does not close the panel.
LineSet ReopenAndFindErrors(const OpenedPanel& panel, const ClosingAction& closingAction,
                            const PressResults& firstResults) {
    const bool isClosed = TryClosePanel(panel, closingAction);
    if (!isClosed) return {};

    const std::string messagePrefix = panel.OpenerName + ", closed by " + closingAction.Name + " and opened again: ";
    const bool isReopened = TapButton(panel.OpenerName);
    if (!isReopened) return {messagePrefix + "its button is missing"};
    LineSet errors;
    for (const std::string& error : RepeatPresses(panel, firstResults)) errors.insert(messagePrefix + error);
    const std::string panelChanges = panel.DescribeChanges(panel.InitialNames, GetVisibleObjectNames());
    if (!panelChanges.empty()) errors.insert(messagePrefix + "it differs by" + panelChanges);
    return errors;
}

// Whether the button looks the same after a tap. The player may then tap the button again on purpose, for example to
// upgrade an item twice.
bool IsButtonUnchanged(const NamedButton& button, const Snapshot& before, const Snapshot& after) {
    const std::string path = Script::GetObjectPath(*button.Button);
    return after.ButtonNames.contains(button.Name) &&
           FilterByPath(path, after.VisibleNames) == FilterByPath(path, before.VisibleNames);
}

// Taps the button repeatedly. Returns a description of the first accidental spending, see
// DescribeSpendingByRapidTaps().
std::string TapRapidly(const NamedButton& button, Thumbs thumbs, const std::string& expectedSpending) {
    return Script::RunInFork([&] {
        const std::optional<Point> position = ScrollToButtonAndGetPosition(*button.Button);
        return position ? DescribeSpendingByRapidTaps(*position, thumbs, expectedSpending) : "";
    });
}

// Returns a description of everything that a single tap spends after a delay. For example, a ticket is deducted only at
// the end of a search for opponents.
std::string GetDelayedSpending(const NamedButton& button) {
    return Script::RunInFork([&] {
        SpendingMonitor spendingMonitor;
        TapButton(*button.Button);
        spendingMonitor.DescribeNewSpending();  // ignores what the tap spends at once
        Script::SimulateGame(RapidTapDuration);
        return spendingMonitor.DescribeNewSpending();
    });
}

// The caller adds the name of the button to this error.
const ScriptError ButtonCannotBePressed{"it cannot be pressed"};

LineSet GetGameStateAfterDoubleTap(const NamedButton& button) {
    const Report report = RunInForkedProcess([&]() -> Report {
        if (!TapButtonTwice(*button.Button)) throw ButtonCannotBePressed;
        return {GetGameStateAsTextLines()};
    });
    return report.front();
}

// The results of a forked process that has tapped a button and tested the panel that has opened.
struct TapResult {
    Snapshot AfterTap;
    std::string Spending;           // everything that the tap has spent; empty = nothing
    LineSet TestedButtons, Errors;  // the buttons and errors that the ButtonTester has collected so far

    Report ToReport() const {
        return {AfterTap.GameState, AfterTap.VisibleNames, AfterTap.ButtonNames, {Spending}, TestedButtons, Errors};
    }
    // Reads the sets in the order in which ToReport() has written them.
    static TapResult FromReport(const Report& report) {
        return {.AfterTap = {.GameState = report[0], .VisibleNames = report[1], .ButtonNames = report[2]},
                .Spending = *report[3].begin(),
                .TestedButtons = report[4],
                .Errors = report[5]};
    }
};

// Tests buttons and collects the errors. Each test of a button also tests the panel that the button opens.
class ButtonTester {
public:
    explicit ButtonTester(LineSet testedButtons) : testedButtons(std::move(testedButtons)) {}

    // Tests the current screen and all of its buttons that have not been tested yet. `openerName` is the name of the
    // button that opened this screen. Returns the result for each button.
    PressResults TestScreen(const std::string& openerName) {
        if (IsNewPanelOpen()) CheckForLeaksWhileIdle(openerName);
        const Snapshot initialState = Snapshot::Take();
        PressResults results;
        for (const NamedButton& button : TakeUntestedButtons()) {
            const std::string path = openerName + " > " + button.Name;
            try {
                results[button.Name] = TestButtonInForkedProcesses(button, path, initialState);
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
    bool IsNewPanelOpen() const {
        LineSet testedPanels;
        for (const std::string& button : testedButtons) testedPanels.insert(GetPanelNameOfButton(button));
        return std::ranges::any_of(GetNamesOfButtonsToTest(), [&](const std::string& button) {
            return !testedPanels.contains(GetPanelNameOfButton(button));
        });
    }

    void CheckForLeaksWhileIdle(const std::string& openerName) {
        const std::string growth = DescribeLeaksInIdleGame();
        if (!growth.empty()) errors.insert(openerName + ": after an idle hour, " + growth);
    }

    // Returns the buttons on the screen that have not been tested yet, and marks them as tested. They must be marked
    // before the tests, because some buttons lead back to this screen, which would test all buttons again.
    std::vector<NamedButton> TakeUntestedButtons() {
        std::vector<NamedButton> newButtons;
        for (const NamedButton& button : FindButtonsToTest()) {
            const bool isNew = testedButtons.insert(button.Name).second;
            if (isNew) newButtons.push_back(button);
        }
        return newButtons;
    }

    // Does not change the running game. `path` describes the button in error messages.
    PressResult TestButtonInForkedProcesses(const NamedButton& button, const std::string& path,
                                            const Snapshot& before) {
        const Snapshot after = TestSingleTap(button, path, before);
        const bool changesGameState = after.GameState != before.GameState;
        const bool changesButtons = after.ButtonNames != before.ButtonNames;
        if (changesGameState || changesButtons) {
            TestDoubleTap(button, path, before, after);
            TestRapidTaps(button, path, Thumbs::One);
        }
        if (changesGameState) TestRapidTaps(button, path, Thumbs::Two);
        return {
            .VisibleNames = after.VisibleNames, .ButtonNames = after.ButtonNames, .ChangesGameState = changesGameState};
    }

    // Taps the button once in a forked process, and tests the panel that it opens. Returns a snapshot after the tap.
    Snapshot TestSingleTap(const NamedButton& button, const std::string& path, const Snapshot& before) {
        const Report report = RunInForkedProcess([&] { return TapAndTestOpenedPanel(button, before).ToReport(); });
        TapResult result = TapResult::FromReport(report);
        testedButtons.merge(result.TestedButtons);
        errors.merge(result.Errors);
        const bool spendsSomething = !result.Spending.empty();
        const bool hasTakesAttribute = button.Button->GetComponent<Button>()->IsClickIrreversible();
        if (spendsSomething && !hasTakesAttribute)
            errors.insert(path + " needs takes=true, because it spends" + result.Spending);
        return result.AfterTap;
    }

    TapResult TapAndTestOpenedPanel(const NamedButton& button, const Snapshot& before) {
        const std::string initialScene = Scenes::GetCurrentSceneName();
        SpendingMonitor spendingMonitor;
        if (!TapButton(*button.Button)) throw ButtonCannotBePressed;
        const Snapshot after = Snapshot::Take();
        const std::string spending = spendingMonitor.DescribeNewSpending();
        const bool hasSceneChanged = Scenes::GetCurrentSceneName() != initialScene;
        const bool isSceneAboutToChange = Scenes::HasPreloadedScene();
        if (!hasSceneChanged && !isSceneAboutToChange) TestOpenedPanel(button.Name, before, after);
        return {.AfterTap = after, .Spending = spending, .TestedButtons = testedButtons, .Errors = errors};
    }

    // Taps the button twice in quick succession. Adds an error if the second tap changes the game state, unless the
    // player could have tapped twice on purpose.
    void TestDoubleTap(const NamedButton& button, const std::string& path, const Snapshot& before,
                       const Snapshot& afterSingleTap) {
        const LineSet stateAfterDoubleTap = GetGameStateAfterDoubleTap(button);
        const std::string changes = DescribeDifferences(afterSingleTap.GameState, stateAfterDoubleTap);
        const bool invitesSecondTap = IsButtonUnchanged(button, before, afterSingleTap);
        // Diamonds are so valuable that a quick second tap must never spend them.
        const bool costsDiamonds = GetDiamondLines(afterSingleTap.GameState) != GetDiamondLines(stateAfterDoubleTap);
        const bool canBeIntended = invitesSecondTap && !costsDiamonds;
        if (!changes.empty() && !canBeIntended) errors.insert(path + ": a second tap changes" + changes);
    }

    void TestRapidTaps(const NamedButton& button, const std::string& path, Thumbs thumbs) {
        std::string spending = TapRapidly(button, thumbs, "");
        if (!spending.empty()) spending = TapRapidly(button, thumbs, GetDelayedSpending(button));
        if (spending.empty()) return;
        const std::string place = thumbs == Thumbs::One ? "there" : "there and elsewhere";
        errors.insert(path + ": rapid taps " + place + " spend " + spending);
    }

    // Tests the buttons that became available after the button `openerName` was pressed.
    void TestOpenedPanel(const std::string& openerName, const Snapshot& before, const Snapshot& after) {
        const bool hasNewButtons = !std::ranges::includes(testedButtons, after.ButtonNames);
        if (!hasNewButtons) return;
        const bool canBeReopened = after.GameState == before.GameState;
        if (canBeReopened) TestReopenablePanel(DescribeOpenedPanel(openerName, before, after));
        else TestScreen(openerName);
    }

    // Tests the buttons of the panel. Then closes the panel in every possible way, and checks that the panel looks the
    // same when it is opened again.
    void TestReopenablePanel(const OpenedPanel& panel) {
        const PressResults firstResults = TestScreen(panel.OpenerName);
        TestReopening(panel, {"the back key", Script::PressBackKey}, firstResults);
        for (auto& [buttonName, result] : firstResults) {
            const bool onlyClosesPanel = !result.ChangesGameState && panel.IsClosed(result.ButtonNames);
            if (onlyClosesPanel) TestReopening(panel, {buttonName, [&] { TapButton(buttonName); }});
        }
    }

    static OpenedPanel DescribeOpenedPanel(const std::string& openerName, const Snapshot& before,
                                           const Snapshot& after) {
        OpenedPanel panel{
            .OpenerName = openerName, .PreviousButtons = before.ButtonNames, .InitialNames = after.VisibleNames};
        for (const std::string& button : after.ButtonNames)
            if (!before.ButtonNames.contains(button)) panel.PanelNames.insert(GetPanelNameOfButton(button));
        panel.ChangingNames = RunInForkedProcess([]() -> Report { return {ObserveChangingNames()}; }).front();
        return panel;
    }

    // Closes and reopens the panel in a forked process. Then presses the buttons in `firstResults` again and compares
    // the results.
    void TestReopening(const OpenedPanel& panel, const ClosingAction& closingAction,
                       const PressResults& firstResults = {}) {
        const Report report =
            RunInForkedProcess([&]() -> Report { return {ReopenAndFindErrors(panel, closingAction, firstResults)}; });
        errors.insert(report.front().begin(), report.front().end());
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
    tester.TestScreen("from here");
    WriteFile(GetProgressFile(), JoinLines(tester.GetTestedButtons()));
    if (!tester.GetErrors().empty()) throw ScriptError{"\n" + JoinLines(tester.GetErrors())};
}
const ScriptCommand everyButton("every button",
                                "presses every button that can be reached from here; fails if double or repeated taps "
                                "pay twice, if a reopened screen differs, or if the game gets slower within an hour",
                                TestAllButtons);
}  // namespace
