#pragma once
#include <map>
#include <memory>
#include <stdexcept>
#include <typeindex>

#include "engine/device/Task.h"
#include "framework/Architecture.h"
#include "framework/TypeName.h"

class AnyCommandHandler {
public:
    virtual ~AnyCommandHandler() = default;
};
// Executes commands of type `C`. Each command type defines the type of its result as `Response`, which can be void.
template <class C>
class ICommandHandler : public AnyCommandHandler {
public:
    virtual Task<typename C::Response> Execute(C command) = 0;
};

// Passes commands to their handlers, so that screens do not depend on the server.
class ICommandBusService : public IService {
public:
    // Registers the handler for commands of type `C`, and replaces the previous one.
    template <class C>
    void Register(std::shared_ptr<ICommandHandler<C>> handler) {
        handlers[typeid(C)] = std::move(handler);
    }
    // Removes the handler of type `H`. Throws if it is not registered.
    template <class H>
    void UnRegister() {
        auto isMeant = [](auto& registered) { return dynamic_cast<H*>(registered.second.get()); };
        if (std::erase_if(handlers, isMeant) > 0) return;
        throw std::logic_error("The command handler was never registered for " + GetFullTypeName(typeid(H)) + " type.");
    }
    void Clear() { handlers.clear(); }

    // Executes a command and returns the handler's response. The returned task throws if the handler fails or is
    // missing.
    template <class C>
    Task<typename C::Response> Execute(C command) {
        auto handler = std::static_pointer_cast<ICommandHandler<C>>(handlers[typeid(C)]);
        if (!handler)
            throw std::runtime_error("[CommandBus] Command type is not support: " + GetFullTypeName(typeid(C)));
        co_return co_await handler->Execute(std::move(command));
    }

private:
    std::map<std::type_index, std::shared_ptr<AnyCommandHandler>> handlers;
};
