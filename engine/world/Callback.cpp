#include "engine/world/Callback.h"

std::string CallbackBase::GetBindingError(const Action& action, bool hasArgument) const {
    std::string name(action.Name);
    if (action.Argument && !hasArgument) return name + " wants a value in brackets: " + action.Argument->Name;
    if (!action.Argument && hasArgument) return name + " takes no value in brackets";
    if (action.Payload && (!payload || *payload != *action.Payload))
        return name + " wants what this event does not tell";
    return "";
}

void CallbackBase::Bind(Component& target, const Action& action, Value argument) {
    calls.push_back([&target, call = action.Call, argument](void* payload) { call(target, payload, argument); });
}
