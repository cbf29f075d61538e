#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"

// Animations for objects on screens. They continue while the game is paused.

// Scales its object up each time it is enabled.
class PopIn : public Component {
public:
    float From = .7f;  // initial scale
    float Seconds = .25f;
    float Delay = 0;    // seconds before the start; the object is hidden until then
    std::string Sound;  // sound at the start; empty = silent
    FIELDS(From, Seconds, Delay, Sound)

protected:
    // Sets the scale and opacity for a point of the animation, from 0 to 1.
    void ApplyProgress(float progress);
    void OnWake() override { normalScale = Owner().Scale; }
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class PopOut;
    Vec normalScale;
    Tween animation;
};

// Hides its object with an animation. All PopIn components in the object shrink, and the whole object fades out. The
// object ignores touches during the animation.
class PopOut : public Component {
public:
    float Seconds = .15f;
    int Order = 0;  // drawing order during the animation, see Box::Order; 0 = unchanged
    FIELDS(Seconds, Order)

    // Starts the animation, and disables the object when it ends.
    void HideWithAnimation();

protected:
    void OnDisable() override;

private:
    void ShrinkAndFade(float progress);
    void StopOpeningAnimations();
    void SetTemporaryDrawingOrder(Box& box);
    Tween animation;
    int previousDrawingOrder = 0;  // drawing order of the box before the animation
};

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
