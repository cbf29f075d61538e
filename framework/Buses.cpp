/*
 * Provides the concrete services behind the two bus interfaces.
 */
#include "framework/CommandBus.h"
#include "framework/MessageBus.h"

namespace {
class CommandBusService : public ICommandBusService {
    // Completes at once, because the inherited handler map starts empty and Register() fills it.
    Task<> OnInit(Architecture&) override { co_return; }
};
class MessageBusService : public IMessageBusService {
    Task<> OnInit(Architecture&) override { co_return; }
};
SERVICE(ICommandBusService, CommandBusService)
SERVICE(IMessageBusService, MessageBusService)
}  // namespace
