#include "app/check/Events.h"

#include "app/check/InactiveInstance.h"
#include "engine/world/Template.h"
#include "panels/UIView.h"
#include "services/remote/EventPlan.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/EventTabs.h"

namespace {
// Whether the remote configuration contains the event's periods, or the event needs none.
bool HasDates(const EventDefinition& event) {
    if (!event.Announcement) return true;
    const std::string& startName = event.Announcement->Start.Name;
    return std::ranges::count(LocalRemoteConfig::LoadEventPlans(), startName, &EventPlan::StartName) > 0;
}

void CheckEvent(const EventDefinition& event, FileErrors& errors) {
    const std::string eventName = GetEnumName(event.Id);
    const bool needsDescription = event.Packages.Rows != nullptr;
    if (needsDescription && !EventSpec::Exists(event.Id))
        errors.push_back(
            {.File = "ui/events/descriptions", .Message = "the event " + eventName + " has no description"});
    if (!HasDates(event))
        errors.push_back({.File = LocalRemoteConfig::File, .Message = "the event " + eventName + " has no dates"});
}

// Returns the first object that displays an event, although no parent specifies the event. Returns nullptr if there is
// none.
const Object* FindObjectWithoutEvent(const Object& screen) {
    for (NeedsEvent* component : screen.FindComponentsInChildren<NeedsEvent>()) {
        const Object& owner = dynamic_cast<Component&>(*component).Owner();
        const bool hasEvent = owner.FindComponentInParents<InEvent>();
        if (!hasEvent) return &owner;
    }
    return nullptr;
}

// Reports a missing page in the event's tabs, and an object that displays an event but does not specify it.
void CheckScreen(const Template& screenTemplate, const AssetReference& reference, FileErrors& errors) {
    auto addError = [&](const std::string& message) {
        errors.push_back({.File = reference.File, .Line = reference.Line, .Message = message});
    };
    const Object& screen = CreateInactiveInstance(screenTemplate);
    const bool isWholeScreen = screen.GetComponent<UIBackableView>() || screenTemplate.Name.starts_with("Scene/");
    if (!isWholeScreen) return;
    const EventTabs* tabs = screen.FindComponentInChildren<EventTabs>();
    const EventTabStatus missingPage = tabs ? tabs->FindMissingPage() : EventTabStatus::None;
    if (missingPage != EventTabStatus::None)
        addError(screenTemplate.Name + " needs a tab and a view for " + GetEnumName(missingPage));
    const Object* objectWithoutEvent = FindObjectWithoutEvent(screen);
    if (objectWithoutEvent)
        addError(objectWithoutEvent->Name + " in " + screenTemplate.Name + " needs InEvent Event=...");
}

// Returns the screen that the reference names, or nullptr if it does not name a screen.
const Template* FindScreen(const AssetReference& reference) {
    const Template* source = nullptr;
    if (reference.Kind == "template") source = Template::Find(reference.Name);
    if (reference.Kind == "scene") source = Template::Find("Scene/" + reference.Name);
    return source && source->IsScreen() ? source : nullptr;
}
}  // namespace

FileErrors FindEventErrors(const std::vector<AssetReference>& references) {
    FileErrors errors;
    for (const EventDefinition& event : EventDefinition::GetAll()) CheckEvent(event, errors);
    std::set<std::string> checkedScreens;
    for (const AssetReference& reference : references) {
        const Template* screen = FindScreen(reference);
        if (!screen) continue;
        const bool isFirstReference = checkedScreens.insert(screen->Name).second;
        if (isFirstReference) CheckScreen(*screen, reference, errors);
    }
    return errors;
}
