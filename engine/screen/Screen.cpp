#include "engine/screen/Screen.h"

#include <algorithm>
#include <optional>

#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Touch.h"
#include "engine/screen/TouchTransparent.h"
#include "engine/screen/Visual.h"

COMPONENT(Screen)

namespace {
constexpr Rect everywhere{-1e6f, -1e6f, 2e6f, 2e6f};
std::vector<Screen*> screens;  // that are on

// Walks a tree of boxes and notes what is to be seen.
void Gather(Object& o, const VisibleBox& above, std::vector<VisibleBox>& seen, bool leaving) {
    Box* box = o.Get<Box>();
    VisibleBox now = above;
    if (box) {
        now.Source = box;
        now.Tint.A *= box->Alpha;
        now.Grey |= box->Grey;
        if (box->Order) now.Order = box->Order;
        if (box->IsClosing && !leaving) return;
        if (now.Tint.A <= 0 || now.ToScreen.GetScale() == 0) return;
        seen.push_back(now);
        if (box->Mask) now.ClipArea = now.GetScreenBounds().Intersection(now.ClipArea);
    }
    for (auto& child : o.Children()) {
        if (!child->IsSelfActive()) continue;
        VisibleBox inside = now;
        inside.ToScreen =
            now.ToScreen * Transform::Create({child->Position.X, -child->Position.Y}, child->Scale, -child->Rotation);
        Gather(*child, inside, seen, leaving);
    }
}

bool IsSeenOnly(const Object* o) {
    for (; o; o = o->Parent())
        for (auto& c : o->Components())
            if (auto* shown = c->As<TouchTransparent>(); shown && shown->IsTouchTransparent()) return true;
    return false;
}

bool HasSomethingToTouch(Box& box) {
    if (box.Touch) return true;
    for (auto& c : box.Owner().Components()) {
        if (!c->IsActive()) continue;
        if (c->As<Touchable>()) return true;
        if (auto* v = c->As<Visual>(); v && v->BlocksTouches()) return true;
    }
    return false;
}

Box* TopAt(Point pixel, bool (*isMeant)(Box&)) {
    auto all = Screens::GetVisibleBoxes();
    for (size_t i = all.size(); i-- > 0;)
        if (all[i].ClipArea.Contains(pixel) && all[i].GetLocalArea().Contains(all[i].ToScreen.ApplyInverse(pixel)) &&
            isMeant(*all[i].Source))
            return all[i].Source;
    return nullptr;
}

void DrawAll(const std::vector<VisibleBox>& all) {
    std::optional<Renderer::ClipScope> clip;
    Rect cut = everywhere;
    Vec size = Screen::Size();
    Rect near = Rect{0, 0, size.X, size.Y}.Inset(-100);  // shadows reach in from outside
    for (auto& seen : all) {
        if (seen.ClipArea.IsEmpty() || seen.GetScreenBounds().Inset(-1).Intersection(near).IsEmpty()) continue;
        if (seen.ClipArea != cut) {
            clip.reset();
            if (seen.ClipArea != everywhere) clip.emplace(seen.ClipArea);
            cut = seen.ClipArea;
        }
        auto& visuals = seen.Source->GetVisuals();
        if (visuals.empty()) continue;
        Renderer::TransformScope within(seen.ToScreen, seen.Tint);
        for (Visual* v : visuals) {
            if (!v->IsActive()) continue;
            v->DrawShadow(seen.GetLocalArea());
            v->Draw(seen.GetLocalArea(), seen.Grey);
        }
    }
}
}  // namespace

void Screen::OnEnable() { screens.push_back(this); }
void Screen::OnDisable() { std::erase(screens, this); }

Vec Screen::Size() { return Renderer::GetScreenSize(); }
Point Screen::ToWorld(Point pixel) {
    Vec away = pixel - Point() - Size() / 2;
    return {away.X / PixelsPerUnit, -away.Y / PixelsPerUnit};
}

Rect VisibleBox::GetScreenBounds() const {
    Vec size = Source->GetLayoutSize(), x = ToScreen.XAxis * size.X, y = ToScreen.YAxis * size.Y;
    return Rect::FromCenter(ToScreen.Origin, {std::fabs(x.X) + std::fabs(y.X), std::fabs(x.Y) + std::fabs(y.Y)});
}

bool VisibleBox::Covers(const VisibleBox& other) const {
    Rect sheet = GetScreenBounds().Intersection(ClipArea),
         area = other.GetScreenBounds().Intersection(other.ClipArea).Inset(1);
    return sheet.Contains({area.X, area.Y}) && sheet.Contains({area.MaxX(), area.MaxY()}) &&
           !IsInSubtree(&Source->Owner(), other.Source->Owner());
}

std::vector<VisibleBox> Screens::GetVisibleBoxes(bool includeClosing) {
    std::vector<VisibleBox> seen;
    for (Screen* screen : screens) {
        Object& o = screen->Owner();
        if (Box* box = o.Get<Box>()) box->UpdateLayout();
        else
            for (auto& child : o.Children())
                if (Box* inside = child->Get<Box>()) inside->UpdateLayout();
        Gather(o, {nullptr, Transform::Create(Point() + Screen::Size() / 2), everywhere, {}, false, 0}, seen,
               includeClosing);
    }
    std::stable_sort(seen.begin(), seen.end(), [](auto& a, auto& b) { return a.Order < b.Order; });
    return seen;
}

std::optional<VisibleBox> Screens::FindVisibleBox(const Object& object) {
    for (auto& seen : GetVisibleBoxes())
        if (&seen.Source->Owner() == &object) return seen;
    return {};
}

bool Screens::BlocksTouches(Box& box) { return HasSomethingToTouch(box) && !IsSeenOnly(&box.Owner()); }

Touchable* Screens::FindTouchable(const Object* object) {
    for (; object; object = object->Parent())
        for (auto& c : object->Components())
            if (auto* t = c->As<Touchable>(); t && c->IsActive()) return t;
    return nullptr;
}

Box* Screens::FindBoxAt(Point pixel) { return TopAt(pixel, BlocksTouches); }

bool Screens::HasOverlayAt(Point pixel) { return TopAt(pixel, HasSomethingToTouch) != FindBoxAt(pixel); }

bool Screens::IsCovered(const Object& object) { return IsCovered(object, BlocksTouches); }

bool Screens::IsCovered(const Object& object, const std::function<bool(Box&)>& predicate) {
    auto all = GetVisibleBoxes();
    auto own =
        std::ranges::find_if(all, [&object](const VisibleBox& seen) { return &seen.Source->Owner() == &object; });
    if (own == all.end()) return true;
    return std::any_of(own + 1, all.end(),
                       [&](const VisibleBox& above) { return above.Covers(*own) && predicate(*above.Source); });
}

void Screens::Draw() { DrawAll(GetVisibleBoxes(true)); }

void Screens::Draw(Box& top) {
    std::vector<VisibleBox> seen;
    top.UpdateLayout();
    Gather(top.Owner(), {nullptr, {}, everywhere, {}, false, 0}, seen, true);
    DrawAll(seen);
}
