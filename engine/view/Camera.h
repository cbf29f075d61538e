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

    Padding Covered;  // what lies over the world at the sides of the screen, in pixels of the reference screen
    Rect Field;       // where the battle takes place; its "bottom" is above. It has no end if this is empty

    // From now on, and at once.
    void Follow(Object& who);
    // Glides to somebody else, and follows him until the hold is given back.
    Hold LookAt(Object& who);
    // Flies to a place, stays so many seconds and comes back.
    void Visit(Point where, float go, float back, float stay) { Run(Visiting(where, go, back, stay)); }

    Tween SizeTo(float size, Motion m = {});
    // Trembles by so many units, less and less.
    void Tremble(float units, float seconds = .3f);

    // The part of the world that is seen, and what of it nothing lies over; their "bottom" is above.
    Rect Seen() const;
    Rect Clear() const;
    // The part of the reference screen that shows the world. What a very wide window has beside it stays dark.
    Rect Window() const;
    // Where the world lies on the reference screen: Out tells the pixel of a place, In the place under a finger.
    Space OnScreen() const;

    // The one that shows the world now; nothing if there is none.
    static Camera* S();

protected:
    void OnEnable() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    Routine Visiting(Point where, float go, float back, float stay);
    float PixelsPerWorldUnit() const;
    Point PlaceFor(Point who) const;

    Ref<Object> followed, lookedAt;
    Reasons flying;
    Vec shaken;
};
