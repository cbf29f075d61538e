// Plays the game like a child that presses everything, to find crashes and dead ends. It prefers buttons that it has
// rarely tapped, so that it reaches all screens. The same seed leads to the same actions, which repeats a fault.
#include "engine/script/RandomInput.h"

#include <functional>
#include <stdexcept>

#include "engine/App.h"
#include "engine/script/Hands.h"

namespace {
constexpr double TapDuration = 1 / 30.;

std::string FormatPosition(Point position) {
    return std::to_string(int(position.X)) + "," + std::to_string(int(position.Y));
}
}  // namespace

void RandomInput::PerformAction(const std::vector<TappableButton>& visibleButtons) {
    if (visibleButtons.empty()) throw std::invalid_argument("there is no button for random input");
    constexpr size_t fewButtons = 2;  // with at most this many buttons, a battle or an animation may be running
    buttons = visibleButtons;
    const bool shouldWatch = buttons.size() <= fewButtons && RollOneIn(3);
    if (shouldWatch) WatchUntilButtonsChange();
    else PerformInput();
}

void RandomInput::PerformInput() {
    struct WeightedInput {
        uint32_t Percentage;
        std::function<void()> Perform;
    };
    const WeightedInput inputs[] = {
        {62, [this] { TapButton(/*tapCount=*/1); }},
        {10, [this] { TapButton(/*tapCount=*/2); }},
        {6, [this] { TapAnywhere(); }},
        {12, [this] { Drag(); }},
        {8, [this] { GoBack(); }},
        {2, [this] { SwitchToBackground(); }},
    };
    uint32_t remainingPercentage = random.NextIntBelow(100);
    for (const WeightedInput& input : inputs) {
        if (remainingPercentage < input.Percentage) return input.Perform();
        remainingPercentage -= input.Percentage;
    }
}

void RandomInput::TapButton(int tapCount) {
    const TappableButton button = ChooseRarelyTappedButton();
    tapCounts[button.Path]++;
    LogAction((tapCount == 1 ? "tap " : "tap twice ") + button.Path);
    for (int tap = 0; tap < tapCount; tap++) Script::Tap(button.TapPosition, TapDuration);
}

// Draws two buttons and returns the one with fewer taps.
TappableButton RandomInput::ChooseRarelyTappedButton() {
    const TappableButton& first = buttons[random.NextIntBelow(uint32_t(buttons.size()))];
    const TappableButton& second = buttons[random.NextIntBelow(uint32_t(buttons.size()))];
    return tapCounts[first.Path] <= tapCounts[second.Path] ? first : second;
}

void RandomInput::TapAnywhere() {
    const Point position = ChoosePosition();
    LogAction("tap at " + FormatPosition(position));
    Script::Tap(position, TapDuration);
}

void RandomInput::Drag() {
    constexpr float maxDistance = .6f;                    // fraction of the screen's width
    constexpr double minDuration = .1, maxDuration = .6;  // seconds
    const Point start = ChoosePosition();
    LogAction("drag from " + FormatPosition(start));
    const Vec movement = random.NextPointInUnitCircle() * Screen::Size().X * maxDistance;
    Script::Swipe(start, movement, minDuration + random.NextFraction() * (maxDuration - minDuration));
}

void RandomInput::GoBack() {
    LogAction("back");
    Script::PressBackKey();
}

void RandomInput::SwitchToBackground() {
    constexpr double maxDuration = 30;  // seconds
    LogAction("background, foreground");
    App::MoveToBackground();
    Script::SimulateGame(random.NextFraction() * maxDuration);
    App::MoveToForeground();
}

// Waits until other buttons appear, for example at the end of a battle.
void RandomInput::WatchUntilButtonsChange() {
    constexpr int maxSeconds = 30;
    LogAction("watch");
    const std::string initialPaths = JoinPaths(buttons);
    const auto areButtonsUnchanged = [&] { return JoinPaths(FindTappableButtons()) == initialPaths; };
    for (int second = 0; second < maxSeconds && App::IsRunning() && areButtonsUnchanged(); second++)
        Script::SimulateGame(1);
}

void RandomInput::Pause() {
    constexpr double shortPause = .2, longPause = 1.5;  // maximum seconds
    const bool isLong = RollOneIn(4);
    Script::SimulateGame(random.NextFraction() * (isLong ? longPause : shortPause));
}

Point RandomInput::ChoosePosition() {
    return {random.NextFraction() * Screen::Size().X, random.NextFraction() * Screen::Size().Y};
}

void RandomInput::LogAction(const std::string& action) {
    constexpr size_t maxCount = 7;
    latestActions.push_back(action);
    if (latestActions.size() > maxCount) latestActions.pop_front();
}
