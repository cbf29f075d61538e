// The test script command `monkey`, which tests the game with random input.
#include "engine/App.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Translations.h"
#include "engine/screen/Button.h"
#include "engine/screen/Text.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
constexpr double MaxWaitTime = 60;        // seconds without any button after which the test fails
constexpr int MaxUnchangedActions = 200;  // number of actions with the same buttons after which the test fails
constexpr size_t LoggedActions = 7;       // number of actions that are printed after a failure
constexpr double TapDuration = 1 / 30.;
constexpr size_t FewButtons = 2;  // with at most this many buttons, a battle or an animation may be running

struct TappableButton {
    std::string Path;
    Point TapPosition;
};

// Returns all buttons that react to a tap now.
std::vector<TappableButton> FindTappableButtons() {
    std::vector<TappableButton> buttons;
    for (const VisibleBox& box : Screens::GetVisibleUiBoxes()) {
        const Object& object = box.SourceBox->Owner();
        if (!object.GetComponent<Button>()) continue;
        const VisibleBox tapTarget = Script::GetBoxWithTappableCenter(box);
        const bool isTappable = Script::GetReasonTapWouldFail(tapTarget).empty();
        if (isTappable)
            buttons.push_back({.Path = Script::GetObjectPath(object), .TapPosition = tapTarget.GetCenter()});
    }
    return buttons;
}

std::string JoinPaths(const std::vector<TappableButton>& buttons) {
    std::string paths;
    for (const TappableButton& button : buttons) paths += " " + button.Path;
    return paths;
}

// Returns the name of the panel that has this box as its content, or an empty string.
std::string GetPanelName(const VisibleBox& box) {
    const Object& object = box.SourceBox->Owner();
    bool isPanelContent = object.Name == "content" && box.SourceBox->GetLayoutSize().X >= Screen::Size().X;
    return isPanelContent ? object.Parent()->Name : "";
}

class Monkey {
public:
    bool PrintsDiscoveries = false;  // prints each scene and panel when it is first visible

    Monkey() {
        Translations::OnTermRequested = [this](std::string_view term) { requestedTerms.emplace(term); };
    }
    ~Monkey() { Translations::OnTermRequested = nullptr; }

    // Performs a random action, waits for a moment and checks the screen.
    void TestRandomAction() {
        constexpr double shortWait = .2, longWait = 1.5;  // maximum seconds
        WaitForButtons();
        FailIfStuck();
        const Action action = ChooseAction();
        (this->*action)();
        const bool waitsLong = RollOneIn(4);
        Script::SimulateGame(random.NextFraction() * (waitsLong ? longWait : shortWait));
        CheckScreen();
    }

private:
    using Action = void (Monkey::*)();

    // Returns true with a probability of 1 / `count`.
    bool RollOneIn(uint32_t count) { return random.NextIntBelow(count) == 0; }

    Action ChooseAction() {
        const bool isBattleOrAnimationLikely = buttons.size() <= FewButtons;
        const bool shouldWatch = isBattleOrAnimationLikely && RollOneIn(3);
        return shouldWatch ? &Monkey::WatchUntilButtonsChange : ChooseInput();
    }

    Action ChooseInput() {
        static constexpr std::pair<uint32_t, Action> actionsWithPercentage[] = {
            {62, &Monkey::Tap},  {10, &Monkey::TapTwice}, {6, &Monkey::TapAnywhere},
            {12, &Monkey::Drag}, {8, &Monkey::GoBack},    {2, &Monkey::SwitchToBackground}};
        uint32_t remainingPercentage = random.NextIntBelow(100);
        for (auto [percentage, action] : actionsWithPercentage) {
            if (remainingPercentage < percentage) return action;
            remainingPercentage -= percentage;
        }
        return &Monkey::Tap;
    }

    void Tap() { Script::Swipe(ChooseButton("tap "), {}, TapDuration); }
    void TapTwice() {
        Point position = ChooseButton("tap twice ");
        Script::Swipe(position, {}, TapDuration);
        Script::Swipe(position, {}, TapDuration);
    }
    void TapAnywhere() { Script::Swipe(ChoosePosition("tap at "), {}, TapDuration); }
    void Drag() {
        Point start = ChoosePosition("drag from ");
        Vec movement = random.NextPointInUnitCircle() * Screen::Size().X * .6f;
        Script::Swipe(start, movement, .1 + random.NextFraction() / 2);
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
        const auto areButtonsUnchanged = [this] { return JoinPaths(FindTappableButtons()) == previousPaths; };
        for (int second = 0; second < maxSeconds && App::IsRunning() && areButtonsUnchanged(); second++)
            Script::SimulateGame(1);
    }

    // Returns the position of a random button. Prefers buttons that were tapped less often.
    Point ChooseButton(const std::string& actionName) {
        const TappableButton& first = buttons[random.NextIntBelow(uint32_t(buttons.size()))];
        const TappableButton& second = buttons[random.NextIntBelow(uint32_t(buttons.size()))];
        const TappableButton& chosen = tapCounts[first.Path] <= tapCounts[second.Path] ? first : second;
        tapCounts[chosen.Path]++;
        LogAction(actionName + chosen.Path);
        return chosen.TapPosition;
    }
    Point ChoosePosition(const std::string& actionName) {
        Point position{random.NextFraction() * Screen::Size().X, random.NextFraction() * Screen::Size().Y};
        LogAction(actionName + std::to_string(int(position.X)) + "," + std::to_string(int(position.Y)));
        return position;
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

    // Fails if the log contains an error, a text is truncated or a translation is missing.
    void CheckScreen() {
        for (const std::string& error : Script::GetLoggedErrors()) Fail("logged error: " + error);
        AddDiscovery("scene " + Scenes::GetCurrentSceneName());
        for (const VisibleBox& box : Screens::GetVisibleUiBoxes()) {
            const std::string panelName = GetPanelName(box);
            if (!panelName.empty()) AddDiscovery("panel " + panelName);
            if (Text* text = box.SourceBox->Owner().GetComponent<Text>()) FailIfTruncated(*text);
        }
        CheckRequestedTranslations();
    }

    void FailIfTruncated(Text& text) const {
        const bool isTruncated = !text.GetShownText().empty() && text.IsTruncated();
        if (isTruncated) Fail(Script::GetObjectPath(text.Owner()) + " is truncated: \"" + text.GetShownText() + "\"");
    }

    void CheckRequestedTranslations() {
        for (const std::string& term : requestedTerms) {
            const std::string languages = Translations::GetLanguagesMissingTerm(term);
            if (!languages.empty()) Fail("the term \"" + term + "\" has no text in " + languages);
        }
        requestedTerms.clear();
    }

    void AddDiscovery(const std::string& name) {
        bool isNew = PrintsDiscoveries && discoveries.insert(name).second;
        if (isNew) std::printf("saw %s\n", name.c_str());  // read by tools/monkey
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
    std::set<std::string> requestedTerms;  // texts that were translated since the last check
    std::deque<std::string> lastActions;
    std::map<std::string, int> tapCounts;  // number of taps on each button, by its path
    std::set<std::string> discoveries;
};

void RunMonkey(ScriptWords& words) {
    constexpr const char* printDiscoveriesOption = "telling";
    const int actionCount = int(words.ReadNextNumber());
    Monkey monkey;
    monkey.PrintsDiscoveries = words.TrySkipWord(printDiscoveriesOption);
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
