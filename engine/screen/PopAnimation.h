#pragma once
#include "engine/screen/Box.h"
#include "engine/world/Tween.h"

// Animations that show and hide objects on screens. They continue while the game is paused.

// Scales its object up each time it is enabled.
class PopIn : public Component {
public:
    float From = .7f;  // initial scale
    float Seconds = .25f;
    float Delay = 0;    // seconds before the start; the object is hidden until then
    std::string Sound;  // sound at the start; empty = silent
    FIELDS(From, Seconds, Delay, Sound)

    // Sets the scale and opacity for a point of the animation, from 0 to 1. PopOut also uses it, to shrink the object.
    void ApplyProgress(float progress);
    // Returns the scale of the object after the animation.
    Vec GetNormalScale() const { return normalScale; }
    // Stops the animation at its current point.
    void StopAnimation() { animation.Stop(); }

protected:
    void OnWake() override { normalScale = Owner().Scale; }
    void OnEnable() override;
    void OnDisable() override;

private:
    Vec normalScale;  // scale that the template sets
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

    Tween animation;
    int previousDrawingOrder = 0;  // drawing order of the box before the animation
};
