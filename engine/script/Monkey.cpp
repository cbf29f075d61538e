// The test script command `monkey`, which tests the game with random input. After each action, it fails if ScreenCheck
// finds a fault, or if a player could not continue.
#include "engine/App.h"
#include "engine/script/RandomInput.h"
#include "engine/script/ScreenCheck.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
class Monkey {
public:
    explicit Monkey(bool printsDiscoveries) { screenCheck.PrintsDiscoveries = printsDiscoveries; }

    // Performs a random action, waits for a moment and checks the screen.
    void TestRandomAction() {
        const std::vector<TappableButton> buttons = WaitForButtons();
        FailIfStuck(buttons);
        input.PerformAction(buttons);
        input.Pause();
        const std::string fault = screenCheck.FindFault();
        if (!fault.empty()) Fail(fault);
    }

private:
    // Waits until a button can be pressed, and returns all of these buttons. Fails if there is none for a long time.
    std::vector<TappableButton> WaitForButtons() const {
        constexpr double maxWaitTime = 60, interval = .25;  // seconds
        std::vector<TappableButton> buttons = FindTappableButtons();
        for (double waitedTime = 0; buttons.empty(); waitedTime += interval) {
            if (waitedTime > maxWaitTime) Fail("there is no way to continue: no button can be pressed");
            Script::SimulateGame(interval);
            buttons = FindTappableButtons();
        }
        return buttons;
    }

    // Fails if the buttons have not changed for many actions.
    void FailIfStuck(const std::vector<TappableButton>& buttons) {
        constexpr int maxUnchangedActions = 200;
        const std::string paths = JoinPaths(buttons);
        const bool isUnchanged = paths == previousPaths;
        unchangedActions = isUnchanged ? unchangedActions + 1 : 0;
        previousPaths = paths;
        if (unchangedActions > maxUnchangedActions) Fail("there is no way to continue from" + paths);
    }

    [[noreturn]] void Fail(std::string message) const {
        message += "\n  in the scene " + Scenes::GetCurrentSceneName() + ", after these moves:";
        for (const std::string& action : input.GetLatestActions()) message += "\n    " + action;
        throw ScriptError{message};
    }

    // After a restart, the random stream begins again. Without the second summand, the same actions would follow.
    RandomInput input{GetGameplayRandomStream().Next32Bits() + uint64_t(Script::GetStepsCompletedBeforeRestart())};
    ScreenCheck screenCheck;
    std::string previousPaths;
    int unchangedActions = 0;
};

// The random input can also quit the game. The command then continues in a new process.
void RunMonkey(ScriptWords& words) {
    const int actionCount = int(words.ReadNextNumber());
    const bool printsDiscoveries = words.TrySkipWord("telling");
    Monkey monkey(printsDiscoveries);
    int completedActions = Script::GetStepsCompletedBeforeRestart();
    while (completedActions < actionCount) {
        monkey.TestRandomAction();
        completedActions++;
        const bool hasQuitApp = !App::IsRunning();
        if (hasQuitApp) Script::ContinueCommandInNewProcess(completedActions);
    }
}
const ScriptCommand monkeyCommand(
    "monkey MOVES [telling]",
    "plays with random input; fails at errors, cut or untranslated texts, and screens without a way out; telling: "
    "prints all scenes and panels reached",
    RunMonkey);
}  // namespace
