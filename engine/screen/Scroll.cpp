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
    View().Mask = true;
    View().Align = Across ? Side::Left : Side::Top;
}

Scroll::Limits Scroll::Range() {
    Vec room = View().Extent() - View().Pad.Size();
    return {0, std::max(0.f, Along(View().Content() - room))};
}

void Scroll::SetOffset(float to) {
    offset = to;
    View().Shift = Across ? Vec{to, 0} : Vec{0, to};
    View().Refresh();  // so that everything stands where the offset says
}

void Scroll::GlideTo(float to, float seconds) {
    View().Refresh();  // somebody may just have filled it
    auto [first, last] = Range();
    to = std::clamp(to, first, last);
    gliding.Stop();
    speed = 0;
    dragged = false;  // a finger that lies on it has to pull anew
    if (seconds <= 0) return SetOffset(to);
    gliding = Animate(Owner(), {.Seconds = seconds, .Curve = Ease::OutCubic, .RealTime = true},
                      [this, from = offset, to](float t) { SetOffset(Lerp(from, to, t)); });
}

float Scroll::PlaceOf(const Object& part) {
    Vec way;
    for (const Object* o = &part; o && o != &Owner(); o = o->Parent()) way += {o->Position.X, -o->Position.Y};
    return Along(way) + offset;
}

void Scroll::Show(const Object& part, float seconds) {
    View().Refresh();
    Box* box = part.Get<Box>();
    float place = PlaceOf(part), spare = (Along(View().Extent()) - (box ? Along(box->Extent()) : 0)) / 2;
    GlideTo(std::clamp(offset, place - std::max(0.f, spare), place + std::max(0.f, spare)), seconds);
}

void Scroll::BringChildIntoView(const Object& part, float margin, float seconds) {
    View().Refresh();
    float spare = (Along(View().Extent()) - Along(part.Get<Box>()->Extent())) / 2;
    GlideTo(PlaceOf(part) + spare - margin, seconds);
}

void Scroll::OnDown(const Finger& finger) {
    gliding.Stop();
    speed = 0;
    dragged = true;
    start = before = offset;
    grabbed = finger.At;
}

void Scroll::OnMove(const Finger& finger) {
    if (!gliding.Done()) return;
    if (!dragged) return OnDown(finger);
    auto [first, last] = Range();
    float to = start - Along(finger.At - grabbed), inside = std::clamp(to, first, last);
    SetOffset(inside + (to - inside) / 3);  // it gives a little at its ends
}

void Scroll::OnUp(const Finger&, bool) {
    if (!std::exchange(dragged, false)) return;  // it was sent elsewhere under the finger
    constexpr float slowPicture = .1f;           // seconds; on a slow machine a whole swipe lies between two steps
    float last = (offset - before) / slowPicture;
    if (std::fabs(last) > std::fabs(speed)) speed = last;
    ComeToRest();
}

// A finger that moves along means to scroll, not to press what is under it; one that stops a running list too.
bool Scroll::TakesOver(const Finger& finger) {
    Vec way = finger.Way();
    float along = std::fabs(Along(way)), aside = std::fabs(Across ? way.Y : way.X);
    return std::fabs(speed) > running || (along > slop && along > aside);
}

void Scroll::Update() {
    if (dragged) {
        speed = Lerp(speed, (offset - before) / Time::Step, .4f);
        before = offset;
        return;
    }
    if (!gliding.Done()) return;
    if (std::fabs(speed) < standing) speed = 0;
    auto [first, last] = Range();
    float inside = std::clamp(offset, first, last);
    if (speed == 0 && std::fabs(offset - inside) < .01f) return;
    speed *= offset == inside ? .95f : .6f;
    float to = offset + speed * Time::Step;
    SetOffset(offset == inside ? to : Lerp(to, inside, .2f));
}

void MagneticScroll::OnWake() {
    Across = true;
    Scroll::OnWake();
    View().Align = Side::Center;  // the page in the middle stays there when the view gets wider
}

Object* MagneticScroll::Row() const {
    for (auto& child : Owner().Children())
        if (Box* box = child->Get<Box>(); box && box->Row) return child.get();
    return &Owner();
}

int MagneticScroll::Pages() { return int(Row()->Children().size()); }

Scroll::Limits MagneticScroll::Range() {
    auto& pages = Row()->Children();
    if (pages.empty()) return {0, 0};
    return {PlaceOf(*pages.front()), PlaceOf(*pages.back())};
}

void MagneticScroll::Update() {
    if (int now = Pages(); std::exchange(pages, now) != now) ShowPage(page, 0);
    Scroll::Update();
    if (Fades) Fade();
}

void MagneticScroll::Fade() {
    constexpr float whole = .5f, gone = .95f;  // of the way from its own place to the next one's
    auto& pages = Row()->Children();
    if (pages.size() < 2) return;
    float step = PlaceOf(*pages[1]) - PlaceOf(*pages[0]);
    for (auto& page : pages) {
        float away = std::fabs(PlaceOf(*page) - Offset()) / step;
        page->Get<Box>()->Alpha = std::clamp((gone - away) / (gone - whole), 0.f, 1.f);
    }
}

void MagneticScroll::ShowPage(int index, float seconds) {
    View().Refresh();
    auto& pages = Row()->Children();
    if (pages.empty()) return;
    page = std::clamp(index, 0, int(pages.size()) - 1);
    GlideTo(PlaceOf(*pages[page]), seconds);
}

// A swipe turns one page, however fast it was; a slow drag goes to the nearest.
void MagneticScroll::ComeToRest() {
    int nearest = page, old = page;
    auto& pages = Row()->Children();
    for (int i = 0; i < int(pages.size()); i++)
        if (std::fabs(PlaceOf(*pages[i]) - Offset()) < std::fabs(PlaceOf(*pages[nearest]) - Offset())) nearest = i;
    if (nearest == page && std::fabs(speed) > swiped) nearest += speed > 0 ? 1 : -1;
    ShowPage(nearest);
    if (page != old) Turned();
}
