#include "engine/screen/Screen.h"

#include <algorithm>
#include <optional>

#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Touch.h"
#include "engine/screen/TouchTransparent.h"
#include "engine/screen/Visual.h"

COMPONENT(Screen)

namespace {
constexpr Rect Unclipped{-1e6f, -1e6f, 2e6f, 2e6f};
std::vector<Screen*> screens;  // enabled screens

// Adds an object and its children to `result`, from back to front. `parent` contains the state that the object
// inherits.
void CollectVisibleBoxes(Object& object, const VisibleBox& parent, std::vector<VisibleBox>& result,
                         bool includeClosing) {
    Box* box = object.GetComponent<Box>();
    VisibleBox current = parent;
    if (box) {
        current.SourceBox = box;
        current.Tint.A *= box->Alpha;
        current.Grey |= box->Grey;
        if (box->Order) current.Order = box->Order;
        if (box->IsClosing && !includeClosing) return;
        if (current.Tint.A <= 0 || current.ToScreen.GetAverageScale() == 0) return;
        result.push_back(current);
        if (box->Mask) current.ClipArea = current.GetScreenBounds().Intersection(current.ClipArea);
    }
    for (auto& child : object.Children()) {
        if (!child->IsSelfActive()) continue;
        VisibleBox inherited = current;
        inherited.ToScreen = current.ToScreen *
                             Transform::Create({child->Position.X, -child->Position.Y}, child->Scale, -child->Rotation);
        CollectVisibleBoxes(*child, inherited, result, includeClosing);
    }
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

bool HasTouchableContent(Box& box) {
    if (box.Touch) return true;
    for (auto& component : box.Owner().Components()) {
        if (!component->IsActive()) continue;
        if (component->As<Touchable>()) return true;
        auto* visual = component->As<Visual>();
        if (visual && visual->BlocksTouches()) return true;
    }
    return false;
}

// Returns the topmost box at this pixel that satisfies `predicate`, or nullptr.
Box* FindTopmostBox(Point pixel, bool (*predicate)(Box&)) {
    auto boxes = Screens::GetVisibleBoxes();
    for (const VisibleBox& box : std::views::reverse(boxes)) {
        bool isHit = box.ClipArea.Contains(pixel) && box.GetLocalArea().Contains(box.ToScreen.ApplyInverse(pixel));
        if (isHit && predicate(*box.SourceBox)) return box.SourceBox;
    }
    return nullptr;
}

void DrawBoxes(const std::vector<VisibleBox>& boxes) {
    constexpr float shadowSize = 100;  // shadows can be visible although their box is not
    std::optional<Renderer::ClipScope> clip;
    Rect currentClipArea = Unclipped;
    Vec size = Screen::Size();
    Rect drawnArea = Rect{0, 0, size.X, size.Y}.Inset(-shadowSize);
    for (auto& box : boxes) {
        if (box.ClipArea.IsEmpty() || box.GetScreenBounds().Inset(-1).Intersection(drawnArea).IsEmpty()) continue;
        if (box.ClipArea != currentClipArea) {
            clip.reset();
            if (box.ClipArea != Unclipped) clip.emplace(box.ClipArea);
            currentClipArea = box.ClipArea;
        }
        auto& visuals = box.SourceBox->GetVisuals();
        if (visuals.empty()) continue;
        Renderer::TransformScope transform(box.ToScreen, box.Tint);
        for (Visual* visual : visuals) {
            if (!visual->IsActive()) continue;
            visual->DrawShadow(box.GetLocalArea());
            visual->Draw(box.GetLocalArea(), box.Grey);
        }
    }
}

// Returns the state that the topmost box of a tree inherits.
VisibleBox MakeRootState(const Transform& toScreen) { return {nullptr, toScreen, Unclipped, {}, false, 0}; }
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

std::vector<VisibleBox> Screens::GetVisibleBoxes(bool includeClosing) {
    std::vector<VisibleBox> boxes;
    for (Screen* screen : screens) {
        Object& root = screen->Owner();
        if (Box* box = root.GetComponent<Box>()) {
            box->UpdateLayout();
        } else {
            for (auto& child : root.Children())
                if (Box* childBox = child->GetComponent<Box>()) childBox->UpdateLayout();
        }
        Transform toScreen = Transform::Create(Point() + Screen::Size() / 2);
        CollectVisibleBoxes(root, MakeRootState(toScreen), boxes, includeClosing);
    }
    std::ranges::stable_sort(boxes, {}, &VisibleBox::Order);
    return boxes;
}

std::optional<VisibleBox> Screens::FindVisibleBox(const Object& object) {
    for (auto& box : GetVisibleBoxes())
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

bool Screens::IsCovered(const Object& object, const std::function<bool(Box&)>& boxFilter) {
    auto boxes = GetVisibleBoxes();
    auto own = std::ranges::find_if(boxes, [&](const VisibleBox& box) { return &box.SourceBox->Owner() == &object; });
    if (own == boxes.end()) return true;
    return std::any_of(own + 1, boxes.end(),
                       [&](const VisibleBox& above) { return above.Covers(*own) && boxFilter(*above.SourceBox); });
}

void Screens::DrawAllScreens() { DrawBoxes(GetVisibleBoxes(true)); }

void Screens::DrawWorldBox(Box& root) {
    std::vector<VisibleBox> boxes;
    root.UpdateLayout();
    CollectVisibleBoxes(root.Owner(), MakeRootState({}), boxes, true);
    DrawBoxes(boxes);
}
