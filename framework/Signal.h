#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/world/Ref.h"

// An event that belongs to one long-lived object. A raise walks its listeners as they stood when it began, but leaves
// out those whose owner has been destroyed.
template <class... A>
class Signal {
public:
    // A function that is known again: its copies are the same listener.
    class Listener {
    public:
        template <std::invocable<A...> F>
        Listener(F call) : call(std::make_shared<const std::function<void(A...)>>(std::move(call))) {}
        bool operator==(const Listener&) const = default;

    private:
        friend Signal;
        std::shared_ptr<const std::function<void(A...)>> call;
    };

    // Returns what Unsubscribe takes. Whoever has an owner listens until that object is destroyed.
    Listener Subscribe(Listener listener, const Object* owner = nullptr) {
        std::erase_if(entries, [](const Entry& entry) { return entry.IsOver(); });
        entries.push_back({listener, owner ? std::optional(GetLife(*owner)) : std::nullopt});
        return listener;
    }
    // Takes back the last of its subscriptions, if there is one.
    void Unsubscribe(const Listener& listener) {
        for (size_t i = entries.size(); i-- > 0;)
            if (entries[i].Who == listener) return void(entries.erase(entries.begin() + ptrdiff_t(i)));
    }
    // From now on whatever the other one raises comes out of this one too.
    void ForwardFrom(Signal& other) {
        other.Subscribe([this](A... payload) { Raise(payload...); });
    }
    void Raise(A... payload) const {
        auto walked = entries;
        for (const Entry& entry : walked)
            if (!entry.IsOver()) (*entry.Who.call)(payload...);
    }

private:
    struct Entry {
        Listener Who;
        std::optional<Life> Owner;

        bool IsOver() const { return Owner && !Owner->IsAlive(); }
    };
    std::vector<Entry> entries;
};
