// A view whose content can be scrolled. ScrollTouch.cpp moves the content when the player touches it.
#include "engine/screen/Scroll.h"

COMPONENT(Scroll);

void Scroll::OnWake() {
    GetView().Mask = true;
    GetView().Align = Across ? Side::Left : Side::Top;
}

Scroll::OffsetRange Scroll::GetOffsetRange() {
    Vec viewSize = GetView().GetLayoutSize() - GetView().Pad.GetTotalSize();
    return {0, std::max(0.f, ProjectOntoScrollAxis(GetView().GetContentSize() - viewSize))};
}

void Scroll::SetOffset(float newOffset) {
    offset = newOffset;
    GetView().ScrollOffset = Across ? Vec{offset, 0} : Vec{0, offset};
    GetView().UpdateLayout();
}

void Scroll::ScrollTo(float targetOffset, float duration) {
    GetView().UpdateLayout();  // the caller may have just added content
    auto [min, max] = GetOffsetRange();
    const float endOffset = std::clamp(targetOffset, min, max);
    animation.Stop();
    speed = 0;
    isDragged = false;  // a finger that still touches the view has to start a new drag
    if (duration <= 0) {
        SetOffset(endOffset);
        return;
    }
    const Motion motion{.Seconds = duration, .Curve = Ease::OutCubic, .RealTime = true};
    animation = Animate(Owner(), motion, [this, startOffset = offset, endOffset](float progress) {
        SetOffset(Lerp(startOffset, endOffset, progress));
    });
}

float Scroll::GetOffsetToCenter(const Object& child) {
    Vec position;
    for (const Object* object = &child; object && object != &Owner(); object = object->Parent())
        position += {object->Position.X, -object->Position.Y};
    return ProjectOntoScrollAxis(position) + offset;
}

void Scroll::ScrollIntoView(const Object& child, float duration) {
    GetView().UpdateLayout();
    Box* box = child.GetComponent<Box>();
    float viewLength = ProjectOntoScrollAxis(GetView().GetLayoutSize());
    float childLength = box ? ProjectOntoScrollAxis(box->GetLayoutSize()) : 0;
    float centeredOffset = GetOffsetToCenter(child);
    // The maximum distance of the child from the center of the view.
    float maxDistance = std::max(0.f, (viewLength - childLength) / 2);
    ScrollTo(std::clamp(offset, centeredOffset - maxDistance, centeredOffset + maxDistance), duration);
}

void Scroll::ScrollChildToStart(const Object& child, float margin, float duration) {
    GetView().UpdateLayout();
    float viewLength = ProjectOntoScrollAxis(GetView().GetLayoutSize());
    float childLength = ProjectOntoScrollAxis(child.GetComponent<Box>()->GetLayoutSize());
    ScrollTo(GetOffsetToCenter(child) + (viewLength - childLength) / 2 - margin, duration);
}
