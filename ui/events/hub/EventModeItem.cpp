#include "ui/events/hub/EventModeItem.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "save/events/EventModeUtils.h"

EventModeItem EventModeItem::Create(EventModeID id) {
    return {id, Base::EventMode[id].ZoneUnlockRequire, EventModeUtils::IsEventUnlocked(id)};
}

std::string EventModeItem::GetUnlockRequirementText() const {
    return Format("{0} <color=#ffff00>{1}</color>", Tr("EventMode/complete_zone_require"), ZoneUnlockRequire + 1);
}

std::vector<EventModeItem> EventModeItem::GetAll() {
    std::vector<EventModeItem> items;
    for (auto& row : Base::EventMode) items.push_back(Create(row.Id));
    std::ranges::stable_sort(items, {}, [](const EventModeItem& item) {
        return std::pair(!item.IsUnlock, item.GetSpec().Window.GetTimeLeft());
    });
    return items;
}
