#pragma once

// A series of taps on the same position, or of presses of the same key. If a button appears there, the next tap may not
// be meant for it. After a single tap, the player needs a moment to react to the button. During rapid taps, they need
// longer, and cannot click a button with a price at all. Once rapid taps have paid for something, they click nothing
// irreversible at this position. For example:
//
//     0.0 s  The player taps to close a reward.
//     0.3 s  The player closes a second reward. The button "Open: 100 diamonds" appears under the finger.
//     0.6 s, 0.9 s, 1.2 s  Three more taps are ignored, because the player is tapping rapidly.
//     2.0 s  The last tap was more than TapPause ago, so this tap is deliberate and buys the chest.
//
// A free button would react from 1.3 s on: the player notices it after GlanceTime, and reacts to it after
// RapidTapReactionTime.
class TapSequence {
public:
    // Adds a finished tap. `hasClickedButton` is true if the tap has clicked a button, and `hasMadePurchase` if this
    // click had a price.
    void AddTap(bool hasClickedButton, bool hasMadePurchase = false);
    // Extends the sequence if the player taps elsewhere without clicking a button. `touchTime` is the start time of
    // that tap.
    void AddTapElsewhere(double touchTime);
    // Whether the next tap is a deliberate click on a button that has been visible since `buttonVisibleSince`.
    bool IsDeliberateTap(double buttonVisibleSince, bool buttonHasPrice) const;
    // Whether the last tap was less than TapPause seconds ago.
    bool IsOngoing() const;

private:
    // Time of the last click or of the first tap. The player knows everything that was visible at this time.
    double knownUntil = 0;
    double lastTap = -1;  // time of the last tap
    int count = 0;
    bool hasPaid = false;
};
