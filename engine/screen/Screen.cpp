#include "engine/screen/Screen.h"

#include <algorithm>
#include <optional>

#include "engine/screen/IsWithin.h"
#include "engine/screen/SeenOnly.h"
#include "engine/screen/Touch.h"
#include "engine/screen/Visual.h"

COMPONENT(Screen)

namespace {
constexpr Rect everywhere{-1e6f, -1e6f, 2e6f, 2e6f};
std::vector<Screen*> screens;  // that are on

// Walks a tree of boxes and notes what is to be seen.
void Gather(Object& o, const SeenBox& above, std::vector<SeenBox>& seen, bool leaving) {
    Box* box = o.Get<Box>();
    SeenBox now = above;
    if (box) {
        now.What = box;
        now.Tint.A *= box->Alpha;
        now.Grey |= box->Grey;
        if (box->Order) now.Order = box->Order;
        if (box->Leaving && !leaving) return;
        if (now.Tint.A <= 0 || now.Place.Zoom() == 0) return;
        seen.push_back(now);
        if (box->Mask) now.Cut = now.Bounds().Common(now.Cut);
    }
    for (auto& child : o.Children()) {
        if (!child->IsOn()) continue;
        SeenBox inside = now;
        inside.Place = now.Place * Space::At({child->Position.X, -child->Position.Y}, child->Scale, -child->Rotation);
        Gather(*child, inside, seen, leaving);
    }
}

bool IsSeenOnly(const Object* o) {
    for (; o; o = o->Parent())
        for (auto& c : o->Components())
            if (auto* shown = c->As<SeenOnly>(); shown && shown->IsSeenOnly()) return true;
    return false;
}

bool HasSomethingToTouch(Box& box) {
    if (box.Touch) return true;
    for (auto& c : box.Owner().Components()) {
        if (!c->IsLive()) continue;
        if (c->As<Touchable>()) return true;
        if (auto* v = c->As<Visual>(); v && v->Covers()) return true;
    }
    return false;
}

Box* TopAt(Point pixel, bool (*isMeant)(Box&)) {
    auto all = Screens::See();
    for (size_t i = all.size(); i-- > 0;)
        if (all[i].Cut.Has(pixel) && all[i].Area().Has(all[i].Place.In(pixel)) && isMeant(*all[i].What))
            return all[i].What;
    return nullptr;
}

void DrawAll(const std::vector<SeenBox>& all) {
    std::optional<Draw::Clip> clip;
    Rect cut = everywhere;
    Vec size = Screen::Size();
    Rect near = Rect{0, 0, size.X, size.Y}.Inset(-100);  // shadows reach in from outside
    for (auto& seen : all) {
        if (seen.Cut.IsEmpty() || seen.Bounds().Inset(-1).Common(near).IsEmpty()) continue;
        if (seen.Cut != cut) {
            clip.reset();
            if (seen.Cut != everywhere) clip.emplace(seen.Cut);
            cut = seen.Cut;
        }
        auto& visuals = seen.What->Visuals();
        if (visuals.empty()) continue;
        Draw::Within within(seen.Place, seen.Tint);
        for (Visual* v : visuals) {
            if (!v->IsLive()) continue;
            v->DrawShadow(seen.Area());
            v->Draw(seen.Area(), seen.Grey);
        }
    }
}
}  // namespace

void Screen::OnEnable() { screens.push_back(this); }
void Screen::OnDisable() { std::erase(screens, this); }

Vec Screen::Size() { return Draw::ScreenSize(); }
Point Screen::ToWorld(Point pixel) {
    Vec away = pixel - Point() - Size() / 2;
    return {away.X / PixelsPerUnit, -away.Y / PixelsPerUnit};
}

Rect SeenBox::Bounds() const {
    Vec size = What->Extent(), x = Place.XAxis * size.X, y = Place.YAxis * size.Y;
    return Rect::Around(Place.Origin, {std::fabs(x.X) + std::fabs(y.X), std::fabs(x.Y) + std::fabs(y.Y)});
}

bool SeenBox::Covers(const SeenBox& below) const {
    Rect sheet = Bounds().Common(Cut), area = below.Bounds().Common(below.Cut).Inset(1);
    return sheet.Has({area.X, area.Y}) && sheet.Has({area.Right(), area.Bottom()}) &&
           !IsWithin(&What->Owner(), below.What->Owner());
}

std::vector<SeenBox> Screens::See(bool leaving) {
    std::vector<SeenBox> seen;
    for (Screen* screen : screens) {
        Object& o = screen->Owner();
        if (Box* box = o.Get<Box>()) box->Refresh();
        else
            for (auto& child : o.Children())
                if (Box* inside = child->Get<Box>()) inside->Refresh();
        Gather(o, {nullptr, Space::At(Point() + Screen::Size() / 2), everywhere, {}, false, 0}, seen, leaving);
    }
    std::stable_sort(seen.begin(), seen.end(), [](auto& a, auto& b) { return a.Order < b.Order; });
    return seen;
}

std::optional<SeenBox> Screens::Find(const Object& o) {
    for (auto& seen : See())
        if (&seen.What->Owner() == &o) return seen;
    return {};
}

bool Screens::StopsFingers(Box& box) { return HasSomethingToTouch(box) && !IsSeenOnly(&box.Owner()); }

Touchable* Screens::HolderOf(const Object* o) {
    for (; o; o = o->Parent())
        for (auto& c : o->Components())
            if (auto* t = c->As<Touchable>(); t && c->IsLive()) return t;
    return nullptr;
}

Box* Screens::At(Point pixel) { return TopAt(pixel, StopsFingers); }

bool Screens::IsVeiled(Point pixel) { return TopAt(pixel, HasSomethingToTouch) != At(pixel); }

bool Screens::IsCovered(const Object& o) { return IsCovered(o, StopsFingers); }

bool Screens::IsCovered(const Object& o, const std::function<bool(Box&)>& covers) {
    auto all = See();
    auto own = std::ranges::find_if(all, [&o](const SeenBox& seen) { return &seen.What->Owner() == &o; });
    if (own == all.end()) return true;
    return std::any_of(own + 1, all.end(),
                       [&](const SeenBox& above) { return above.Covers(*own) && covers(*above.What); });
}

void Screens::Draw() { DrawAll(See(true)); }

void Screens::Draw(Box& top) {
    std::vector<SeenBox> seen;
    top.Refresh();
    Gather(top.Owner(), {nullptr, {}, everywhere, {}, false, 0}, seen, true);
    DrawAll(seen);
}
