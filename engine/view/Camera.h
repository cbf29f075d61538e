#pragma once
#include "engine/screen/Box.h"
#include "engine/world/Tween.h"

// The eye on the world. Whom it follows stands in the middle of what panels and the player's thumb leave free, or
// nearer to its border where the field ends; a field that is small enough stands there whole.
class Camera : public Component {
public:
    float Size = 9.6f;  // half of the height that is seen, in world units
    bool Fair = false;  // nobody sees further to the sides than up and down on a phone: a wide window is nearer
    FIELDS(Size, Fair)

    Padding CoveredMargins;  // what lies over the world at the sides of the screen, in pixels of the reference screen
    Rect FieldBounds;        // where the battle takes place; its "bottom" is above. It has no end if this is empty

    // From now on, and at once.
    void Follow(Object& target);
    // Glides to somebody else, and follows him until the hold is given back.
    Hold LookAt(Object& target);
    // Flies to a place, stays so many seconds and comes back.
    void FlyToAndBack(Point position, float flyDuration, float returnDuration, float stayDuration) {
        Run(FlyToAndBackRoutine(position, flyDuration, returnDuration, stayDuration));
    }

    Tween AnimateSize(float size, Motion motion = {});
    // Trembles by so many units, less and less.
    void Shake(float distance, float duration = .3f);

    // The part of the world that is seen, and what of it nothing lies over; their "bottom" is above.
    Rect GetVisibleArea() const;
    Rect GetUncoveredArea() const;
    // The part of the reference screen that shows the world. What a very wide window has beside it stays dark.
    Rect GetViewport() const;
    // Where the world lies on the reference screen: Out tells the pixel of a place, In the place under a finger.
    Transform GetWorldToScreen() const;

    // The one that shows the world now; nothing if there is none.
    static Camera* S();

protected:
    void OnEnable() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    Routine FlyToAndBackRoutine(Point position, float flyDuration, float returnDuration, float stayDuration);
    float GetPixelsPerUnit() const;
    Point GetPositionFor(Point target) const;

    Ref<Object> followed, lookedAt;
    HeldFlag flying;
    Vec shaken;
};
