#pragma once

// Tells when a repeated action is due. The first repetition is due immediately.
class Repetition {
public:
    explicit Repetition(float interval) : interval(interval) {}

    // Returns true if the next repetition is due at `time`, and then waits for the one after it. Both times are in
    // seconds.
    bool StartNextIfDue(float time) {
        const bool isDue = time >= nextTime;
        if (isDue) nextTime += interval;
        return isDue;
    }
    // Does the same, but measures the interval from `time`. So after a long time without a call, only one repetition is
    // due.
    bool RestartIfDue(float time) {
        const bool isDue = time >= nextTime;
        if (isDue) nextTime = time + interval;
        return isDue;
    }

private:
    float interval, nextTime = 0;
};
