#include "save/StoredRecord.h"

bool IsReadCompletely(const Value& stored, const Value& read) {
    if (auto* map = stored.AsMap())
        return map->empty() || std::ranges::any_of(*map, [&](auto& entry) {
                   return read.Find(entry.first) && IsReadCompletely(entry.second, *read.Find(entry.first));
               });
    auto isRead = [&read](const Value& entry) {
        return read.AsList() &&
               std::ranges::any_of(*read.AsList(), std::bind_front(IsReadCompletely, std::cref(entry)));
    };
    if (auto* list = stored.AsList()) return list->empty() || std::ranges::any_of(*list, isRead);
    return stored.ToText() == read.ToText();
}
