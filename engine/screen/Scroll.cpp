#include "engine/screen/Scroll.h"

#include "engine/base/Time.h"

COMPONENT(Scroll)
COMPONENT(MagneticScroll, Scroll)

namespace {
constexpr float slop = 24;  // how far a finger goes before it means to scroll
// Pixels a second: below the first a list stands, above the second a finger means to stop it, above the last a finger
// has swiped.
constexpr float standing = 10, running = 100, swiped = 300;
}  // namespace

void Scroll::OnWake() {
    GetView().Mask = true;
    GetView().Align = Across ? Side::Left : Side::Top;
}

Scroll::Limits Scroll::GetLimits() {
    Vec room = GetView().GetLayoutSize() - GetView().Pad.GetTotalSize();
    return {0, std::max(0.f, GetScrollAxis(GetView().GetContentSize() - room))};
}

void Scroll::SetOffset(float to) {
    offset = to;
    GetView().ScrollOffset = Across ? Vec{to, 0} : Vec{0, to};
    GetView().UpdateLayout();  // so that everything stands where the offset says
}

void Scroll::ScrollTo(float to, float duration) {
    GetView().UpdateLayout();  // somebody may just have filled it
    auto [first, last] = GetLimits();
    to = std::clamp(to, first, last);
    gliding.Stop();
    speed = 0;
    dragged = false;  // a finger that lies on it has to pull anew
    if (duration <= 0) return SetOffset(to);
    gliding = Animate(Owner(), {.Seconds = duration, .Curve = Ease::OutCubic, .RealTime = true},
                      [this, from = offset, to](float t) { SetOffset(Lerp(from, to, t)); });
}

float Scroll::GetOffsetOf(const Object& child) {
    Vec way;
    for (const Object* o = &child; o && o != &Owner(); o = o->Parent()) way += {o->Position.X, -o->Position.Y};
    return GetScrollAxis(way) + offset;
}

void Scroll::ScrollIntoView(const Object& child, float duration) {
    GetView().UpdateLayout();
    Box* box = child.Get<Box>();
    float place = GetOffsetOf(child),
          spare = (GetScrollAxis(GetView().GetLayoutSize()) - (box ? GetScrollAxis(box->GetLayoutSize()) : 0)) / 2;
    ScrollTo(std::clamp(offset, place - std::max(0.f, spare), place + std::max(0.f, spare)), duration);
}

void Scroll::BringChildIntoView(const Object& child, float margin, float duration) {
    GetView().UpdateLayout();
    float spare = (GetScrollAxis(GetView().GetLayoutSize()) - GetScrollAxis(child.Get<Box>()->GetLayoutSize())) / 2;
    ScrollTo(GetOffsetOf(child) + spare - margin, duration);
}

void Scroll::OnDown(const Finger& finger) {
    gliding.Stop();
    speed = 0;
    dragged = true;
    start = before = offset;
    grabbed = finger.Position;
}

void Scroll::OnMove(const Finger& finger) {
    if (!gliding.IsDone()) return;
    if (!dragged) return OnDown(finger);
    auto [first, last] = GetLimits();
    float to = start - GetScrollAxis(finger.Position - grabbed), inside = std::clamp(to, first, last);
    SetOffset(inside + (to - inside) / 3);  // it gives a little at its ends
}

void Scroll::OnUp(const Finger&, bool) {
    if (!std::exchange(dragged, false)) return;  // it was sent elsewhere under the finger
    constexpr float slowPicture = .1f;           // seconds; on a slow machine a whole swipe lies between two steps
    float last = (offset - before) / slowPicture;
    if (std::fabs(last) > std::fabs(speed)) speed = last;
    SnapAfterDrag();
}

// A finger that moves along means to scroll, not to press what is under it; one that stops a running list too.
bool Scroll::TakesOver(const Finger& finger) {
    Vec way = finger.GetMovement();
    float along = std::fabs(GetScrollAxis(way)), aside = std::fabs(Across ? way.Y : way.X);
    return std::fabs(speed) > running || (along > slop && along > aside);
}

void Scroll::Update() {
    if (dragged) {
        speed = Lerp(speed, (offset - before) / Time::Step, .4f);
        before = offset;
        return;
    }
    if (!gliding.IsDone()) return;
    if (std::fabs(speed) < standing) speed = 0;
    auto [first, last] = GetLimits();
    float inside = std::clamp(offset, first, last);
    if (speed == 0 && std::fabs(offset - inside) < .01f) return;
    speed *= offset == inside ? .95f : .6f;
    float to = offset + speed * Time::Step;
    SetOffset(offset == inside ? to : Lerp(to, inside, .2f));
}

void MagneticScroll::OnWake() {
    Across = true;
    Scroll::OnWake();
    GetView().Align = Side::Center;  // the page in the middle stays there when the view gets wider
}

Object* MagneticScroll::GetRow() const {
    for (auto& child : Owner().Children())
        if (Box* box = child->Get<Box>(); box && box->Row) return child.get();
    return &Owner();
}

int MagneticScroll::GetPageCount() { return int(GetRow()->Children().size()); }

Scroll::Limits MagneticScroll::GetLimits() {
    auto& pages = GetRow()->Children();
    if (pages.empty()) return {0, 0};
    return {GetOffsetOf(*pages.front()), GetOffsetOf(*pages.back())};
}

void MagneticScroll::Update() {
    if (int now = GetPageCount(); std::exchange(pages, now) != now) ShowPage(page, 0);
    Scroll::Update();
    if (Fades) FadePages();
}

void MagneticScroll::FadePages() {
    constexpr float whole = .5f, gone = .95f;  // of the way from its own place to the next one's
    auto& pages = GetRow()->Children();
    if (pages.size() < 2) return;
    float step = GetOffsetOf(*pages[1]) - GetOffsetOf(*pages[0]);
    for (auto& page : pages) {
        float away = std::fabs(GetOffsetOf(*page) - GetOffset()) / step;
        page->Get<Box>()->Alpha = std::clamp((gone - away) / (gone - whole), 0.f, 1.f);
    }
}

void MagneticScroll::ShowPage(int index, float duration) {
    GetView().UpdateLayout();
    auto& pages = GetRow()->Children();
    if (pages.empty()) return;
    page = std::clamp(index, 0, int(pages.size()) - 1);
    ScrollTo(GetOffsetOf(*pages[page]), duration);
}

// A swipe turns one page, however fast it was; a slow drag goes to the nearest.
void MagneticScroll::SnapAfterDrag() {
    int nearest = page, old = page;
    auto& pages = GetRow()->Children();
    for (int i = 0; i < int(pages.size()); i++)
        if (std::fabs(GetOffsetOf(*pages[i]) - GetOffset()) < std::fabs(GetOffsetOf(*pages[nearest]) - GetOffset()))
            nearest = i;
    if (nearest == page && std::fabs(speed) > swiped) nearest += speed > 0 ? 1 : -1;
    ShowPage(nearest);
    if (page != old) Turned();
}
