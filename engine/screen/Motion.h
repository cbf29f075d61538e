#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"

// Animations for objects on screens. They continue while the game is paused. PopAnimation.h contains those that show
// and hide an object.

// Returns the horizontal distance from the center of the screen at which a box is completely invisible.
float GetOffscreenDistance(Box& box);

// Moves its object in from outside of the screen each time it is enabled. The parent must be centered on the screen.
class SlideIn : public Component {
public:
    Side From = Side::Left;
    float Seconds = .35f;
    float Delay = 0;
    FIELDS(From, Seconds, Delay)

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override { animation.Stop(); }

private:
    void ApplyProgress(float progress);
    float targetX = 0;
    Tween animation;
};

// Grows and shrinks repeatedly, to attract attention.
class Breathe : public Component {
public:
    float By = .08f;  // maximum growth, as a fraction of the normal size
    float Seconds = .6f;
    FIELDS(By, Seconds)

protected:
    void OnWake() override { normalScale = Owner().Scale; }
    void OnEnable() override;
    void OnDisable() override;

private:
    Vec normalScale;
    Tween animation;
};

// Rotates its object continuously.
class Spin : public Component {
public:
    float Speed = -60;  // degrees per second, counterclockwise
    FIELDS(Speed)

protected:
    void Update() override;
};

// Enlarges an object for a moment, for example to show that it has changed. The scale of the object must be 1.
Tween Pulse(Object& object, float growth = .3f, float duration = .3f);

// Counts from one number to another. `format` returns the text for each number.
Tween AnimateNumber(Text& text, double from, double to, std::function<std::string(double)> format,
                    float duration = .5f);
