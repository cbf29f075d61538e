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
    float Offset() const { return offset; }
    void SetOffset(float to);
    // Moves there, or as far as it goes.
    void GlideTo(float to, float seconds = .3f);
    // Moves until this part of what it holds is seen.
    void Show(const Object& part, float seconds = .3f);
    // Moves until this part stands `margin` pixels from the start of the view, or as far as it goes.
    void BringChildIntoView(const Object& part, float margin = 0, float seconds = .3f);
    // The last offset; the first is 0 if there is no reason for another one.
    float End() { return Range().Last; }

    void OnDown(const Finger&) override;
    void OnMove(const Finger&) override;
    void OnUp(const Finger&, bool here) override;
    bool IsFeltBlindly() const override { return true; }
    bool TakesOver(const Finger&) override;

protected:
    struct Limits {
        float First, Last;
    };
    virtual Limits Range();
    // Where it comes to rest when a finger lets go.
    virtual void ComeToRest() {}

    void OnWake() override;
    void OnEnable() override { GlideTo(0, 0); }
    void OnDisable() override { dragged = false; }
    void Update() override;

    Box& View() const { return *Get<Box>(); }
    // How far the middle of a part lies from the middle of the view if nothing is scrolled.
    float PlaceOf(const Object& part);

    float speed = 0;  // pixels a second

private:
    float Along(Vec v) const { return Across ? v.X : v.Y; }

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

    int Page() const { return page; }
    int Pages();
    void ShowPage(int index, float seconds = .3f);

protected:
    void OnWake() override;
    void OnEnable() override { ShowPage(page, 0); }
    void Update() override;
    Limits Range() override;
    void ComeToRest() override;

private:
    Object* Row() const;
    void Fade();
    int page = 0, pages = 0;
};
