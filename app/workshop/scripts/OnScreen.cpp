#include "app/workshop/scripts/OnScreen.h"

#include <map>

#include "engine/base/Time.h"
#include "engine/screen/Button.h"
#include "engine/screen/IsWithin.h"
#include "engine/screen/Scroll.h"
#include "engine/screen/Visual.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"

namespace {
constexpr int RowsTried = 2;
constexpr double TapSeconds = .05, BetweenTaps = .1;

}  // namespace

std::vector<OnScreen::Target> OnScreen::Targets() {
    std::vector<SeenBox> all = Screens::See();
    std::erase_if(all, [](const SeenBox& seen) { return !Screens::StopsFingers(*seen.What); });
    auto isReached = [&](const SeenBox& aim) {
        Point at = aim.Place.Origin;
        auto top = std::ranges::find_if(all.rbegin(), all.rend(), [at](const SeenBox& seen) {
            return seen.Cut.Has(at) && seen.Area().Has(seen.Place.In(at));
        });
        return top != all.rend() && IsWithin(&top->What->Owner(), aim.What->Owner());
    };
    auto isListReached = [&](const Object& o) {
        Scroll* list = o.GetAbove<Scroll>();
        auto seen =
            std::ranges::find_if(all, [&](const SeenBox& one) { return list && &one.What->Owner() == &list->Owner(); });
        return seen != all.end() && isReached(*seen);
    };

    std::vector<Target> targets;
    std::map<std::string, int> count;
    for (auto& seen : all) {
        Object& o = seen.What->Owner();
        auto* button = o.Get<Button>();
        if (!button || !button->IsLive() || !button->Interactable) continue;
        std::string name = Script::PathOf(o);
        int number = ++count[name];
        if (number > RowsTried) continue;
        bool isScrolled = seen.Cut.IsEmpty() || !seen.Cut.Has(seen.Place.Origin);
        if (isScrolled ? isListReached(o) : isReached(Script::AimAt(seen)))
            targets.push_back({name + "#" + std::to_string(number), &o});
    }
    return targets;
}

std::string OnScreen::PanelOf(const std::string& name) { return name.substr(0, name.find("/content/")); }

OnScreen::Names OnScreen::Buttons() {
    Names names;
    for (auto& target : Targets()) names.insert(target.Name);
    return names;
}

OnScreen::Names OnScreen::Sights() {
    Names sights;
    std::map<std::string, int> count;
    for (auto& seen : Screens::See()) {
        if (seen.Cut.IsEmpty() || !std::ranges::any_of(seen.What->Visuals(), &Visual::IsLive)) continue;
        std::string name = Script::PathOf(seen.What->Owner());
        sights.insert(name + "#" + std::to_string(++count[name]));
    }
    return sights;
}

std::optional<Point> OnScreen::Reach(Object& o) {
    constexpr double patience = 2, betweenLooks = .25;
    auto find = [&]() -> std::optional<Point> {
        auto seen = Screens::Find(o);
        if (!seen) return {};
        SeenBox aim = Script::AimAt(*seen);
        if (!Script::WhyNotPress(aim).empty()) return {};
        return aim.Place.Origin;
    };
    if (auto there = find()) return there;
    for (Scroll* list = o.GetAbove<Scroll>(); list; list = list->Owner().Parent()->GetAbove<Scroll>()) list->Show(o, 0);
    for (double waited = 0; waited < patience; waited += betweenLooks) {
        Script::Run(betweenLooks);
        if (auto there = find()) return there;
    }
    return {};
}

bool OnScreen::Press(Object& o, int times) {
    auto at = Reach(o);
    if (!at) return false;
    Script::Touch(*at, {}, TapSeconds);
    Script::Run(BetweenTaps);
    if (times > 1) Script::Touch(*at, {}, TapSeconds);
    else Script::Run(TapSeconds + Time::Step);
    Script::Run(Settles);
    return true;
}

bool OnScreen::Press(const std::string& name) {
    auto targets = Targets();
    auto target = std::ranges::find(targets, name, &Target::Name);
    return target != targets.end() && Press(*target->What);
}
