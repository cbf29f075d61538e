#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "engine/base/RandomStream.h"
#include "engine/script/TappableButtons.h"

// Plays the game with random taps, swipes and keys. Remembers the latest actions for error messages.
class RandomInput {
public:
    explicit RandomInput(uint64_t seed) : random(seed) {}

    // Performs a random action. `visibleButtons` are the buttons that react to a tap now. There must be at least one.
    void PerformAction(const std::vector<TappableButton>& visibleButtons);
    // Simulates the game for a random time, as if the player looked at the result of the action.
    void Pause();
    const std::deque<std::string>& GetLatestActions() const { return latestActions; }

private:
    // Returns true with a probability of 1 / `count`.
    bool RollOneIn(uint32_t count) { return random.NextIntBelow(count) == 0; }
    Point ChoosePosition();
    TappableButton ChooseRarelyTappedButton();
    void LogAction(const std::string& action);

    void PerformInput();
    void TapButton(int tapCount);
    void TapAnywhere();
    void Drag();
    void GoBack();
    void SwitchToBackground();
    void WatchUntilButtonsChange();

    RandomStream random;
    std::vector<TappableButton> buttons;
    std::map<std::string, int> tapCounts;  // number of taps on each button, by its path
    std::deque<std::string> latestActions;
};
