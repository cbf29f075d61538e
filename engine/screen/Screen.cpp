#include "engine/screen/Screen.h"

#include <algorithm>
#include <optional>

#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Touch.h"
#include "engine/screen/TouchTransparent.h"
#include "engine/screen/Visual.h"

COMPONENT(Screen);

namespace {
constexpr Rect Unclipped{-1e6f, -1e6f, 2e6f, 2e6f};
std::vector<Screen*> screens;  // enabled screens

enum class ClosingBoxMode { Skip, Include };  // what to do with boxes whose closing animation is running

// Returns the state that a child inherits from its parent.
VisibleBox GetInheritedState(const VisibleBox& parent, const Object& child) {
    const Point position{child.Position.X, -child.Position.Y};
    VisibleBox inherited = parent;
    inherited.ToScreen = parent.ToScreen * Transform::Create(position, child.Scale, -child.Rotation);
    return inherited;
}

// Adds an object and its children to `result`, from back to front. `inherited` contains the state that the object
// inherits.
void CollectVisibleBoxes(Object& object, const VisibleBox& inherited, ClosingBoxMode closingBoxMode,
                         std::vector<VisibleBox>& result) {
    VisibleBox current = inherited;
    if (Box* box = object.GetComponent<Box>()) {
        if (box->IsClosing && closingBoxMode == ClosingBoxMode::Skip) return;
        current.SourceBox = box;
        current.Tint.A *= box->Alpha;
        current.Grey |= box->Grey;
        if (box->Order) current.Order = box->Order;
        const bool isInvisible = current.Tint.A <= 0 || current.ToScreen.GetAverageScale() == 0;
        if (isInvisible) return;
        result.push_back(current);
        if (box->Mask) current.ClipArea = current.GetScreenBounds().Intersection(current.ClipArea);
    }
    for (auto& child : object.Children())
        if (child->IsSelfActive())
            CollectVisibleBoxes(*child, GetInheritedState(current, *child), closingBoxMode, result);
}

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

void DrawVisuals(const VisibleBox& box) {
    const std::vector<Visual*>& visuals = box.SourceBox->GetVisuals();
    if (visuals.empty()) return;
    Renderer::TransformScope transform(box.ToScreen, box.Tint);
    for (Visual* visual : visuals) {
        if (!visual->IsActive()) continue;
        visual->DrawShadow(box.GetLocalArea());
        visual->Draw(box.GetLocalArea(), box.Grey);
    }
}

// Whether a part of the box or of its shadow can be on the screen.
bool IsNearScreen(const VisibleBox& box) {
    constexpr float maxShadowSize = 100;
    constexpr float minLineWidth = 1;  // for boxes without a width or height
    const Rect screenArea{0, 0, Screen::Size().X, Screen::Size().Y};
    const Rect bounds = box.GetScreenBounds().Expanded(minLineWidth);
    return !box.ClipArea.IsEmpty() && !bounds.Intersection(screenArea.Expanded(maxShadowSize)).IsEmpty();
}

// Clips all drawing to an area until the area changes or this object is destroyed.
class Clipping {
public:
    void SetArea(const Rect& newArea) {
        if (newArea == area) return;
        area = newArea;
        scope.reset();
        const bool isClipped = area != Unclipped;
        if (isClipped) scope.emplace(area);
    }

private:
    Rect area = Unclipped;
    std::optional<Renderer::ClipScope> scope;
};

void DrawBoxes(const std::vector<VisibleBox>& boxes) {
    Clipping clipping;
    for (const VisibleBox& box : boxes) {
        if (!IsNearScreen(box)) continue;
        clipping.SetArea(box.ClipArea);
        DrawVisuals(box);
    }
}

// Returns the state that the root box of a tree inherits: not clipped, opaque and in color.
VisibleBox MakeRootState(const Transform& toScreen) {
    return {.SourceBox = nullptr, .ToScreen = toScreen, .ClipArea = Unclipped, .Tint = {}, .Grey = false, .Order = 0};
}

// Updates the layout of an enabled screen. Its root may have a box, or several children with boxes.
void UpdateLayout(Object& root) {
    if (Box* rootBox = root.GetComponent<Box>()) {
        rootBox->UpdateLayout();
        return;
    }
    for (auto& child : root.Children())
        if (Box* childBox = child->GetComponent<Box>()) childBox->UpdateLayout();
}

// Updates the layout of all screens and returns their visible boxes, from back to front.
std::vector<VisibleBox> LayOutScreensAndGetBoxes(ClosingBoxMode closingBoxMode) {
    const Point screenCenter = Point() + Screen::Size() / 2;
    const Transform fromCenterToCorner = Transform::Create(screenCenter);
    std::vector<VisibleBox> boxes;
    for (Screen* screen : screens) {
        UpdateLayout(screen->Owner());
        CollectVisibleBoxes(screen->Owner(), MakeRootState(fromCenterToCorner), closingBoxMode, boxes);
    }
    std::ranges::stable_sort(boxes, {}, &VisibleBox::Order);
    return boxes;
}
}  // namespace

void Screen::OnEnable() { screens.push_back(this); }
void Screen::OnDisable() { std::erase(screens, this); }

Vec Screen::Size() { return Renderer::GetScreenSize(); }
Point Screen::ToWorld(Point pixel) {
    Vec offset = pixel - Point() - Size() / 2;
    return {offset.X / PixelsPerUnit, -offset.Y / PixelsPerUnit};
}

Rect VisibleBox::GetScreenBounds() const {
    Vec size = SourceBox->GetLayoutSize(), x = ToScreen.XAxis * size.X, y = ToScreen.YAxis * size.Y;
    return Rect::FromCenter(ToScreen.Origin, {std::fabs(x.X) + std::fabs(y.X), std::fabs(x.Y) + std::fabs(y.Y)});
}

bool VisibleBox::Covers(const VisibleBox& other) const {
    constexpr float tolerance = 1;
    Rect ownArea = GetScreenBounds().Intersection(ClipArea);
    Rect otherArea = other.GetScreenBounds().Intersection(other.ClipArea).Inset(tolerance);
    return ownArea.Contains({otherArea.X, otherArea.Y}) && ownArea.Contains({otherArea.MaxX(), otherArea.MaxY()}) &&
           !IsInSubtree(&SourceBox->Owner(), other.SourceBox->Owner());
}

std::vector<VisibleBox> Screens::GetVisibleUiBoxes() { return LayOutScreensAndGetBoxes(ClosingBoxMode::Skip); }

std::optional<VisibleBox> Screens::FindVisibleUiBox(const Object& object) {
    for (auto& box : GetVisibleUiBoxes())
        if (&box.SourceBox->Owner() == &object) return box;
    return {};
}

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

void Screens::DrawAllScreens() { DrawBoxes(LayOutScreensAndGetBoxes(ClosingBoxMode::Include)); }

void Screens::DrawUiBoxInWorld(Box& root) {
    root.UpdateLayout();
    std::vector<VisibleBox> boxes;
    CollectVisibleBoxes(root.Owner(), MakeRootState({}), ClosingBoxMode::Include, boxes);
    DrawBoxes(boxes);
}
