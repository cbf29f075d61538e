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
Object& GetObject(const VisibleBox& box) { return box.SourceBox->Owner(); }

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
        const std::string path = Script::GetObjectPath(GetObject(box));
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

// Returns the object that receives a tap at this position, or nullptr.
const Object* FindTappedObject(Point position, const std::vector<VisibleBox>& touchableBoxes) {
    for (const VisibleBox& box : touchableBoxes | std::views::reverse)
        if (ContainsPoint(box, position)) return &GetObject(box);
    return nullptr;
}

// Whether a tap on the center of the box reaches the object of this box, or a part of the object.
bool IsUncovered(const VisibleBox& box, const std::vector<VisibleBox>& touchableBoxes) {
    return IsInSubtree(FindTappedObject(box.GetCenter(), touchableBoxes), GetObject(box));
}

// Whether the object is in a list that the player can scroll.
bool IsInScrollableList(const Object& object, const std::vector<VisibleBox>& touchableBoxes) {
    const Scroll* list = object.FindComponentInParents<Scroll>();
    if (!list) return false;
    const auto listBox =
        std::ranges::find(touchableBoxes, &list->Owner(), [](const VisibleBox& box) { return &GetObject(box); });
    return listBox != touchableBoxes.end() && IsUncovered(*listBox, touchableBoxes);
}

// Whether the player can press the button, if necessary after scrolling. Does not check whether the button has just
// appeared and therefore ignores taps for a moment.
bool IsReachable(const VisibleBox& button, const std::vector<VisibleBox>& touchableBoxes) {
    const bool isInView = !button.ClipArea.IsEmpty() && button.ClipArea.Contains(button.GetCenter());
    return isInView ? IsUncovered(Script::GetBoxWithTappableCenter(button), touchableBoxes)
                    : IsInScrollableList(GetObject(button), touchableBoxes);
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
            buttons.push_back({button.Name, &GetObject(button.Box)});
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
