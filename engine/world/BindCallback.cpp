#include "engine/world/BindCallback.h"

#include "engine/world/Callback.h"

namespace {
struct Binding {
    std::string Action, Argument;
    bool HasArgument;  // whether there are brackets, even if they are empty
};
// Splits "OnSelectLevel(Hard)" into the action and its argument.
Binding SplitBinding(const std::string& text) {
    size_t open = text.find('(');
    if (open == text.npos || text.back() != ')') return {.Action = text, .Argument = "", .HasArgument = false};
    std::string argument = text.substr(open + 1, text.size() - open - 2);
    return {.Action = text.substr(0, open), .Argument = argument, .HasArgument = true};
}

struct ActionTarget {
    Component* Owner;
    Action FoundAction;
};
// Searches the components of the object and its parents.
std::optional<ActionTarget> FindAction(Object& start, const Object& root, const std::string& actionName) {
    for (Object* object = &start; object != root.Parent(); object = object->Parent())
        for (auto& component : object->Components())
            if (std::optional<Action> action = component->Type().FindAction(actionName))
                return ActionTarget{component.get(), *action};
    return std::nullopt;
}

// Whether neither the object nor its parents have a component with ACTIONS. The template is then a building block, such
// as a row of buttons. The templates that contain the block have the actions, and report missing ones.
bool IsBuildingBlock(const Object& start, const Object& root) {
    for (const Object* object = &start; object != root.Parent(); object = object->Parent())
        for (auto& component : object->Components())
            if (component->Type().HasActions()) return false;
    return true;
}
}  // namespace

std::optional<std::string> BindCallback(const Component& component, const Field& callbackField,
                                        const std::string& actionWithArgument, const Object& root) {
    const Binding binding = SplitBinding(actionWithArgument);
    const std::optional<ActionTarget> target = FindAction(component.Owner(), root, binding.Action);
    if (!target) {
        if (IsBuildingBlock(component.Owner(), root)) return std::nullopt;
        return "no parent has the action " + binding.Action;
    }
    CallbackBase& callback = *callbackField.Type->GetCallback(callbackField.Address);
    const std::string error = callback.GetBindingError(target->FoundAction, binding.HasArgument);
    if (!error.empty()) return error;
    callback.Bind(*target->Owner, target->FoundAction, Value(binding.Argument));
    return std::nullopt;
}
