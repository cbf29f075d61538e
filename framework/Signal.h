#pragma once
#include <functional>
#include <vector>

// An event that belongs to one long-lived object, for listeners that live as long. A raise walks them as they stood
// when it began.
template <class... A>
class Signal {
public:
    void Subscribe(std::function<void(A...)> listener) { listeners.push_back(std::move(listener)); }
    // From now on whatever the other one raises comes out of this one too.
    void Follow(Signal& other) {
        other.Subscribe([this](A... payload) { Raise(payload...); });
    }
    void Raise(A... payload) const {
        auto walked = listeners;
        for (auto& listener : walked) listener(payload...);
    }

private:
    std::vector<std::function<void(A...)>> listeners;
};
