// Taps buttons as a player would, who first scrolls to a button and waits until it reacts.
#include "app/workshop/scripts/TapButton.h"

#include <algorithm>

#include "app/workshop/scripts/OnScreen.h"
#include "engine/base/Time.h"
#include "engine/screen/Scroll.h"
#include "engine/script/Hands.h"

namespace {
// Returns nullopt if the button cannot be touched at the moment.
std::optional<Point> FindTouchPosition(const Object& button) {
    const std::optional<VisibleBox> box = Screens::FindVisibleUiBox(button);
    if (!box) return std::nullopt;
    const VisibleBox target = Script::GetBoxWithTappableCenter(*box);
    const bool canBeTapped = Script::GetReasonTapWouldFail(target).empty();
    return canBeTapped ? std::optional(target.GetCenter()) : std::nullopt;
}

// Scrolls all lists that contain the object.
void ScrollIntoView(const Object& object) {
    Scroll* list = object.FindComponentInParents<Scroll>();
    while (list) {
        list->ScrollIntoView(object, 0);
        list = list->Owner().Parent()->FindComponentInParents<Scroll>();
    }
}

enum class TapCount { One, Two };

// Always takes the same time, so that the game's state after one tap can be compared with the state after two.
bool TapAndWait(Object& button, TapCount count) {
    constexpr double pauseBetweenTaps = .1;  // seconds
    const std::optional<Point> position = ScrollToButtonAndGetPosition(button);
    if (!position) return false;
    Script::Tap(*position);
    Script::SimulateGame(pauseBetweenTaps);
    if (count == TapCount::Two) Script::Tap(*position);
    else Script::SimulateGame(Script::TapDuration + Time::Step);
    Script::SimulateGame(SettleTime);
    return true;
}
}  // namespace

std::optional<Point> ScrollToButtonAndGetPosition(Object& button) {
    constexpr double timeout = 2, interval = .25;  // seconds
    std::optional<Point> position = FindTouchPosition(button);
    if (position) return position;
    ScrollIntoView(button);
    for (double waited = 0; waited < timeout && !position; waited += interval) {
        Script::SimulateGame(interval);
        position = FindTouchPosition(button);
    }
    return position;
}

bool TapButton(Object& button) { return TapAndWait(button, TapCount::One); }
bool TapButtonTwice(Object& button) { return TapAndWait(button, TapCount::Two); }

bool TapButton(const std::string& buttonName) {
    const std::vector<OnScreen::NamedButton> buttons = OnScreen::FindButtonsToTest();
    const auto button = std::ranges::find(buttons, buttonName, &OnScreen::NamedButton::Name);
    return button != buttons.end() && TapButton(*button->Button);
}
