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
        auto pipe = PipeOf<M>();
        auto call = [listener = std::move(listener)](const void* message) {
            listener(*static_cast<const M*>(message));
        };
        auto added = std::make_shared<Listener>(std::move(call));
        pipe->push_back(added);
        return Hold([pipe, added] {
            std::erase(*pipe, added);
            *added = nullptr;
        });
    }
    template <class M>
    void Dispatch(const M& message = {}) {
        auto walked = *PipeOf<M>();  // who comes meanwhile counts from the next message on
        for (auto& listener : walked)
            if (auto call = *listener) call(&message);
    }

private:
    using Listener = std::function<void(const void*)>;  // nothing once it has stopped listening
    using Pipe = std::vector<std::shared_ptr<Listener>>;

    template <class M>
    std::shared_ptr<Pipe> PipeOf() {
        auto& pipe = pipes[typeid(M)];
        if (!pipe) pipe = std::make_shared<Pipe>();
        return pipe;
    }

    std::map<std::type_index, std::shared_ptr<Pipe>> pipes;  // a listener may outlive the bus
};
