#pragma once
#include "engine/screen/Box.h"
#include "engine/world/Tween.h"

// Shows a part of the world. It keeps its target in the center of the area that panels and the player's thumb do not
// cover. Near the edge of the battlefield, the target moves away from the center, so that less of the outside is
// visible.
class Camera : public Component {
public:
    float Size = 9.6f;  // half of the visible height, in world units
    bool Fair = false;  // zooms in if the window is wider than high, so that no window shows more than a phone
    FIELDS(Size, Fair)

    Padding CoveredMargins;  // margins that panels cover, in pixels of the reference screen
    Rect FieldBounds;        // the battlefield, in world units; empty = unlimited

    // Moves to the target at once and follows it.
    void Follow(Object& target);
    // Follows another target until the hold is released. The camera moves there smoothly.
    Hold LookAt(Object& target);
    // Moves to a position, stays there for `stayDuration` seconds and returns.
    void FlyToAndBack(Point position, float flyDuration, float returnDuration, float stayDuration) {
        Run(FlyToAndBackRoutine(position, flyDuration, returnDuration, stayDuration));
    }

    Tween AnimateSize(float size, Motion motion = {});
    // Shakes the view. `distance` is the initial amplitude in world units.
    void Shake(float distance, float duration = .3f);

    // Return the visible part of the world, and the part of it that no panel covers.
    Rect GetVisibleArea() const;
    Rect GetUncoveredArea() const;
    // Returns the part of the reference screen that shows the world. In a very wide window, the sides stay dark.
    Rect GetViewport() const;
    // Returns the transform from world positions to pixels of the reference screen.
    Transform GetWorldToScreen() const;

    // Returns the current camera, or nullptr.
    static Camera* S();

protected:
    void OnEnable() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    Routine FlyToAndBackRoutine(Point position, float flyDuration, float returnDuration, float stayDuration);
    float GetPixelsPerUnit() const;
    Point GetPositionFor(Point target) const;

    Ref<Object> mainTarget, temporaryTarget;
    HeldFlag isFlying;
    Vec shakeOffset;
};
