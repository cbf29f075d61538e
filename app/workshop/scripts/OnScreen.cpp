// Finds and names the buttons and visible objects on the screen. A name is the path of the object. Objects in the rows
// of a list have the same path, so their names also contain the number of the row, as in "UIGem/content/btnBuy#2".
#include "app/workshop/scripts/OnScreen.h"

#include <map>

#include "engine/screen/Button.h"
#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Scroll.h"
#include "engine/screen/Visual.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"

namespace {
struct NamedBox {
    VisibleBox Box;
    std::string Name;
    int RowNumber;  // from 1
};

// Numbers the boxes with the same path from back to front. The numbers depend on the other boxes in the list. So only
// compare names from lists of the same kind, such as two lists of all buttons.
std::vector<NamedBox> AssignNames(const std::vector<VisibleBox>& boxes) {
    std::vector<NamedBox> namedBoxes;
    std::map<std::string, int> rowCounts;  // by path
    for (const VisibleBox& box : boxes) {
        const std::string path = Script::GetObjectPath(box.SourceBox->Owner());
        const int rowNumber = ++rowCounts[path];
        namedBoxes.push_back({box, path + "#" + std::to_string(rowNumber), rowNumber});
    }
    return namedBoxes;
}

bool IsEnabledButton(const VisibleBox& box) {
    const auto* button = box.SourceBox->GetComponent<Button>();
    return button && button->IsActive() && button->Interactable;
}

bool ContainsPoint(const VisibleBox& box, Point position) {
    return box.ClipArea.Contains(position) && box.GetLocalArea().Contains(box.ToScreen.ApplyInverse(position));
}

// In the following functions, `touchableBoxes` are all boxes that block touches, from back to front.

// Whether a tap on the center of the target would reach it instead of another box.
bool IsUncovered(const VisibleBox& target, const std::vector<VisibleBox>& touchableBoxes) {
    const auto topmostBox =
        std::ranges::find_if(touchableBoxes.rbegin(), touchableBoxes.rend(),
                             [&](const VisibleBox& box) { return ContainsPoint(box, target.GetCenter()); });
    return topmostBox != touchableBoxes.rend() &&
           IsInSubtree(&topmostBox->SourceBox->Owner(), target.SourceBox->Owner());
}

// Whether the player can scroll the list that contains the object.
bool IsInScrollableList(const Object& object, const std::vector<VisibleBox>& touchableBoxes) {
    const Scroll* list = object.FindComponentInParents<Scroll>();
    if (!list) return false;
    const auto listBox = std::ranges::find_if(
        touchableBoxes, [&](const VisibleBox& box) { return &box.SourceBox->Owner() == &list->Owner(); });
    return listBox != touchableBoxes.end() && IsUncovered(*listBox, touchableBoxes);
}

// Whether the player can press the button, if necessary after scrolling. Also returns true for a button that has just
// appeared, although it ignores taps for a moment, so that nobody presses it by accident.
bool IsReachable(const VisibleBox& button, const std::vector<VisibleBox>& touchableBoxes) {
    const bool isInView = !button.ClipArea.IsEmpty() && button.ClipArea.Contains(button.GetCenter());
    if (!isInView) return IsInScrollableList(button.SourceBox->Owner(), touchableBoxes);
    return IsUncovered(Script::GetBoxWithTappableCenter(button), touchableBoxes);
}

bool ShowsAnything(const VisibleBox& box) {
    return !box.ClipArea.IsEmpty() && std::ranges::any_of(box.SourceBox->GetVisuals(), &Visual::IsActive);
}

std::vector<VisibleBox> SelectBoxes(std::vector<VisibleBox> boxes, bool (*condition)(const VisibleBox&)) {
    std::erase_if(boxes, [&](const VisibleBox& box) { return !condition(box); });
    return boxes;
}
}  // namespace

std::vector<OnScreen::NamedButton> OnScreen::FindButtonsToTest() {
    constexpr int testedRowsPerList = 2;  // all rows of a list have the same buttons, so a few rows are enough
    const std::vector<VisibleBox> touchableBoxes = SelectBoxes(
        Screens::GetVisibleUiBoxes(), [](const VisibleBox& box) { return Screens::BlocksTouches(*box.SourceBox); });
    std::vector<NamedButton> buttons;
    for (const NamedBox& button : AssignNames(SelectBoxes(touchableBoxes, IsEnabledButton)))
        if (button.RowNumber <= testedRowsPerList && IsReachable(button.Box, touchableBoxes))
            buttons.push_back({button.Name, &button.Box.SourceBox->Owner()});
    return buttons;
}

OnScreen::Names OnScreen::GetNamesOfButtonsToTest() {
    Names names;
    for (const NamedButton& button : FindButtonsToTest()) names.insert(button.Name);
    return names;
}

// The visible part of each panel is an object named `content`.
std::string OnScreen::GetPanelNameOfButton(const std::string& buttonName) {
    return buttonName.substr(0, buttonName.find("/content/"));
}

OnScreen::Names OnScreen::GetVisibleObjectNames() {
    Names names;
    for (const NamedBox& box : AssignNames(SelectBoxes(Screens::GetVisibleUiBoxes(), ShowsAnything)))
        names.insert(box.Name);
    return names;
}
