// Checks that each event has a description, dates, and complete screens.
#include "app/check/Events.h"

#include "app/check/InactiveInstance.h"
#include "engine/world/Template.h"
#include "panels/UIView.h"
#include "services/remote/LocalRemoteConfig.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/EventTabs.h"

namespace {
using ErrorMessage = std::optional<std::string>;  // nullopt = no error

// Whether the remote configuration contains the periods of an event that starts with this setting.
bool HasDates(const std::string& startSettingName) {
    return std::ranges::count(LocalRemoteConfig::LoadEventPlans(), startSettingName, &EventPlan::StartSettingName) > 0;
}

void CheckEvent(const EventDefinition& event, FileErrors& errors) {
    const std::string eventName = GetEnumName(event.Id);
    const bool hasEventScreen = event.Packages.Rows != nullptr;  // false for battle passes
    if (hasEventScreen && !EventSpec::Exists(event.Id))
        errors.push_back(
            {.File = "ui/events/descriptions", .Message = "the event " + eventName + " has no description"});
    const bool needsDates = event.Announcement.has_value();
    if (needsDates && !HasDates(event.Announcement->Start.Name))
        errors.push_back({.File = LocalRemoteConfig::File, .Message = "the event " + eventName + " has no dates"});
}

// Returns the first object that needs an InEvent component on itself or a parent but has none. InEvent specifies which
// event the object displays. Returns nullptr if all objects are correct.
const Object* FindObjectWithoutEvent(const Object& screen) {
    for (const Component* component : screen.FindComponentsInChildren<Component>()) {
        const bool needsEvent = dynamic_cast<const NeedsEvent*>(component) != nullptr;
        const bool hasEvent = component->Owner().FindComponentInParents<InEvent>() != nullptr;
        if (needsEvent && !hasEvent) return &component->Owner();
    }
    return nullptr;
}

ErrorMessage FindMissingEventError(const std::string& screenName, const Object& screen) {
    const Object* object = FindObjectWithoutEvent(screen);
    if (!object) return std::nullopt;
    return object->Name + " in " + screenName + " needs a component InEvent on itself or a parent";
}

// Checks the tabs for the pages of an event. There must be a tab for the first page, and a page for each tab.
ErrorMessage FindMissingTabError(const std::string& screenName, const Object& screen) {
    const EventTabs* tabs = screen.FindComponentInChildren<EventTabs>();
    if (!tabs) return std::nullopt;
    const EventPage missingPage = tabs->FindPageMissingInTemplate();
    const bool isComplete = missingPage == EventPage::None;
    if (isComplete) return std::nullopt;
    return screenName + " needs a tab and a view for " + GetEnumName(missingPage);
}

// Whether the template is a complete screen. Other templates, such as list items, are only parts of a screen.
bool IsPanelOrScene(const Template& screenTemplate, const Object& screen) {
    return screen.GetComponent<UIBackableView>() || screenTemplate.Name.starts_with("Scene/");
}

// Checks the parts of a screen that display events. Errors are located at `reference`, which refers to the screen.
void CheckEventsOnScreen(const Template& screenTemplate, const AssetReference& reference, FileErrors& errors) {
    const Object& screen = AddInactiveInstanceToScene(screenTemplate);  // the scene destroys it at its end
    if (!IsPanelOrScene(screenTemplate, screen)) return;
    for (const ErrorMessage& message :
         {FindMissingTabError(screenTemplate.Name, screen), FindMissingEventError(screenTemplate.Name, screen)})
        if (message) errors.push_back({.File = reference.File, .Line = reference.Line, .Message = *message});
}

// Returns the screen that the reference names, or nullptr if it does not name a screen.
const Template* FindScreen(const AssetReference& reference) {
    const Template* source = nullptr;
    if (reference.Kind == "template" || reference.Kind == "panel") source = Template::Find(reference.Name);
    if (reference.Kind == "scene") source = Template::Find("Scene/" + reference.Name);
    return source && source->IsScreen() ? source : nullptr;
}

void CheckEventsOnReferencedScreens(const std::vector<AssetReference>& references, FileErrors& errors) {
    std::set<std::string> checkedScreens;
    for (const AssetReference& reference : references) {
        const Template* screen = FindScreen(reference);
        if (!screen) continue;
        const bool isFirstReference = checkedScreens.insert(screen->Name).second;
        if (isFirstReference) CheckEventsOnScreen(*screen, reference, errors);
    }
}
}  // namespace

FileErrors FindGameEventErrors(const std::vector<AssetReference>& references) {
    FileErrors errors;
    for (const EventDefinition& event : EventDefinition::GetAll()) CheckEvent(event, errors);
    CheckEventsOnReferencedScreens(references, errors);
    return errors;
}
