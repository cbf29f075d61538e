/*
 * Keeps a registry of all events and the listeners of each one. A list of listeners is never
 * changed once it is published: adding or removing a listener replaces it with a modified copy. A
 * post in progress shares ownership of the list it started with, so callbacks can add and remove
 * listeners meanwhile.
 */
#include "engine/base/Event.h"

namespace {
std::vector<EventBase*>& GetRegistry() {
    static std::vector<EventBase*> all;
    return all;
}
}  // namespace

EventBase::EventBase(const char* name, int id, bool (*parseArgumentAndPost)(EventBase&, const std::string&))
    : Name(*new std::string(name)),
      Id(id),
      parseArgumentAndPost(parseArgumentAndPost),
      listeners(*new std::shared_ptr<const ListenerList>(std::make_shared<ListenerList>())) {
    auto& all = GetRegistry();
    // Keeps the registry sorted: ID 12 goes between 5 and 19. Events with equal IDs stay in order
    // of construction.
    all.insert(std::upper_bound(all.begin(), all.end(), id, [](int id, EventBase* e) { return id < e->Id; }), this);
}

std::shared_ptr<const EventBase::ListenerList> EventBase::BeginPostToListeners() {
    PostCount++;
    return listeners;
}

Subscription EventBase::AddListener(std::shared_ptr<const void> typeErasedCallback) {
    auto newListener = std::make_shared<Listener>(Listener{std::move(typeErasedCallback)});
    ListenerList newList = *listeners;
    newList.push_back(newListener);
    listeners = std::make_shared<const ListenerList>(std::move(newList));
    return Subscription(*this, [this, newListener] { RemoveListener(newListener); });
}

void EventBase::RemoveListener(const std::shared_ptr<Listener>& listener) {
    listener->ClearCallback();
    ListenerList remaining = *listeners;
    // Compares pointers, so a function that was registered twice loses only this registration.
    std::erase(remaining, listener);
    listeners = std::make_shared<const ListenerList>(std::move(remaining));
}

const std::vector<EventBase*>& EventBase::GetAll() { return GetRegistry(); }

EventBase* EventBase::Find(std::string_view name) {
    for (EventBase* event : GetRegistry())
        if (event->Name == name) return event;
    return nullptr;
}
