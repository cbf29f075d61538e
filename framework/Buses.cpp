#include <cxxabi.h>

#include "framework/CommandBus.h"
#include "framework/MessageBus.h"

namespace {
class CommandBusService : public ICommandBusService {
    Task<> OnInit() override { co_return; }
};
class MessageBusService : public IMessageBusService {
    Task<> OnInit() override { co_return; }
};
SERVICE(ICommandBusService, CommandBusService)
SERVICE(IMessageBusService, MessageBusService)
}  // namespace

std::string ICommandBusService::NameOfType(const std::type_info& type) {
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    std::string text = name ? name : type.name();
    std::free(name);
    return text;
}
