#include "engine/world/TagGroup.h"

#include <unordered_map>

TagGroup& TagGroup::Get(const std::string& tag) {
    // Groups are never deleted, because holds can still refer to them when the program ends.
    static auto& groups = *new std::unordered_map<std::string, TagGroup>;
    auto [entry, isNew] = groups.try_emplace(tag);
    TagGroup& group = entry->second;
    const size_t slash = tag.rfind('/');
    if (isNew && slash != std::string::npos) group.Parent = &Get(tag.substr(0, slash));
    return group;
}

ScopedHold Routines::Pause(const Tag& tag) {
    TagGroup& group = TagGroup::Get(tag.Text);
    group.Pauses++;
    return ScopedHold([&group] { group.Pauses--; });
}

bool Routines::IsPaused(const Tag& tag) { return TagGroup::Get(tag.Text).IsPaused(); }
