// A view with pages beside each other. It always stops with one page in the center.
#include "engine/screen/Scroll.h"

COMPONENT(MagneticScroll, Scroll);

void MagneticScroll::OnWake() {
    Across = true;
    Scroll::OnWake();
    GetView().Align = Side::Center;  // keeps the current page in the center when the view gets wider
}

// Returns the child that arranges the pages in a row. Without such a child, the view itself contains the pages.
Object* MagneticScroll::GetPageContainer() const {
    for (auto& child : Owner().Children())
        if (Box* box = child->GetComponent<Box>(); box && box->Row) return child.get();
    return &Owner();
}

int MagneticScroll::GetPageCount() { return int(GetPageContainer()->Children().size()); }

Scroll::OffsetRange MagneticScroll::GetOffsetRange() {
    auto& pages = GetPageContainer()->Children();
    if (pages.empty()) return {0, 0};
    return {GetOffsetToCenter(*pages.front()), GetOffsetToCenter(*pages.back())};
}

void MagneticScroll::Update() {
    // New pages move the others, so the current page is no longer in the center.
    const int previousPageCount = pageCount;
    pageCount = GetPageCount();
    if (pageCount != previousPageCount) ShowPage(page, /*duration=*/0);
    Scroll::Update();
    if (Fades) UpdatePageOpacity();
}

void MagneticScroll::UpdatePageOpacity() {
    // Distances from the center at which the fading starts and ends, as fractions of the distance between two pages.
    constexpr float fadeStart = .5f, fadeEnd = .95f;
    auto& pages = GetPageContainer()->Children();
    if (pages.size() < 2) return;
    const float pageDistance = GetOffsetToCenter(*pages[1]) - GetOffsetToCenter(*pages[0]);
    for (auto& pageObject : pages) {
        const float distance = std::fabs(GetOffsetToCenter(*pageObject) - GetOffset()) / pageDistance;
        const float opacity = (fadeEnd - distance) / (fadeEnd - fadeStart);
        pageObject->GetComponent<Box>()->Alpha = std::clamp(opacity, 0.f, 1.f);
    }
}

void MagneticScroll::ShowPage(int pageIndex, float duration) {
    GetView().UpdateLayout();
    auto& pages = GetPageContainer()->Children();
    if (pages.empty()) return;
    page = std::clamp(pageIndex, 0, int(pages.size()) - 1);
    ScrollTo(GetOffsetToCenter(*pages[page]), duration);
}

// Returns the page whose center is nearest to the center of the view. Prefers the current page.
int MagneticScroll::FindNearestPage() {
    auto& pages = GetPageContainer()->Children();
    const auto getDistance = [&](int index) { return std::fabs(GetOffsetToCenter(*pages[index]) - GetOffset()); };
    int nearestPage = page;
    for (int index = 0; index < int(pages.size()); index++)
        if (getDistance(index) < getDistance(nearestPage)) nearestPage = index;
    return nearestPage;
}

// Shows the nearest page. A fast swipe turns the page even if it was short.
void MagneticScroll::SnapAfterDrag() {
    constexpr float swipeSpeed = 300;  // pixels per second
    const int previousPage = page;
    int targetPage = FindNearestPage();
    const bool isFastButShort = std::fabs(speed) > swipeSpeed && targetPage == previousPage;
    if (isFastButShort) targetPage += speed > 0 ? 1 : -1;
    ShowPage(targetPage);
    if (page != previousPage) Turned();  // calls the action that the template has bound to this callback
}
