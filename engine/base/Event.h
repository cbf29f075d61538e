#pragma once
#include <functional>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "engine/base/Fields.h"

class Subscription;

// What all events share, whatever they carry.
class EventBase {
public:
    EventBase(const EventBase&) = delete;

    const std::string& Name;
    const int Id;
    long Posts = 0;  // since the program started; play scripts count them

    // Posts with a payload written as text, as play scripts do. False: this event carries no such thing.
    bool PostFromText(const std::string& payload) { return postText(*this, payload); }
    // All events in order of their numbers.
    static const std::vector<EventBase*>& GetAll();
    static EventBase* Find(std::string_view name);

protected:
    // Events live as long as the program and are many: what they own is never freed, so that a file that knows them all
    // pays next to nothing for it.
    EventBase(const char* name, int id, bool (*postText)(EventBase&, const std::string&));

    struct Listener {
        std::shared_ptr<const void> Call;  // the function; nothing once it has stopped listening
    };
    using List = std::vector<std::shared_ptr<Listener>>;
    // Counts a post and gives those who listen just now.
    std::shared_ptr<const List> BeginPost();
    Subscription AddListener(std::shared_ptr<const void> callback);

private:
    bool (*const postText)(EventBase&, const std::string&);
    std::shared_ptr<const List>& listeners;
};

// One listening. It ends with this object.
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
    bool IsFor(const EventBase& e) const { return event == &e; }

private:
    const EventBase* event;
    std::function<void()> end;
};

// Tells whoever listens, inside the call and in order of listening. A post walks the listeners as they stood when it
// began, but skips those that ended meanwhile. A listener's error ends the post and reaches the poster.
template <class... A>
class Event : public EventBase {
    using Function = std::function<void(A...)>;

public:
    Event(const char* name, int id) : EventBase(name, id, &PostAs) {}

    void Post(A... payload) {
        auto walked = BeginPost();
        for (auto& listener : *walked)
            if (auto call = listener->Call) (*static_cast<const Function*>(call.get()))(payload...);
    }

    [[nodiscard]] Subscription Listen(Function callback) {
        return AddListener(std::make_shared<const Function>(std::move(callback)));
    }

private:
    template <class T>
    static constexpr bool IsWritable = std::is_arithmetic_v<T> || std::same_as<T, std::string> || NamedEnum<T>;

    static bool PostAs(EventBase& self, const std::string& text) {
        auto& event = static_cast<Event&>(self);
        if constexpr (sizeof...(A) == 0) {
            if (text.empty()) event.Post();
            return text.empty();
        } else if constexpr (sizeof...(A) == 1 && (IsWritable<std::remove_cvref_t<A>> && ...)) {
            std::tuple<std::remove_cvref_t<A>...> payload;
            if (!ReadValue(Value(text), std::get<0>(payload))) return false;
            event.Post(std::get<0>(payload));
            return true;
        } else {
            return false;
        }
    }
};

// EVENT(DieEnemy, 19, const EnemyDieData&) declares On::DieEnemy: On::DieEnemy.Post(data); Listen(On::DieEnemy, …).
#define EVENT(Name, Id, ...)                   \
    namespace On {                             \
    inline Event<__VA_ARGS__> Name{#Name, Id}; \
    }
