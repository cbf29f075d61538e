#include "engine/Event.h"

namespace {
std::vector<EventBase*>& Registry() {
    static std::vector<EventBase*> all;
    return all;
}
}  // namespace

EventBase::EventBase(const char* name, int id) : Name(name), Id(id) {
    auto& all = Registry();
    all.insert(std::upper_bound(all.begin(), all.end(), id, [](int id, EventBase* e) { return id < e->Id; }), this);
}

void EventBase::Note() { Posts++; }

const std::vector<EventBase*>& EventBase::All() { return Registry(); }

EventBase* EventBase::Find(std::string_view name) {
    for (EventBase* e : Registry())
        if (e->Name == name) return e;
    return nullptr;
}
