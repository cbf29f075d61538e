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
constexpr int MaxRows = 2;
constexpr double TapSeconds = .05, BetweenTaps = .1;
}  // namespace

std::vector<OnScreen::NamedButton> OnScreen::FindPressableButtons() {
    std::vector<VisibleBox> boxes = Screens::GetVisibleBoxes();
    std::erase_if(boxes, [](const VisibleBox& box) { return !Screens::BlocksTouches(*box.SourceBox); });
    auto canTouch = [&](const VisibleBox& target) {
        Point position = target.ToScreen.Origin;
        auto topmost = std::ranges::find_if(boxes.rbegin(), boxes.rend(), [position](const VisibleBox& box) {
            return box.ClipArea.Contains(position) && box.GetLocalArea().Contains(box.ToScreen.ApplyInverse(position));
        });
        return topmost != boxes.rend() && IsInSubtree(&topmost->SourceBox->Owner(), target.SourceBox->Owner());
    };
    auto canTouchList = [&](const Object& object) {
        Scroll* list = object.FindComponentInParents<Scroll>();
        auto box = std::ranges::find_if(boxes, [&](const VisibleBox& candidate) {
            return list && &candidate.SourceBox->Owner() == &list->Owner();
        });
        return box != boxes.end() && canTouch(*box);
    };

    std::vector<NamedButton> targets;
    std::map<std::string, int> counts;
    for (auto& box : boxes) {
        Object& object = box.SourceBox->Owner();
        auto* button = object.GetComponent<Button>();
        if (!button || !button->IsActive() || !button->Interactable) continue;
        std::string name = Script::GetObjectPath(object);
        int row = ++counts[name];
        if (row > MaxRows) continue;
        bool isScrolled = box.ClipArea.IsEmpty() || !box.ClipArea.Contains(box.ToScreen.Origin);
        if (isScrolled ? canTouchList(object) : canTouch(Script::ChooseTapPosition(box)))
            targets.push_back({name + "#" + std::to_string(row), &object});
    }
    return targets;
}

std::string OnScreen::GetPanelNameOfButton(const std::string& buttonName) {
    return buttonName.substr(0, buttonName.find("/content/"));
}

OnScreen::Names OnScreen::GetPressableButtonNames() {
    Names names;
    for (auto& target : FindPressableButtons()) names.insert(target.Name);
    return names;
}

OnScreen::Names OnScreen::GetVisibleObjectNames() {
    Names names;
    std::map<std::string, int> counts;
    for (auto& box : Screens::GetVisibleBoxes()) {
        if (box.ClipArea.IsEmpty() || !std::ranges::any_of(box.SourceBox->GetVisuals(), &Visual::IsActive)) continue;
        std::string name = Script::GetObjectPath(box.SourceBox->Owner());
        names.insert(name + "#" + std::to_string(++counts[name]));
    }
    return names;
}

std::optional<Point> OnScreen::ScrollToButton(Object& object) {
    constexpr double timeout = 2, interval = .25;
    auto find = [&]() -> std::optional<Point> {
        auto box = Screens::FindVisibleBox(object);
        if (!box) return {};
        VisibleBox target = Script::ChooseTapPosition(*box);
        if (!Script::GetPressError(target).empty()) return {};
        return target.ToScreen.Origin;
    };
    if (auto position = find()) return position;
    for (Scroll* list = object.FindComponentInParents<Scroll>(); list;
         list = list->Owner().Parent()->FindComponentInParents<Scroll>())
        list->ScrollIntoView(object, 0);
    for (double waited = 0; waited < timeout; waited += interval) {
        Script::SimulateGame(interval);
        if (auto position = find()) return position;
    }
    return {};
}

bool OnScreen::TapButton(Object& object, int tapCount) {
    auto position = ScrollToButton(object);
    if (!position) return false;
    Script::Swipe(*position, {}, TapSeconds);
    Script::SimulateGame(BetweenTaps);
    if (tapCount > 1) Script::Swipe(*position, {}, TapSeconds);
    else Script::SimulateGame(TapSeconds + Time::Step);
    Script::SimulateGame(SettleTime);
    return true;
}

bool OnScreen::TapButton(const std::string& buttonName) {
    auto targets = FindPressableButtons();
    auto target = std::ranges::find(targets, buttonName, &NamedButton::Name);
    return target != targets.end() && TapButton(*target->Button);
}
