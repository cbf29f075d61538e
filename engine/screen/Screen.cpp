// The screens, which are the roots of all objects that belong to the user interface. The layout changes whenever texts
// or pictures change. So each function that returns visible boxes first updates the layout.
#include "engine/screen/Screen.h"

#include <algorithm>

#include "engine/screen/VisibleBoxes.h"

COMPONENT(Screen);

namespace {
std::vector<Screen*> enabledScreens;

// Updates the layout of a screen. Its root may have a box, or several children with boxes.
void UpdateLayout(Object& root) {
    if (Box* rootBox = root.GetComponent<Box>()) {
        rootBox->UpdateLayout();
        return;
    }
    for (auto& child : root.Children())
        if (Box* childBox = child->GetComponent<Box>()) childBox->UpdateLayout();
}
}  // namespace

std::vector<VisibleBox> LayOutScreensAndGetBoxes(ClosingBoxMode closingBoxMode) {
    const Point screenCenter = Point() + Screen::Size() / 2;
    std::vector<VisibleBox> allBoxes;
    for (Screen* screen : enabledScreens) {
        UpdateLayout(screen->Owner());
        const std::vector<VisibleBox> boxes =
            CollectVisibleBoxes(screen->Owner(), Transform::Create(screenCenter), closingBoxMode);
        allBoxes.insert(allBoxes.end(), boxes.begin(), boxes.end());
    }
    std::ranges::stable_sort(allBoxes, {}, &VisibleBox::Order);
    return allBoxes;
}

void Screen::OnEnable() { enabledScreens.push_back(this); }
void Screen::OnDisable() { std::erase(enabledScreens, this); }

Vec Screen::Size() { return Renderer::GetScreenSize(); }

Point Screen::ToWorld(Point pixel) {
    const Vec offset = pixel - Point() - Size() / 2;
    return {offset.X / PixelsPerUnit, -offset.Y / PixelsPerUnit};
}

std::vector<VisibleBox> Screens::GetVisibleUiBoxes() { return LayOutScreensAndGetBoxes(ClosingBoxMode::Skip); }

std::optional<VisibleBox> Screens::FindVisibleUiBox(const Object& object) {
    for (const VisibleBox& box : GetVisibleUiBoxes())
        if (&box.SourceBox->Owner() == &object) return box;
    return std::nullopt;
}
