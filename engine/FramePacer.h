#pragma once

// When steps and pictures follow each other where somebody looks. Steps keep to the clock, and pictures take the time
// that is left. A machine that is too slow for both still shows some, and the game gets slower.
class FramePacer {
public:
    // How many seconds the next step has to wait.
    double ScheduleNextStep(double now);
    // Whether the machine was asleep, or the program held, before the step that has begun: no step takes that long.
    bool WasSuspended() const { return wasSuspended; }
    // Whether the step that ends now has a picture.
    bool ShouldDrawFrame(double now);

private:
    double due = 0;              // when the next step shall begin
    double lastFrameAt = 0;      // when the last picture stood finished
    bool hasDrawnFrame = false;  // the last step
    bool wasSuspended = false;
};
