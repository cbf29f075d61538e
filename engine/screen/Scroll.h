#pragma once
#include "engine/screen/Box.h"
#include "engine/screen/Touch.h"
#include "engine/world/Callback.h"
#include "engine/world/Tween.h"

// Shows a part of what it holds, which a finger moves. Whenever it opens, it stands at its start.
//
//     sr        scroll fill top=130
//       items   column gap=10
class Scroll : public Component, public Touchable {
public:
    bool Across = false;  // from left to right, not down
    FIELDS(Across)

    // How far what it holds is moved, in pixels from its start.
    float GetOffset() const { return offset; }
    void SetOffset(float offset);
    // Moves there, or as far as it goes.
    void ScrollTo(float offset, float duration = .3f);
    // Moves until this part of what it holds is seen.
    void ScrollIntoView(const Object& child, float duration = .3f);
    // Moves until this part stands `margin` pixels from the start of the view, or as far as it goes.
    void BringChildIntoView(const Object& child, float margin = 0, float duration = .3f);
    // The last offset; the first is 0 if there is no reason for another one.
    float GetMaxOffset() { return GetLimits().Max; }

    void OnDown(const Finger&) override;
    void OnMove(const Finger&) override;
    void OnUp(const Finger&, bool isTap) override;
    bool AcceptsTouchBeforeSeen() const override { return true; }
    bool TakesOver(const Finger&) override;

protected:
    struct Limits {
        float Min, Max;
    };
    virtual Limits GetLimits();
    // Where it comes to rest when a finger lets go.
    virtual void SnapAfterDrag() {}

    void OnWake() override;
    void OnEnable() override { ScrollTo(0, 0); }
    void OnDisable() override { dragged = false; }
    void Update() override;

    Box& GetView() const { return *Get<Box>(); }
    // How far the middle of a part lies from the middle of the view if nothing is scrolled.
    float GetOffsetOf(const Object& child);

    float speed = 0;  // pixels a second

private:
    float GetScrollAxis(Vec vec) const { return Across ? vec.X : vec.Y; }

    float offset = 0, start = 0, before = 0;
    Point grabbed;
    bool dragged = false;
    Tween gliding;
};

// Stands still only with one page in the middle. Pages are the parts of the row in it.
//
//     zones     magnetic size=1080x760
//       pages   row
class MagneticScroll : public Scroll {
public:
    Callback<> Turned;   // a finger has turned to another page
    bool Fades = false;  // pages fade before they reach the place of the next one: in a wide view one stands alone
    FIELDS_AFTER(Scroll, Turned, Fades)

    int GetPage() const { return page; }
    int GetPageCount();
    void ShowPage(int index, float duration = .3f);

protected:
    void OnWake() override;
    void OnEnable() override { ShowPage(page, 0); }
    void Update() override;
    Limits GetLimits() override;
    void SnapAfterDrag() override;

private:
    Object* GetRow() const;
    void FadePages();
    int page = 0, pages = 0;
};
