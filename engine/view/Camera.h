#pragma once
#include "engine/world/Object.h"
#include "engine/world/Tween.h"

// The eye on the world. It glides to the middle of whom it follows and stays inside its bounds; while it follows
// nobody, others may move it.
class Camera : public Component {
public:
    struct Target {
        Ref<Object> Who;
        Vec Weight{1, 1};  // beside the others, for each way of its own
        Vec Offset;
    };

    float Size = 9.6f;  // half of the height that is seen, in world units
    float Glide = 8;    // how eagerly it follows; 0 keeps to its targets exactly
    bool Fair = false;  // nobody sees further to the sides than up and down on a phone: a wide window is nearer
    Rect Bounds;        // nothing outside is seen; none if empty
    FIELDS(Size, Glide, Fair)

    std::vector<Target> Targets;
    Reasons Loose;
    void Follow(Object& who, Vec weight = {1, 1}, Vec offset = {});
    // Goes to its targets at once.
    void Jump();
    // Flies to somebody, stays so many seconds and comes back.
    void Visit(Object& who, float go, float back, float stay) { Run(Visiting(&who, go, back, stay)); }

    Tween SizeTo(float size, Motion m = {});
    // Trembles by so many units, less and less.
    void Tremble(float units, float seconds = .3f);

    // The part of the world that is seen; its "bottom" is above.
    Rect Seen() const;
    // Where the world lies on the reference screen: Out tells the pixel of a place, In the place under a finger.
    Space OnScreen() const;

    // The one that shows the world now; nothing if there is none.
    static Camera* S();

protected:
    void OnEnable() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    void Approach();
    Routine Visiting(Ref<Object> who, float go, float back, float stay);
    float HalfHeight() const;
    Point Goal() const;
    Point Kept(Point middle) const;

    Vec shaken;
    bool arrived = false;  // it begins where its first targets are
};
