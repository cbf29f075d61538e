#pragma once
#include "engine/screen/Box.h"
#include "engine/screen/Touch.h"
#include "engine/world/Callback.h"
#include "engine/world/Tween.h"

// A view whose content can be scrolled. It returns to the start each time it is enabled.
//
//     sr        scroll fill top=130
//       items   column gap=10
class Scroll : public Component, public Touchable {
public:
    bool Across = false;  // scrolls horizontally instead of vertically
    FIELDS(Across)

    // Returns the scrolled distance from the start, in pixels.
    float GetOffset() const { return offset; }
    void SetOffset(float offset);
    // Scrolls to this offset, clamped to the possible range.
    void ScrollTo(float offset, float duration = .3f);
    // Scrolls only as far as needed to make the whole child visible.
    void ScrollIntoView(const Object& child, float duration = .3f);
    // Scrolls until the distance between the start of the view and the child is `margin` pixels, or as far as possible.
    void ScrollChildToStart(const Object& child, float margin = 0, float duration = .3f);
    // Returns the largest possible offset.
    float GetMaxOffset() { return GetOffsetRange().Max; }

    void OnFingerDown(const Finger&) override;
    void OnFingerMove(const Finger&) override;
    void OnFingerUp(const Finger&, bool isTap) override;
    bool AcceptsTouchImmediately() const override { return true; }
    bool ShouldCaptureFinger(const Finger&) override;

protected:
    struct OffsetRange {
        float Min, Max;
    };
    virtual OffsetRange GetOffsetRange();
    // Called when the player releases the content. Subclasses can scroll to a final position.
    virtual void SnapAfterDrag() {}

    void OnWake() override;
    void OnEnable() override { ScrollTo(0, 0); }
    void OnDisable() override { isDragged = false; }
    void Update() override;

    Box& GetView() const { return *GetComponent<Box>(); }
    // Returns the offset at which the child is in the center of the view.
    float GetOffsetToCenter(const Object& child);

    float speed = 0;  // pixels per second

private:
    void StartDrag(Point fingerPosition);
    void MeasureDragSpeed();
    void GlideAfterDrag();
    float ProjectOntoScrollAxis(Vec vec) const { return Across ? vec.X : vec.Y; }

    float offset = 0;
    float previousOffset = 0;  // offset in the previous step of a drag
    float dragStartOffset = 0;
    Point dragStart;  // position of the finger at the start of the drag
    bool isDragged = false;
    Tween animation;
};

// A horizontal view that always stops with one page in the center. Its pages are the children of the row in it.
//
//     zones     magnetic size=1080x760
//       pages   row
class MagneticScroll : public Scroll {
public:
    Callback<> Turned;   // called when the player has turned to another page
    bool Fades = false;  // fades out pages at the sides, so that a wide view shows only one page
    FIELDS_AFTER(Scroll, Turned, Fades)

    int GetPageIndex() const { return page; }
    int GetPageCount();
    void ShowPage(int pageIndex, float duration = .3f);

protected:
    void OnWake() override;
    void OnEnable() override { ShowPage(page, 0); }
    void Update() override;
    OffsetRange GetOffsetRange() override;
    void SnapAfterDrag() override;

private:
    Object* GetPageContainer() const;
    int FindNearestPage();
    void UpdatePageOpacity();
    int page = 0;
    int pageCount = 0;  // number of pages in the previous step
};
