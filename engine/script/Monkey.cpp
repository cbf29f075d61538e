// The test script command `monkey`, which tests the game with random input. ScreenCheck looks for faults after each
// action.
#include "engine/App.h"
#include "engine/base/RandomStream.h"
#include "engine/script/Hands.h"
#include "engine/script/ScreenCheck.h"
#include "engine/script/Script.h"
#include "engine/script/TappableButtons.h"
#include "engine/world/Scene.h"

namespace {
constexpr double MaxWaitTime = 60;        // seconds without any button after which the test fails
constexpr int MaxUnchangedActions = 200;  // number of actions with the same buttons after which the test fails
constexpr size_t LoggedActions = 7;       // number of actions that are printed after a failure
constexpr double TapDuration = 1 / 30.;
constexpr size_t FewButtons = 2;  // with at most this many buttons, a battle or an animation may be running

std::string FormatPosition(Point position) {
    return std::to_string(int(position.X)) + "," + std::to_string(int(position.Y));
}

class Monkey {
public:
    explicit Monkey(bool printsDiscoveries) { screenCheck.PrintsDiscoveries = printsDiscoveries; }

    // Performs a random action, waits for a moment and checks the screen.
    void TestRandomAction() {
        constexpr double shortWait = .2, longWait = 1.5;  // maximum seconds
        WaitForButtons();
        FailIfStuck();
        PerformRandomAction();
        const bool waitsLong = RollOneIn(4);
        Script::SimulateGame(random.NextFraction() * (waitsLong ? longWait : shortWait));
        const std::string fault = screenCheck.FindFault();
        if (!fault.empty()) Fail(fault);
    }

private:
    // Returns true with a probability of 1 / `count`.
    bool RollOneIn(uint32_t count) { return random.NextIntBelow(count) == 0; }

    void PerformRandomAction() {
        const bool isBattleOrAnimationLikely = buttons.size() <= FewButtons;
        const bool shouldWatch = isBattleOrAnimationLikely && RollOneIn(3);
        if (shouldWatch) WatchUntilButtonsChange();
        else PerformRandomInput();
    }

    void PerformRandomInput() {
        struct PossibleInput {
            uint32_t Percentage;  // probability
            void (Monkey::*Perform)();
        };
        static constexpr PossibleInput possibleInputs[] = {{62, &Monkey::TapButton},  {10, &Monkey::TapButtonTwice},
                                                           {6, &Monkey::TapAnywhere}, {12, &Monkey::Drag},
                                                           {8, &Monkey::GoBack},      {2, &Monkey::SwitchToBackground}};
        uint32_t number = random.NextIntBelow(100);  // the sum of all percentages
        for (const PossibleInput& input : possibleInputs) {
            if (number < input.Percentage) {
                (this->*input.Perform)();
                return;
            }
            number -= input.Percentage;
        }
    }

    void TapButton() { TapRarelyTappedButton("tap ", /*count=*/1); }
    void TapButtonTwice() { TapRarelyTappedButton("tap twice ", /*count=*/2); }
    void TapRarelyTappedButton(const std::string& actionName, int count) {
        const TappableButton button = ChooseRarelyTappedButton();
        tapCounts[button.Path]++;
        LogAction(actionName + button.Path);
        for (int tap = 0; tap < count; tap++) Script::Tap(button.TapPosition, TapDuration);
    }
    void TapAnywhere() {
        const Point position = ChoosePosition();
        LogAction("tap at " + FormatPosition(position));
        Script::Tap(position, TapDuration);
    }
    void Drag() {
        constexpr float maxDistance = .6f;                    // fraction of the screen's width
        constexpr double minDuration = .1, maxDuration = .6;  // seconds
        const Point start = ChoosePosition();
        LogAction("drag from " + FormatPosition(start));
        const Vec movement = random.NextPointInUnitCircle() * Screen::Size().X * maxDistance;
        Script::Swipe(start, movement, minDuration + random.NextFraction() * (maxDuration - minDuration));
    }
    void GoBack() {
        LogAction("back");
        Script::PressBackKey();
    }
    void SwitchToBackground() {
        constexpr double maxDuration = 30;
        LogAction("background, foreground");
        App::MoveToBackground();
        Script::SimulateGame(random.NextFraction() * maxDuration);
        App::MoveToForeground();
    }
    // Waits until other buttons appear, for example at the end of a battle.
    void WatchUntilButtonsChange() {
        constexpr int maxSeconds = 30;
        LogAction("watch");
        const std::string initialPaths = JoinPaths(buttons);
        const auto areButtonsUnchanged = [&] { return JoinPaths(FindTappableButtons()) == initialPaths; };
        for (int second = 0; second < maxSeconds && App::IsRunning() && areButtonsUnchanged(); second++)
            Script::SimulateGame(1);
    }

    // Draws two buttons and returns the one with fewer taps.
    TappableButton ChooseRarelyTappedButton() {
        const TappableButton& first = buttons[random.NextIntBelow(uint32_t(buttons.size()))];
        const TappableButton& second = buttons[random.NextIntBelow(uint32_t(buttons.size()))];
        return tapCounts[first.Path] <= tapCounts[second.Path] ? first : second;
    }
    Point ChoosePosition() {
        return {random.NextFraction() * Screen::Size().X, random.NextFraction() * Screen::Size().Y};
    }

    // Waits until a button can be pressed. Fails if there is none for a long time.
    void WaitForButtons() {
        constexpr double interval = .25;  // seconds
        buttons = FindTappableButtons();
        for (double waitedTime = 0; buttons.empty(); waitedTime += interval) {
            if (waitedTime > MaxWaitTime) Fail("there is no way to continue: no button can be pressed");
            Script::SimulateGame(interval);
            buttons = FindTappableButtons();
        }
    }

    // Fails if the buttons have not changed for many actions.
    void FailIfStuck() {
        const std::string paths = JoinPaths(buttons);
        const bool isUnchanged = paths == previousPaths;
        unchangedActions = isUnchanged ? unchangedActions + 1 : 0;
        previousPaths = paths;
        if (unchangedActions > MaxUnchangedActions) Fail("there is no way to continue from" + paths);
    }

    void LogAction(const std::string& action) {
        lastActions.push_back(action);
        if (lastActions.size() > LoggedActions) lastActions.pop_front();
    }
    [[noreturn]] void Fail(std::string message) const {
        message += "\n  in the scene " + Scenes::GetCurrentSceneName() + ", after these moves:";
        for (auto& action : lastActions) message += "\n    " + action;
        throw ScriptError{message};
    }

    RandomStream random{GetGameplayRandomStream().Next32Bits() + uint64_t(Script::GetStepsCompletedBeforeRestart())};
    std::vector<TappableButton> buttons;
    std::string previousPaths;
    int unchangedActions = 0;
    std::deque<std::string> lastActions;
    std::map<std::string, int> tapCounts;  // number of taps on each button, by its path
    ScreenCheck screenCheck;
};

void RunMonkey(ScriptWords& words) {
    constexpr const char* printDiscoveriesOption = "telling";
    const int actionCount = int(words.ReadNextNumber());
    const bool printsDiscoveries = words.TrySkipWord(printDiscoveriesOption);
    Monkey monkey(printsDiscoveries);
    int completedActions = Script::GetStepsCompletedBeforeRestart();
    while (completedActions < actionCount) {
        monkey.TestRandomAction();
        completedActions++;
        const bool hasQuitApp = !App::IsRunning();
        if (hasQuitApp) Script::ContinueCommandInNewProcess(completedActions);
    }
}
const ScriptCommand monkey("monkey MOVES [telling]",
                           "plays with random input; fails at errors, cut or untranslated texts, and screens without a "
                           "way out; telling: prints all scenes and panels reached",
                           RunMonkey);
}  // namespace
