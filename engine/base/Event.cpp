#include "engine/base/Event.h"

namespace {
std::vector<EventBase*>& GetRegistry() {
    static std::vector<EventBase*> all;
    return all;
}
}  // namespace

EventBase::EventBase(const char* name, int id, bool (*parseAndPost)(EventBase&, const std::string&))
    : Name(*new std::string(name)),
      Id(id),
      parseAndPost(parseAndPost),
      listeners(*new std::shared_ptr<const ListenerList>(std::make_shared<ListenerList>())) {
    auto& all = GetRegistry();
    all.insert(std::upper_bound(all.begin(), all.end(), id, [](int id, EventBase* e) { return id < e->Id; }), this);
}

std::shared_ptr<const EventBase::ListenerList> EventBase::CountPostAndGetListeners() {
    PostCount++;
    return listeners;
}

Subscription EventBase::AddListener(std::shared_ptr<const void> callback) {
    auto listener = std::make_shared<Listener>(Listener{std::move(callback)});
    auto updated = std::make_shared<ListenerList>(*listeners);
    updated->push_back(listener);
    listeners = updated;
    return Subscription(*this, [this, listener] {
        listener->Callback = nullptr;
        auto updated = std::make_shared<ListenerList>(*listeners);
        std::erase(*updated, listener);
        listeners = updated;
    });
}

const std::vector<EventBase*>& EventBase::GetAll() { return GetRegistry(); }

EventBase* EventBase::Find(std::string_view name) {
    for (EventBase* e : GetRegistry())
        if (e->Name == name) return e;
    return nullptr;
}
