/*
 * Keeps a registry of component types by name, and looks up their fields and actions. Lookups
 * combine what a class declares itself with what its chain of base types declares, which is also
 * how an alias gets the members of its class.
 */
#include "engine/world/ComponentType.h"

#include "engine/world/Object.h"

namespace {
std::map<std::string, const ComponentType*, std::less<>>& GetRegistry() {
    // Created on first use, so that static initializers in other source files can register types
    // in any order.
    static std::map<std::string, const ComponentType*, std::less<>> types;
    return types;
}

// Whether two names are equal, ignoring the case of the first letter.
bool EqualsExceptFirstCase(std::string_view a, std::string_view b) {
    return a.size() == b.size() && !a.empty() && tolower(a[0]) == tolower(b[0]) && a.substr(1) == b.substr(1);
}
}  // namespace

// Stores only the pointer, so the type must outlive the registry. A repeated name replaces the
// earlier type.
void ComponentType::Register(const ComponentType& type) { GetRegistry()[type.Name] = &type; }

std::vector<const ComponentType*> ComponentType::GetAll() {
    std::vector<const ComponentType*> all;
    for (auto& [name, type] : GetRegistry()) all.push_back(type);
    return all;
}

const ComponentType* ComponentType::Find(std::string_view name) {
    auto found = GetRegistry().find(name);
    return found == GetRegistry().end() ? nullptr : found->second;
}

void ComponentType::ForEachField(const Component& component, const FieldVisitor& visit) const {
    if (Base) Base->ForEachField(component, visit);
    if (OwnFields) OwnFields(component, visit);
}

std::optional<Field> ComponentType::FindField(const Component& component, std::string_view name) const {
    // Base fields come first, so a derived field with an equally good match replaces them.
    std::optional<Field> exact, similar;
    ForEachField(component, [&](const Field& field) {
        if (field.Name == name) exact = field;
        else if (EqualsExceptFirstCase(field.Name, name)) similar = field;
    });
    return exact ? exact : similar;
}

std::optional<Action> ComponentType::FindAction(std::string_view name) const {
    std::optional<Action> found;
    if (OwnActions)
        OwnActions([&](Action action) {
            if (action.Name == name) found = std::move(action);
        });
    // An action of the class itself hides one with the same name in its base.
    if (found || !Base) return found;
    return Base->FindAction(name);
}

std::unique_ptr<Component> ComponentType::CreateWithPresetFieldValues() const {
    auto component = Create();
    for (auto& [name, text] : Presets)
        if (auto field = FindField(*component, name)) field->SetValue(Value(text));
    return component;
}
