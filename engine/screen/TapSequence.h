#pragma once

// A series of taps on the same position, or of presses of the same key. If a button appears under the finger during the
// series, the next tap may not be meant for this button. So a button that does something irreversible, such as a
// purchase, first ignores taps:
// - after a single tap: until TapReactionTime after the player has noticed the button
// - during rapid taps: until RapidTapReactionTime after the player has noticed the button
// - if the button has a price, or one of the rapid taps has bought something: until the rapid taps end
//
// For example:
//
//     0.0 s  The player taps to close a reward.
//     0.3 s  The player closes a second reward. The button "Open: 100 diamonds" appears under the finger.
//     0.6 s, 0.9 s, 1.2 s  The button ignores three more taps, because the player is tapping rapidly.
//     2.0 s  The last tap was more than TapPause ago, so this tap is deliberate and buys the chest.
class TapSequence {
public:
    // Adds a finished tap to the series. Starts a new series if the previous one has ended.
    void AddTap(bool hasClickedButton, bool hasTriggeredPurchase = false);
    // Extends the series as if the player had tapped now. Does nothing if the series had already ended at `time`.
    void AddTapIfOngoingAt(double time);
    // Whether the next tap is a deliberate click on a button that the player noticed at the time
    // `timePlayerNoticedButton`.
    bool IsDeliberateTap(double timePlayerNoticedButton, bool wouldSpendCurrency) const;
    // Whether the last tap was less than TapPause seconds ago.
    bool IsOngoing() const;

private:
    // Buttons that the player noticed before this time accept all taps, because the player already knows them. This is
    // the time of the last tap that has clicked a button, or of the first tap if no tap has clicked a button.
    double knownUntil = 0;
    double lastTap = -1;  // time of the last tap
    int count = 0;
    bool hasPaid = false;
};
