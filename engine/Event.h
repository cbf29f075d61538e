#pragma once
#include <functional>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "engine/Fields.h"

// What all events share, whatever they carry.
class EventBase {
public:
    EventBase(const char* name, int id);
    EventBase(const EventBase&) = delete;

    const std::string Name;
    const int Id;
    long Posts = 0;  // since the program started; play scripts count them

    // Posts with a payload written as text, as play scripts do. False: this event carries no such thing.
    virtual bool PostText(const std::string& payload) = 0;
    // All events in order of their numbers.
    static const std::vector<EventBase*>& All();
    static EventBase* Find(std::string_view name);

protected:
    void Note();  // counts a post
};

// One listening. It ends with this object.
class Subscription {
public:
    Subscription(const EventBase& event, std::function<void()> end) : event(&event), end(std::move(end)) {}
    Subscription(Subscription&& o) noexcept : event(o.event), end(std::exchange(o.end, nullptr)) {}
    Subscription& operator=(Subscription&& o) noexcept {
        std::swap(event, o.event), std::swap(end, o.end);
        return *this;
    }
    ~Subscription() {
        if (end) end();
    }
    bool IsTo(const EventBase& e) const { return event == &e; }

private:
    const EventBase* event;
    std::function<void()> end;
};

// Tells whoever listens, inside the call and in order of listening. A post walks the listeners as they stood when it
// began, but skips those that ended meanwhile. A listener's error ends the post and reaches the poster.
template <class... A>
class Event : public EventBase {
public:
    using EventBase::EventBase;

    void Post(A... payload) {
        Note();
        auto walked = listeners;
        for (auto& listener : *walked)
            if (auto call = listener->Call) (*call)(payload...);  // a copy: it may end itself inside its own call
    }

    [[nodiscard]] Subscription Listen(std::function<void(A...)> call) {
        auto listener = std::make_shared<Listener>();
        listener->Call = std::make_shared<const std::function<void(A...)>>(std::move(call));
        auto changed = std::make_shared<List>(*listeners);
        changed->push_back(listener);
        listeners = changed;
        return Subscription(*this, [this, listener] {
            listener->Call = nullptr;
            auto changed = std::make_shared<List>(*listeners);
            std::erase(*changed, listener);
            listeners = changed;
        });
    }

    bool PostText(const std::string& text) override {
        if constexpr (sizeof...(A) == 0) {
            if (text.empty()) Post();
            return text.empty();
        } else if constexpr (sizeof...(A) == 1 && (IsWritable<std::remove_cvref_t<A>> && ...)) {
            std::tuple<std::remove_cvref_t<A>...> payload;
            return ReadValue(Value(text), std::get<0>(payload)) && (Post(std::get<0>(payload)), true);
        } else {
            return false;
        }
    }

private:
    struct Listener {
        std::shared_ptr<const std::function<void(A...)>> Call;
    };
    using List = std::vector<std::shared_ptr<Listener>>;
    template <class T>
    static constexpr bool IsWritable = std::is_arithmetic_v<T> || std::same_as<T, std::string> || NamedEnum<T>;

    std::shared_ptr<const List> listeners = std::make_shared<List>();
};

// EVENT(DieEnemy, 19, const EnemyDieData&) declares On::DieEnemy: On::DieEnemy.Post(data); Listen(On::DieEnemy, …).
#define EVENT(Name, Id, ...)                   \
    namespace On {                             \
    inline Event<__VA_ARGS__> Name{#Name, Id}; \
    }
