#pragma once
#include <functional>
#include <vector>

#include "engine/base/Event.h"

// Events of any payload as one: something has changed, whatever it is.
class Signals {
public:
    Signals() = default;
    template <class... E>
    explicit Signals(E&... events) : sources{SourceOf(events)...} {}

    // Calls back at each of them, for as long as the answer is kept.
    std::vector<Subscription> Listen(const std::function<void()>& changed) const {
        std::vector<Subscription> listening;
        for (auto& source : sources) listening.push_back(source(changed));
        return listening;
    }

private:
    using Source = std::function<Subscription(std::function<void()>)>;
    template <class... A>
    static Source SourceOf(Event<A...>& event) {
        return [&event](std::function<void()> changed) { return event.Listen([changed](A...) { changed(); }); };
    }

    std::vector<Source> sources;
};
