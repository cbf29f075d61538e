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
constexpr int RowsTried = 2;
constexpr double TapSeconds = .05, BetweenTaps = .1;

}  // namespace

std::vector<OnScreen::Target> OnScreen::FindButtons() {
    std::vector<VisibleBox> all = Screens::GetVisibleBoxes();
    std::erase_if(all, [](const VisibleBox& seen) { return !Screens::BlocksTouches(*seen.Source); });
    auto isReached = [&](const VisibleBox& aim) {
        Point at = aim.ToScreen.Origin;
        auto top = std::ranges::find_if(all.rbegin(), all.rend(), [at](const VisibleBox& seen) {
            return seen.ClipArea.Contains(at) && seen.GetLocalArea().Contains(seen.ToScreen.ApplyInverse(at));
        });
        return top != all.rend() && IsInSubtree(&top->Source->Owner(), aim.Source->Owner());
    };
    auto isListReached = [&](const Object& o) {
        Scroll* list = o.FindInParents<Scroll>();
        auto seen = std::ranges::find_if(
            all, [&](const VisibleBox& one) { return list && &one.Source->Owner() == &list->Owner(); });
        return seen != all.end() && isReached(*seen);
    };

    std::vector<Target> targets;
    std::map<std::string, int> count;
    for (auto& seen : all) {
        Object& o = seen.Source->Owner();
        auto* button = o.Get<Button>();
        if (!button || !button->IsActive() || !button->Interactable) continue;
        std::string name = Script::GetPath(o);
        int number = ++count[name];
        if (number > RowsTried) continue;
        bool isScrolled = seen.ClipArea.IsEmpty() || !seen.ClipArea.Contains(seen.ToScreen.Origin);
        if (isScrolled ? isListReached(o) : isReached(Script::AimAtVisiblePart(seen)))
            targets.push_back({name + "#" + std::to_string(number), &o});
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
    Names sights;
    std::map<std::string, int> count;
    for (auto& seen : Screens::GetVisibleBoxes()) {
        if (seen.ClipArea.IsEmpty() || !std::ranges::any_of(seen.Source->GetVisuals(), &Visual::IsActive)) continue;
        std::string name = Script::GetPath(seen.Source->Owner());
        sights.insert(name + "#" + std::to_string(++count[name]));
    }
    return sights;
}

std::optional<Point> OnScreen::FindTouchPosition(Object& o) {
    constexpr double patience = 2, betweenLooks = .25;
    auto find = [&]() -> std::optional<Point> {
        auto seen = Screens::FindVisibleBox(o);
        if (!seen) return {};
        VisibleBox aim = Script::AimAtVisiblePart(*seen);
        if (!Script::GetReasonNotPressable(aim).empty()) return {};
        return aim.ToScreen.Origin;
    };
    if (auto there = find()) return there;
    for (Scroll* list = o.FindInParents<Scroll>(); list; list = list->Owner().Parent()->FindInParents<Scroll>())
        list->ScrollIntoView(o, 0);
    for (double waited = 0; waited < patience; waited += betweenLooks) {
        Script::RunFor(betweenLooks);
        if (auto there = find()) return there;
    }
    return {};
}

bool OnScreen::Press(Object& o, int tapCount) {
    auto at = FindTouchPosition(o);
    if (!at) return false;
    Script::Swipe(*at, {}, TapSeconds);
    Script::RunFor(BetweenTaps);
    if (tapCount > 1) Script::Swipe(*at, {}, TapSeconds);
    else Script::RunFor(TapSeconds + Time::Step);
    Script::RunFor(SettleTime);
    return true;
}

bool OnScreen::Press(const std::string& name) {
    auto targets = FindButtons();
    auto target = std::ranges::find(targets, name, &Target::Name);
    return target != targets.end() && Press(*target->Button);
}
