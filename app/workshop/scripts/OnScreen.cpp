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

std::vector<OnScreen::Target> OnScreen::FindButtons() {
    std::vector<VisibleBox> boxes = Screens::GetVisibleBoxes();
    std::erase_if(boxes, [](const VisibleBox& box) { return !Screens::BlocksTouches(*box.Source); });
    auto canTouch = [&](const VisibleBox& target) {
        Point position = target.ToScreen.Origin;
        auto topmost = std::ranges::find_if(boxes.rbegin(), boxes.rend(), [position](const VisibleBox& box) {
            return box.ClipArea.Contains(position) && box.GetLocalArea().Contains(box.ToScreen.ApplyInverse(position));
        });
        return topmost != boxes.rend() && IsInSubtree(&topmost->Source->Owner(), target.Source->Owner());
    };
    auto canTouchList = [&](const Object& object) {
        Scroll* list = object.FindInParents<Scroll>();
        auto box = std::ranges::find_if(
            boxes, [&](const VisibleBox& candidate) { return list && &candidate.Source->Owner() == &list->Owner(); });
        return box != boxes.end() && canTouch(*box);
    };

    std::vector<Target> targets;
    std::map<std::string, int> counts;
    for (auto& box : boxes) {
        Object& object = box.Source->Owner();
        auto* button = object.Get<Button>();
        if (!button || !button->IsActive() || !button->Interactable) continue;
        std::string name = Script::GetPath(object);
        int row = ++counts[name];
        if (row > MaxRows) continue;
        bool isScrolled = box.ClipArea.IsEmpty() || !box.ClipArea.Contains(box.ToScreen.Origin);
        if (isScrolled ? canTouchList(object) : canTouch(Script::AimAtVisiblePart(box)))
            targets.push_back({name + "#" + std::to_string(row), &object});
    }
    return targets;
}

std::string OnScreen::GetPanelName(const std::string& buttonName) {
    return buttonName.substr(0, buttonName.find("/content/"));
}

OnScreen::Names OnScreen::GetButtonNames() {
    Names names;
    for (auto& target : FindButtons()) names.insert(target.Name);
    return names;
}

OnScreen::Names OnScreen::GetVisibleNames() {
    Names names;
    std::map<std::string, int> counts;
    for (auto& box : Screens::GetVisibleBoxes()) {
        if (box.ClipArea.IsEmpty() || !std::ranges::any_of(box.Source->GetVisuals(), &Visual::IsActive)) continue;
        std::string name = Script::GetPath(box.Source->Owner());
        names.insert(name + "#" + std::to_string(++counts[name]));
    }
    return names;
}

std::optional<Point> OnScreen::FindTouchPosition(Object& object) {
    constexpr double timeout = 2, interval = .25;
    auto find = [&]() -> std::optional<Point> {
        auto box = Screens::FindVisibleBox(object);
        if (!box) return {};
        VisibleBox target = Script::AimAtVisiblePart(*box);
        if (!Script::GetReasonNotPressable(target).empty()) return {};
        return target.ToScreen.Origin;
    };
    if (auto position = find()) return position;
    for (Scroll* list = object.FindInParents<Scroll>(); list; list = list->Owner().Parent()->FindInParents<Scroll>())
        list->ScrollIntoView(object, 0);
    for (double waited = 0; waited < timeout; waited += interval) {
        Script::RunFor(interval);
        if (auto position = find()) return position;
    }
    return {};
}

bool OnScreen::Press(Object& object, int tapCount) {
    auto position = FindTouchPosition(object);
    if (!position) return false;
    Script::Swipe(*position, {}, TapSeconds);
    Script::RunFor(BetweenTaps);
    if (tapCount > 1) Script::Swipe(*position, {}, TapSeconds);
    else Script::RunFor(TapSeconds + Time::Step);
    Script::RunFor(SettleTime);
    return true;
}

bool OnScreen::Press(const std::string& name) {
    auto targets = FindButtons();
    auto target = std::ranges::find(targets, name, &Target::Name);
    return target != targets.end() && Press(*target->Button);
}
