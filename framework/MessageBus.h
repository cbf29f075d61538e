#pragma once
#include <map>
#include <typeindex>

#include "framework/Architecture.h"
#include "framework/Signal.h"

template <class M>
using MessagePipe = Signal<const M&>;
template <class M>
using MessageListener = typename MessagePipe<M>::Listener;

// Carries messages about the account to whoever listens for their type, inside the call and in order of listening.
class IMessageBusService : public IService {
public:
    // Returns what UnRegister takes. Whoever has an owner listens until that object is destroyed.
    template <class M>
    MessageListener<M> Register(MessageListener<M> listener, const Object* owner = nullptr) {
        return PipeOf<M>().Subscribe(std::move(listener), owner);
    }
    // Takes back the last of its registrations, if there is one. A message that is under way still reaches it.
    template <class M>
    void UnRegister(const MessageListener<M>& listener) {
        PipeOf<M>().Unsubscribe(listener);
    }
    template <class M>
    void Dispatch(const M& message = {}) {
        PipeOf<M>().Raise(message);
    }

private:
    template <class M>
    MessagePipe<M>& PipeOf() {
        auto& pipe = pipes[typeid(M)];
        if (!pipe) pipe = std::make_shared<MessagePipe<M>>();
        return *std::static_pointer_cast<MessagePipe<M>>(pipe);
    }

    std::map<std::type_index, std::shared_ptr<void>> pipes;
};
