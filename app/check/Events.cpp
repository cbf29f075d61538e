#include "app/check/Events.h"

#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/UIView.h"
#include "services/remote/EventPlan.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/EventTabs.h"

namespace {
bool HasTurns(const EventDefinition& event) {
    auto isIts = [&](const EventPlan& turns) { return turns.StartName == event.Announcement->Start.Name; };
    return !event.Announcement || std::ranges::any_of(LocalRemoteConfig::LoadEventPlans(), isIts);
}

// Reports the first component on the screen that needs an event but has no InEvent above it, and a page that the
// event's tabs lack.
void CheckScreen(const Template& screen, const AssetReference& need, FileErrors& faults) {
    Object& asleep = World::GetScene().AddChild("check");
    asleep.SetActive(false);
    Object& made = screen.Instantiate(asleep);
    if (!made.Get<UIBackableView>() && !screen.Name.starts_with("Scene/")) return;  // only part of a screen
    auto* tabs = made.FindInChildren<EventTabs>();
    if (auto page = tabs ? tabs->FindMissingPage() : EventTabStatus::None; page != EventTabStatus::None)
        faults.push_back({need.File, need.Line, screen.Name + " needs a tab and a view for " + NameOf(page)});
    for (auto* part : made.FindAllInChildren<NeedsEvent>()) {
        Object& owner = dynamic_cast<Component*>(part)->Owner();
        if (owner.FindInParents<InEvent>()) continue;
        faults.push_back({need.File, need.Line, owner.Name + " in " + screen.Name + " needs InEvent Event=..."});
        return;
    }
}
}  // namespace

FileErrors FindEventErrors(const std::vector<AssetReference>& references) {
    FileErrors faults;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (event.Packages.Rows && !EventSpec::Exists(event.Id))
            faults.push_back({"ui/events/descriptions", 0, "nothing describes the event " + NameOf(event.Id)});
        if (!HasTurns(event))
            faults.push_back({LocalRemoteConfig::File, 0, "there are no turns of the event " + NameOf(event.Id)});
    }
    std::set<std::string> seen;
    for (const AssetReference& need : references) {
        if (need.Kind != "template" && need.Kind != "scene") continue;
        const Template* screen = Template::Find(need.Kind == "scene" ? "Scene/" + need.Name : need.Name);
        if (screen && screen->IsScreen() && seen.insert(screen->Name).second) CheckScreen(*screen, need, faults);
    }
    return faults;
}
