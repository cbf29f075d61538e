#pragma once
#include "engine/screen/Box.h"
#include "engine/world/Tween.h"

// Shows a part of the world. The camera follows a target. The target is shown in the center of the area that panels and
// the player's thumb leave free. Near the edge of the battlefield, the camera stops moving, so that less of the outside
// is visible. Then the target is shown off-center.
class Camera : public Component {
public:
    float Size = 9.6f;  // half of the visible height, in world units
    // Whether to zoom in if the window is wider than high, so that no window shows more of the world than a phone.
    bool ZoomsInWideWindow = false;
    FIELDS(Size, ZoomsInWideWindow)

    Padding CoveredMargins;  // parts of the screen that panels cover, in reference pixels (see Renderer.h)
    Rect FieldBounds;        // area of the battlefield in world units; empty = unlimited

    // Moves the camera to the target immediately, then follows the target.
    void Follow(Object& target);
    // Follows another target until the hold is released. The camera moves smoothly to the target.
    ScopedHold FollowTemporarily(Object& target);
    // The parts of a flight, in seconds.
    struct FlightDurations {
        float FlyThere = 0, Stay = 0, FlyBack = 0;
    };
    // Moves the camera to `position`, and then back to the target of Follow().
    void FlyToAndBack(Point position, FlightDurations durations) { Run(FlyToAndBackRoutine(position, durations)); }

    Tween AnimateSize(float size, Motion motion = {});
    // Shakes the view. `amplitude` is the initial amplitude in world units.
    void Shake(float amplitude, float duration = .3f);

    // Returns the visible part of the world. GetUnobstructedArea() excludes the parts that panels cover.
    Rect GetVisibleArea() const;
    Rect GetUnobstructedArea() const;
    // Returns the part of the screen that shows the world, in reference pixels (see Renderer.h). The sides of a very
    // wide window stay dark.
    Rect GetViewport() const;
    // Returns the transform from world positions to reference pixels on the screen (see Renderer.h).
    Transform GetWorldToScreenTransform() const;

    // Returns the current camera, or nullptr if there is none.
    static Camera* GetCurrent();

protected:
    void OnEnable() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    Routine FlyToAndBackRoutine(Point position, FlightDurations durations);
    void MoveCloserTo(const Object& target);
    float GetPixelsPerUnit() const;
    Point GetPositionToShow(Point target) const;

    Ref<Object> mainTarget, temporaryTarget;
    HeldFlag isFlying;
    Vec shakeOffset;
};
