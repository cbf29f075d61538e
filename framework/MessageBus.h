#pragma once
#include <map>
#include <typeindex>

#include "engine/base/Hold.h"
#include "framework/Architecture.h"

// Carries messages about the account to whoever listens for their type, inside the call and in order of listening.
class IMessageBusService : public IService {
public:
    // Until the hold is given back.
    template <class M>
    Hold Register(std::function<void(const M&)> listener) {
        auto& pipe = pipes[typeid(M)];
        auto call = [listener = std::move(listener)](const void* message) {
            listener(*static_cast<const M*>(message));
        };
        pipe.push_back(std::make_shared<Listener>(std::move(call)));
        return Hold([&pipe, listener = pipe.back()] { std::erase(pipe, listener); });
    }
    template <class M>
    void Dispatch(const M& message = {}) {
        auto walked = pipes[typeid(M)];  // who comes or goes meanwhile counts from the next message on
        for (auto& listener : walked) (*listener)(&message);
    }

private:
    using Listener = std::function<void(const void*)>;
    std::map<std::type_index, std::vector<std::shared_ptr<Listener>>> pipes;
};
