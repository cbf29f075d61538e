#pragma once

// A series of taps on the same position, or of presses of the same key. If a button appears under the finger during the
// series, the next tap may not be meant for this button. So an irreversible button ignores taps for some time:
// - After a single tap, the button ignores taps for TapReactionTime after the player has noticed it.
// - During rapid taps, it ignores taps for RapidTapReactionTime. A button with a price ignores all rapid taps.
// - After one of the rapid taps has bought something, all irreversible buttons ignore the other rapid taps.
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
    void AddTap(bool hasClickedButton, bool hasMadePurchase = false);
    // Prevents the series from ending during another tap, which started at `tapStartTime` anywhere on the screen.
    void ContinueDuringTap(double tapStartTime);
    // Whether the next tap is a deliberate click on a button that the player noticed at the time `buttonNoticedSince`.
    bool IsDeliberateTap(double buttonNoticedSince, bool buttonHasPrice) const;
    // Whether the last tap was less than TapPause seconds ago.
    bool IsOngoing() const;

private:
    // Time of the last tap that has clicked a button, or of the first tap if there was no click. A button that the
    // player noticed before this time accepts all taps.
    double knownUntil = 0;
    double lastTap = -1;  // time of the last tap
    int count = 0;
    bool hasPaid = false;
};
