#pragma once

// Decides when to run steps and when to draw frames. Steps follow the clock, and frames are drawn in the remaining
// time. On a machine that is too slow for both, the game slows down but still draws some frames.
class FramePacer {
public:
    // Returns the seconds to wait before the next step.
    double ScheduleStepAndGetDelay(double now);
    // Whether the device or the process was suspended before the current step.
    bool WasSuspended() const { return wasSuspended; }
    // Whether to draw a frame after the current step.
    bool ShouldDrawFrame(double now);

private:
    double nextStepAt = 0;       // start time of the next step
    double lastFrameAt = 0;      // time when the last frame was finished
    bool hasDrawnFrame = false;  // whether a frame was drawn after the previous step
    bool wasSuspended = false;
};
