#pragma once

// Taps that follow each other on one spot, or presses of one key. What has come up there meanwhile may be meant or not:
// who was about to tap needs a moment to hold back, and who hammers a longer one. A price he never pays by hammering
// on, or he would buy the next chest while he still hurries through the last one; once he has paid he takes nothing
// else there either.
//
//     0.0 s  A player taps a prize away,
//     0.3 s  and another one, under which "Open: 100 diamonds" comes into sight. From 0.63 s on he has seen it.
//     0.6 s, 0.9 s, 1.2 s  He taps on. None of it buys anything: these are the third to fifth taps there.
//     2.0 s  He has not tapped for 0.76 seconds, so this one is meant, and buys the chest.
//
// Had it said "Claim", which takes something but costs nothing, he would have had it from 1.3 s on. And had he tapped
// away only one prize, he could have bought the chest 0.1 seconds after he had seen it.
class TapSequence {
public:
    // A tap there is over: whether it has pressed something, and paid.
    void AddTap(bool hasPressed, bool hasPaid);
    // A finger that went down at that real second has pressed nothing elsewhere: he still hurries.
    void AddTapElsewhere(double touchTime);
    // Whether a tap there now means something that takes, and that he has seen since that real second.
    bool IsDeliberateTap(double visibleSince, bool isPaid) const;
    // Whether he has not stopped yet.
    bool IsOngoing() const;

private:
    double knows = 0;  // the last press there, or the first tap: what he has seen only since then is new
    double last = -1;  // the last tap that says he goes on
    int count = 0;
    bool hasPaid = false;
};
