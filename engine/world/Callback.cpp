/*
 * Checks whether an action fits what a callback's event and its binding provide, and appends bound
 * actions to the callback's calls.
 */
#include "engine/world/Callback.h"

std::string CallbackBase::GetBindingError(const Action& action, bool hasArgument) const {
    std::string name(action.Name);
    if (action.Argument && !hasArgument) return name + " needs an argument in brackets: " + action.Argument->Name;
    if (!action.Argument && hasArgument) return name + " takes no argument";
    // A payload that the action does not need is ignored; a needed one must match exactly.
    if (action.Payload && (!payload || *payload != *action.Payload))
        return name + " needs an argument that this event does not provide";
    return "";
}

void CallbackBase::Bind(Component& target, const Action& action, Value argument) {
    calls.push_back([&target, call = action.Call, argument](void* payload) { call(target, payload, argument); });
}
