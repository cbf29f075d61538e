// Which boxes receive touches, and which boxes cover others.
#include "engine/screen/Screen.h"

#include <algorithm>
#include <ranges>

#include "engine/screen/Touch.h"
#include "engine/screen/TouchTransparent.h"
#include "engine/screen/Visual.h"

namespace {
// Whether the object or one of its parents ignores touches.
bool IsTouchTransparent(const Object* object) {
    for (; object; object = object->Parent())
        for (auto& component : object->Components()) {
            auto* transparent = component->As<TouchTransparent>();
            if (transparent && transparent->IsTouchTransparent()) return true;
        }
    return false;
}

bool BlocksTouchesItself(Component& component) {
    if (!component.IsActive()) return false;
    auto* visual = component.As<Visual>();
    return component.As<Touchable>() || (visual && visual->BlocksTouches());
}

bool HasTouchableContent(Box& box) {
    return box.Touch || std::ranges::any_of(box.Owner().Components(),
                                            [](auto& component) { return BlocksTouchesItself(*component); });
}

// Returns the topmost box at this pixel that satisfies `predicate`, or nullptr.
Box* FindTopmostBox(Point pixel, bool (*predicate)(Box&)) {
    auto boxes = Screens::GetVisibleUiBoxes();
    for (const VisibleBox& box : std::views::reverse(boxes)) {
        bool isHit = box.ClipArea.Contains(pixel) && box.GetLocalArea().Contains(box.ToScreen.ApplyInverse(pixel));
        if (isHit && predicate(*box.SourceBox)) return box.SourceBox;
    }
    return nullptr;
}
}  // namespace

bool Screens::BlocksTouches(Box& box) { return HasTouchableContent(box) && !IsTouchTransparent(&box.Owner()); }

Touchable* Screens::FindTouchableInParents(const Object* object) {
    for (; object; object = object->Parent())
        for (auto& component : object->Components()) {
            auto* touchable = component->As<Touchable>();
            if (touchable && component->IsActive()) return touchable;
        }
    return nullptr;
}

Box* Screens::FindTopmostBoxAt(Point pixel) { return FindTopmostBox(pixel, BlocksTouches); }

bool Screens::HasOverlayAt(Point pixel) {
    return FindTopmostBox(pixel, HasTouchableContent) != FindTopmostBoxAt(pixel);
}

bool Screens::IsCovered(const Object& object) { return IsCovered(object, BlocksTouches); }

bool Screens::IsCovered(const Object& object, const std::function<bool(Box&)>& canBoxCover) {
    auto boxes = GetVisibleUiBoxes();
    auto own = std::ranges::find_if(boxes, [&](const VisibleBox& box) { return &box.SourceBox->Owner() == &object; });
    if (own == boxes.end()) return true;
    return std::any_of(own + 1, boxes.end(),
                       [&](const VisibleBox& above) { return above.Covers(*own) && canBoxCover(*above.SourceBox); });
}
