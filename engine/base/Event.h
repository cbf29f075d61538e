#pragma once
#include <functional>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "engine/base/Fields.h"

class Subscription;

// Base class of all events, independent of their arguments.
class EventBase {
public:
    EventBase(const EventBase&) = delete;

    const std::string& Name;
    const int Id;
    long PostCount = 0;  // number of posts since the program started

    // Converts `argumentText` to the event's argument and posts the event. Returns false if the text cannot be
    // converted. Used by test scripts.
    bool PostWithParsedArgument(const std::string& argumentText) { return parseArgumentAndPost(*this, argumentText); }
    // Returns all events, sorted by ID.
    static const std::vector<EventBase*>& GetAll();
    static EventBase* Find(std::string_view name);

protected:
    // Registers the event. Its name and listeners are never freed, because a trivial destructor makes files with many
    // events compile faster.
    EventBase(const char* name, int id, bool (*parseArgumentAndPost)(EventBase&, const std::string&));

    struct Listener {
        std::shared_ptr<const void> Callback;  // null after the subscription has ended

        // Prevents all further calls. It is not enough to remove the listener from the list, because a Post() that is
        // in progress iterates over an earlier version of the list.
        void ClearCallback() { Callback = nullptr; }
    };
    using ListenerList = std::vector<std::shared_ptr<Listener>>;
    // Counts the post and returns the current listeners.
    std::shared_ptr<const ListenerList> BeginPostToListeners();
    Subscription AddListener(std::shared_ptr<const void> typeErasedCallback);

private:
    void RemoveListener(const std::shared_ptr<Listener>& listener);

    bool (*const parseArgumentAndPost)(EventBase&, const std::string&);
    std::shared_ptr<const ListenerList>& listeners;
};

// Keeps a listener registered until this object is destroyed.
class Subscription {
public:
    Subscription(const EventBase& event, std::function<void()> end) : event(&event), end(std::move(end)) {}
    Subscription(Subscription&& other) noexcept : event(other.event), end(std::exchange(other.end, nullptr)) {}
    Subscription& operator=(Subscription&& o) noexcept {
        std::swap(event, o.event);
        std::swap(end, o.end);
        return *this;
    }
    ~Subscription() {
        if (end) end();
    }
    bool IsForEvent(const EventBase& eventToCheck) const { return event == &eventToCheck; }

private:
    const EventBase* event;
    std::function<void()> end;
};

// An event with arguments of the types A. Post() calls the listeners immediately, in the order of registration.
// Listeners that are added during a post are called from the next post on. If a listener throws, the remaining
// listeners are not called.
template <class... A>
class Event : public EventBase {
    using Function = std::function<void(A...)>;

public:
    Event(const char* name, int id) : EventBase(name, id, &ParseAndPost) {}

    void Post(A... payload) {
        auto currentListeners = BeginPostToListeners();
        for (auto& listener : *currentListeners)
            if (auto callback = listener->Callback) (*static_cast<const Function*>(callback.get()))(payload...);
    }

    [[nodiscard]] Subscription Listen(Function callback) {
        return AddListener(std::make_shared<const Function>(std::move(callback)));
    }

private:
    template <class T>
    static constexpr bool IsWritable = std::is_arithmetic_v<T> || std::same_as<T, std::string> || NamedEnum<T>;

    static bool ParseAndPost(EventBase& baseEvent, const std::string& argumentText) {
        auto& event = static_cast<Event&>(baseEvent);
        if constexpr (sizeof...(A) == 0) {
            if (argumentText.empty()) event.Post();
            return argumentText.empty();
        } else if constexpr (sizeof...(A) == 1 && (IsWritable<std::remove_cvref_t<A>> && ...)) {
            std::tuple<std::remove_cvref_t<A>...> payload;
            if (!ReadValue(Value(argumentText), std::get<0>(payload))) return false;
            event.Post(std::get<0>(payload));
            return true;
        } else {
            return false;
        }
    }
};

// Declares an event: EVENT(DieEnemy, 19, const EnemyDieData&) creates On::DieEnemy with ID 19. Use
// On::DieEnemy.Post(data) and Listen(On::DieEnemy, …).
#define EVENT(Name, Id, ...)                   \
    namespace On {                             \
    inline Event<__VA_ARGS__> Name{#Name, Id}; \
    }
