#pragma once
#include <map>
#include <typeindex>

#include "framework/Architecture.h"
#include "framework/Signal.h"

template <class M>
using MessagePipe = Signal<const M&>;
template <class M>
using MessageListener = typename MessagePipe<M>::Listener;

// A function object that removes a registration. Only the first call has an effect, even if the object was copied.
class UnRegister {
public:
    explicit UnRegister(std::function<void()> call) : call(std::make_shared<std::function<void()>>(std::move(call))) {}
    void operator()() const {
        if (auto once = std::exchange(*call, nullptr)) once();
    }

private:
    std::shared_ptr<std::function<void()>> call;
};

// Delivers account messages synchronously to all listeners of their type, in order of registration.
class IMessageBusService : public IService {
public:
    // Adds a listener. If `owner` is given, the listener is removed when the owner is destroyed.
    template <class M>
    ::UnRegister Register(MessageListener<M> listener, const Object* owner = nullptr) {
        auto pipe = GetPipe<M>();
        pipe->Subscribe(listener, owner);
        return ::UnRegister([pipe, listener] { pipe->Unsubscribe(listener); });
    }
    // Removes the last registration of this listener, if any. The listener still receives a message that is being
    // delivered at the moment.
    template <class M>
    void UnRegister(const MessageListener<M>& listener) {
        GetPipe<M>()->Unsubscribe(listener);
    }
    template <class M>
    void Dispatch(const M& message = {}) {
        GetPipe<M>()->Raise(message);
    }

private:
    template <class M>
    std::shared_ptr<MessagePipe<M>> GetPipe() {
        auto& pipe = pipes[typeid(M)];
        if (!pipe) pipe = std::make_shared<MessagePipe<M>>();
        return std::static_pointer_cast<MessagePipe<M>>(pipe);
    }

    std::map<std::type_index, std::shared_ptr<void>> pipes;
};
