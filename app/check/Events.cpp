#include "app/check/Events.h"

#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/UIView.h"
#include "services/remote/EventPlan.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/EventTabs.h"

namespace {
bool HasDates(const EventDefinition& event) {
    auto isForEvent = [&](const EventPlan& plan) { return plan.StartName == event.Announcement->Start.Name; };
    return !event.Announcement || std::ranges::any_of(LocalRemoteConfig::LoadEventPlans(), isForEvent);
}

// Reports the first component on the screen that needs an event but has no InEvent component in its parents. Also
// reports a missing page in the event's tabs.
void CheckScreen(const Template& screen, const AssetReference& reference, FileErrors& errors) {
    Object& inactiveParent = World::GetScene().AddChild("check");
    inactiveParent.SetActive(false);
    Object& instance = screen.Instantiate(inactiveParent);
    if (!instance.GetComponent<UIBackableView>() && !screen.Name.starts_with("Scene/"))
        return;  // skips templates that are only a part of a screen
    auto* tabs = instance.FindComponentInChildren<EventTabs>();
    if (auto page = tabs ? tabs->FindMissingPage() : EventTabStatus::None; page != EventTabStatus::None)
        errors.push_back(
            {reference.File, reference.Line, screen.Name + " needs a tab and a view for " + GetEnumName(page)});
    for (auto* component : instance.FindComponentsInChildren<NeedsEvent>()) {
        Object& owner = dynamic_cast<Component*>(component)->Owner();
        if (owner.FindComponentInParents<InEvent>()) continue;
        errors.push_back(
            {reference.File, reference.Line, owner.Name + " in " + screen.Name + " needs InEvent Event=..."});
        return;
    }
}
}  // namespace

FileErrors FindEventErrors(const std::vector<AssetReference>& references) {
    FileErrors errors;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (event.Packages.Rows && !EventSpec::Exists(event.Id))
            errors.push_back(
                {"ui/events/descriptions", 0, "the event " + GetEnumName(event.Id) + " has no description"});
        if (!HasDates(event))
            errors.push_back({LocalRemoteConfig::File, 0, "the event " + GetEnumName(event.Id) + " has no dates"});
    }
    std::set<std::string> checkedScreens;
    for (const AssetReference& reference : references) {
        if (reference.Kind != "template" && reference.Kind != "scene") continue;
        const Template* screen = Template::Find(reference.Kind == "scene" ? "Scene/" + reference.Name : reference.Name);
        if (screen && screen->IsScreen() && checkedScreens.insert(screen->Name).second)
            CheckScreen(*screen, reference, errors);
    }
    return errors;
}
