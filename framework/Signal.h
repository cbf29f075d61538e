#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/world/Ref.h"

// An event of one long-lived object. Raise() calls all listeners that were registered when the call began, except for
// listeners whose owner has been destroyed.
template <class... A>
class Signal {
public:
    // A callback that can be compared. Copies of a listener are equal.
    class Listener {
    public:
        template <std::invocable<A...> F>
        Listener(F call) : call(std::make_shared<const std::function<void(A...)>>(std::move(call))) {}
        bool operator==(const Listener&) const = default;

    private:
        friend Signal;
        std::shared_ptr<const std::function<void(A...)>> call;
    };

    // Adds a listener and returns it for Unsubscribe(). If `owner` is given, the subscription ends when the owner is
    // destroyed.
    Listener Subscribe(Listener listener, const Object* owner = nullptr) {
        std::erase_if(entries, [](const Entry& entry) { return entry.IsExpired(); });
        entries.push_back({listener, owner ? std::optional(GetObjectLifetime(*owner)) : std::nullopt});
        return listener;
    }
    // Removes the listener's last subscription, if any.
    void Unsubscribe(const Listener& listener) {
        for (size_t i = entries.size(); i-- > 0;)
            if (entries[i].Callback == listener) return void(entries.erase(entries.begin() + ptrdiff_t(i)));
    }
    // Raises this signal whenever `sourceSignal` is raised.
    void RaiseOnSignal(Signal& sourceSignal) {
        sourceSignal.Subscribe([this](A... payload) { Raise(payload...); });
    }
    void Raise(A... payload) const {
        auto current = entries;
        for (const Entry& entry : current)
            if (!entry.IsExpired()) (*entry.Callback.call)(payload...);
    }

private:
    struct Entry {
        Listener Callback;
        std::optional<ObjectLifetime> Owner;

        bool IsExpired() const { return Owner && !Owner->IsAlive(); }
    };
    std::vector<Entry> entries;
};
