#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"

// How things on screens move by themselves; styles name these. All of it goes on while the game stands still.

// Springs up each time it is shown.
class PopIn : public Component {
public:
    float From = .7f;  // how big it is at first
    float Seconds = .25f;
    float Delay = 0;    // unseen until then, so that others come first
    std::string Sound;  // heard with it
    FIELDS(From, Seconds, Delay, Sound)

protected:
    // Stands there as when so much of its time is over.
    void ApplyProgress(float progress);
    void OnWake() override { normal = Owner().Scale; }
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class PopOut;
    Vec normal;
    Tween growing;
};

// Lets what has sprung up shrink and fade when it goes. From then on no finger reaches it.
class PopOut : public Component {
public:
    float Seconds = .15f;
    int Order = 0;  // above or below everything else while it goes; 0: as it was
    FIELDS(Seconds, Order)

    // Switches its object off when all is gone.
    void HideAnimated();

protected:
    void OnDisable() override;

private:
    void ApplyProgress(float progress);
    Tween going;
    int orderBefore = 0;
};

// How far beside the middle of the screen a box has to stand so that nothing of it is seen, however wide the screen is.
float GetOffscreenDistance(Box& box);

// Comes in from beyond the left or the right side of the screen each time it is shown. What it stands in has the middle
// of the screen in its own.
class SlideIn : public Component {
public:
    Side From = Side::Left;
    float Seconds = .35f;
    float Delay = 0;
    FIELDS(From, Seconds, Delay)

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override { sliding.Stop(); }

private:
    float place = 0;
    Tween sliding;
};

// Swells and shrinks for ever, to be looked at: something can be claimed here.
class Breathe : public Component {
public:
    float By = .08f;  // how much it grows
    float Seconds = .6f;
    FIELDS(By, Seconds)

protected:
    void OnWake() override { normal = Owner().Scale; }
    void OnEnable() override;
    void OnDisable() override;

private:
    Vec normal;
    Tween breathing;
};

// Turns for ever.
class Spin : public Component {
public:
    float Speed = -60;  // degrees a second against the clock
    FIELDS(Speed)

protected:
    void Update() override;
};

// Swells once, for something that has just come in or changed. Its normal scale is 1.
Tween Pulse(Object& object, float growth = .3f, float duration = .3f);

// Counts a number up or down in a text, each value written by `format`.
Tween AnimateNumber(Text& text, double from, double to, std::function<std::string(double)> format,
                    float duration = .5f);
