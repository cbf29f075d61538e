#include "app/check/Events.h"

#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/UIView.h"
#include "services/remote/EventTurns.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/EventTabs.h"

namespace {
bool HasTurns(const EventKind& event) {
    auto isIts = [&](const EventTurns& turns) { return turns.StartName == event.Announced->Start.Name; };
    return !event.Announced || std::ranges::any_of(LocalRemoteConfig::Calendar(), isIts);
}

// What on that screen asks for its event and stands in none, the first is enough; and a page that its tabs lack.
void CheckScreen(const Template& screen, const Need& need, Faults& faults) {
    Object& asleep = World::Scene().AddChild("check");
    asleep.SetActive(false);
    Object& made = screen.Make(asleep);
    if (!made.Get<UIBackableView>() && !screen.Name.starts_with("Scene/")) return;  // a piece of one
    auto* tabs = made.GetBelow<EventTabs>();
    if (auto page = tabs ? tabs->Missing() : EventTabStatus::None; page != EventTabStatus::None)
        faults.push_back({need.File, need.Line, screen.Name + " needs a tab and a view for " + NameOf(page)});
    for (auto* part : made.AllBelow<NeedsEvent>()) {
        Object& owner = dynamic_cast<Component*>(part)->Owner();
        if (owner.GetAbove<InEvent>()) continue;
        faults.push_back({need.File, need.Line, owner.Name + " in " + screen.Name + " needs InEvent Event=..."});
        return;
    }
}
}  // namespace

Faults FindEventFaults(const std::vector<Need>& needs) {
    Faults faults;
    for (const EventKind& event : EventKind::All()) {
        if (event.Packages.Rows && !EventSpec::Has(event.Id))
            faults.push_back({"ui/events/descriptions", 0, "nothing describes the event " + NameOf(event.Id)});
        if (!HasTurns(event))
            faults.push_back({LocalRemoteConfig::File, 0, "there are no turns of the event " + NameOf(event.Id)});
    }
    std::set<std::string> seen;
    for (const Need& need : needs) {
        if (need.Kind != "template" && need.Kind != "scene") continue;
        const Template* screen = Template::Find(need.Kind == "scene" ? "Scene/" + need.Name : need.Name);
        if (screen && screen->IsScreen() && seen.insert(screen->Name).second) CheckScreen(*screen, need, faults);
    }
    return faults;
}
