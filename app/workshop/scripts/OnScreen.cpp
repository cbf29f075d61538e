#include "app/workshop/scripts/OnScreen.h"

#include <map>

#include "engine/base/Time.h"
#include "engine/screen/Button.h"
#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Scroll.h"
#include "engine/screen/Visual.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"

namespace {
constexpr int TestedRowsPerList = 2;  // all rows of a list have the same buttons, so a few rows are enough

std::vector<VisibleBox> GetTouchableBoxes() {
    std::vector<VisibleBox> boxes = Screens::GetVisibleUiBoxes();
    std::erase_if(boxes, [](const VisibleBox& box) { return !Screens::BlocksTouches(*box.SourceBox); });
    return boxes;
}

bool IsEnabledButton(const Object& object) {
    const auto* button = object.GetComponent<Button>();
    return button && button->IsActive() && button->Interactable;
}

bool ContainsPoint(const VisibleBox& box, Point position) {
    return box.ClipArea.Contains(position) && box.GetLocalArea().Contains(box.ToScreen.ApplyInverse(position));
}

// Whether a tap on the target would reach it instead of another box. `boxes` are sorted from back to front.
bool IsUncovered(const VisibleBox& target, const std::vector<VisibleBox>& boxes) {
    const Point tapPosition = target.ToScreen.Origin;
    const auto topmostBox = std::ranges::find_if(
        boxes.rbegin(), boxes.rend(), [&](const VisibleBox& box) { return ContainsPoint(box, tapPosition); });
    return topmostBox != boxes.rend() && IsInSubtree(&topmostBox->SourceBox->Owner(), target.SourceBox->Owner());
}

// Whether the player can scroll the list that contains the object.
bool IsInScrollableList(const Object& object, const std::vector<VisibleBox>& boxes) {
    const Scroll* list = object.FindComponentInParents<Scroll>();
    if (!list) return false;
    const auto listBox =
        std::ranges::find_if(boxes, [&](const VisibleBox& box) { return &box.SourceBox->Owner() == &list->Owner(); });
    return listBox != boxes.end() && IsUncovered(*listBox, boxes);
}

bool CanBePressed(const VisibleBox& button, const std::vector<VisibleBox>& boxes) {
    const bool isInView = !button.ClipArea.IsEmpty() && button.ClipArea.Contains(button.ToScreen.Origin);
    if (!isInView) return IsInScrollableList(button.SourceBox->Owner(), boxes);
    return IsUncovered(Script::GetBoxWithTappableCenter(button), boxes);
}

bool ShowsAnything(const VisibleBox& box) {
    return !box.ClipArea.IsEmpty() && std::ranges::any_of(box.SourceBox->GetVisuals(), &Visual::IsActive);
}

// Numbers the rows of lists. Objects in different rows have the same path, so this class gives them different names,
// such as "UIGem/btnBuy#1" and "UIGem/btnBuy#2". Each search uses its own numbering, so the numbers are only comparable
// between searches of the same kind.
class RowNumbering {
public:
    struct NumberedObject {
        std::string UniqueName;
        int RowNumber;  // from 1
    };
    // Must be called once for each object that the search finds, from the first row to the last.
    NumberedObject AssignRowNumber(const Object& object) {
        const std::string path = Script::GetObjectPath(object);
        rowCounts[path]++;
        const int rowNumber = rowCounts[path];
        return {path + "#" + std::to_string(rowNumber), rowNumber};
    }

private:
    std::map<std::string, int> rowCounts;  // by path
};

// Returns nullopt if the button cannot be touched at the moment.
std::optional<Point> FindTouchPosition(const Object& button) {
    const std::optional<VisibleBox> box = Screens::FindVisibleUiBox(button);
    if (!box) return std::nullopt;
    const VisibleBox target = Script::GetBoxWithTappableCenter(*box);
    const bool canBePressed = Script::GetReasonTapWouldFail(target).empty();
    if (!canBePressed) return std::nullopt;
    return target.ToScreen.Origin;
}

// Scrolls all lists that contain the object.
void ScrollIntoView(const Object& object) {
    Scroll* list = object.FindComponentInParents<Scroll>();
    while (list) {
        list->ScrollIntoView(object, 0);
        list = list->Owner().Parent()->FindComponentInParents<Scroll>();
    }
}

constexpr double PauseBetweenTaps = .1;  // seconds
}  // namespace

std::vector<OnScreen::NamedButton> OnScreen::FindButtonsToTest() {
    const std::vector<VisibleBox> boxes = GetTouchableBoxes();
    std::vector<NamedButton> buttons;
    RowNumbering rowNumbering;
    for (const VisibleBox& box : boxes) {
        Object& object = box.SourceBox->Owner();
        if (!IsEnabledButton(object)) continue;
        const auto [uniqueName, rowNumber] = rowNumbering.AssignRowNumber(object);
        const bool isInTestedRow = rowNumber <= TestedRowsPerList;
        if (isInTestedRow && CanBePressed(box, boxes)) buttons.push_back({uniqueName, &object});
    }
    return buttons;
}

std::string OnScreen::GetPanelNameOfButton(const std::string& buttonName) {
    return buttonName.substr(0, buttonName.find("/content/"));
}

OnScreen::Names OnScreen::GetNamesOfButtonsToTest() {
    Names names;
    for (const NamedButton& button : FindButtonsToTest()) names.insert(button.Name);
    return names;
}

OnScreen::Names OnScreen::GetVisibleObjectNames() {
    Names names;
    RowNumbering rowNumbering;
    for (const VisibleBox& box : Screens::GetVisibleUiBoxes())
        if (ShowsAnything(box)) names.insert(rowNumbering.AssignRowNumber(box.SourceBox->Owner()).UniqueName);
    return names;
}

std::optional<Point> OnScreen::ScrollToButtonAndGetPosition(Object& button) {
    constexpr double timeout = 2, interval = .25;  // seconds
    std::optional<Point> position = FindTouchPosition(button);
    if (position) return position;
    ScrollIntoView(button);
    for (double waited = 0; waited < timeout && !position; waited += interval) {
        Script::SimulateGame(interval);
        position = FindTouchPosition(button);
    }
    return position;
}

bool OnScreen::TapButton(Object& button) {
    const std::optional<Point> position = ScrollToButtonAndGetPosition(button);
    if (!position) return false;
    Script::Tap(*position);
    // Takes as long as TapButtonTwice(), so that the results can be compared.
    Script::SimulateGame(PauseBetweenTaps);
    Script::SimulateGame(Script::TapDuration + Time::Step);
    Script::SimulateGame(SettleTime);
    return true;
}

bool OnScreen::TapButtonTwice(Object& button) {
    const std::optional<Point> position = ScrollToButtonAndGetPosition(button);
    if (!position) return false;
    Script::Tap(*position);
    Script::SimulateGame(PauseBetweenTaps);
    Script::Tap(*position);
    Script::SimulateGame(SettleTime);
    return true;
}

bool OnScreen::TapButton(const std::string& buttonName) {
    const std::vector<NamedButton> buttons = FindButtonsToTest();
    const auto button = std::ranges::find(buttons, buttonName, &NamedButton::Name);
    return button != buttons.end() && TapButton(*button->Button);
}
