#include "engine/world/Template.h"

#include <map>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/world/Callback.h"
#include "engine/world/TemplateCompiler.h"

namespace {
std::map<std::string, std::unique_ptr<Template>, std::less<>>& GetRegistry() {
    static std::map<std::string, std::unique_ptr<Template>, std::less<>> all;
    return all;
}

struct Binding {
    std::string Action, Argument;
    bool HasArgument;
};
// Splits "OnSelectLevel(Hard)" into the action and its argument.
Binding SplitBinding(const std::string& text) {
    size_t open = text.find('(');
    if (open == text.npos || text.back() != ')') return {.Action = text, .Argument = "", .HasArgument = false};
    std::string argument = text.substr(open + 1, text.size() - open - 2);
    return {.Action = text.substr(0, open), .Argument = argument, .HasArgument = true};
}

// Connects the objects of a new tree: sets fields that refer to other objects, and binds actions to callbacks.
class TreeConnector {
public:
    TreeConnector(Object& root, std::vector<FileError>& errors) : root(root), errors(errors) {}

    void Connect(Object& object, const Template::Node& node) {
        for (size_t i = 0; i < node.Components.size(); i++) {
            Component& component = *object.Components()[i];
            auto& setup = node.Components[i];
            component.Type().ForEachField(component, [&](const Field& field) {
                auto* setting = setup.FindSetting(field.Name);
                if (field.Type->SetReference) SetReference(component, field, setting);
                else if (field.Type->GetCallback && setting) Bind(component, field, *setting);
            });
        }
        for (size_t i = 0; i < node.Children.size(); i++) Connect(*object.Children()[i], *node.Children[i]);
    }

private:
    void SetReference(Component& component, const Field& field, const Setting* setting) {
        std::string name(setting ? setting->Text : field.Name);
        Object* match = component.Owner().Find(name);
        if (!match && setting) match = root.Name == name ? &root : root.Find(name);
        if (!match) {
            if (setting) AddError(*setting, "there is no object " + name);
            return;
        }
        if (!field.Type->IsList) {
            if (!field.Type->SetReference(*match, field.Address) && setting)
                AddError(*setting, name + " does not have the type of " + std::string(field.Name));
            return;
        }
        // A list refers to all siblings with this name. If none of them has the right type, it refers to the children
        // of the first sibling.
        bool found = false;
        for (auto& sibling : match->Parent()->Children())
            if (sibling->Name == name) found |= field.Type->SetReference(*sibling, field.Address);
        if (!found)
            for (auto& child : match->Children()) field.Type->SetReference(*child, field.Address);
    }

    void Bind(Component& component, const Field& field, const Setting& setting) {
        auto binding = SplitBinding(setting.Text);
        auto& callback = *field.Type->GetCallback(field.Address);
        // If no parent has any actions, this template is only a part of other templates, which define the actions.
        bool parentsHaveActions = false;
        for (Object* object = &component.Owner(); object != root.Parent(); object = object->Parent())
            for (auto& target : object->Components()) {
                auto action = target->Type().FindAction(binding.Action);
                parentsHaveActions |= target->Type().HasActions();
                if (!action) continue;
                std::string error = callback.GetBindingError(*action, binding.HasArgument);
                if (!error.empty()) return AddError(setting, error);
                return callback.Bind(*target, *action, Value(binding.Argument));
            }
        if (parentsHaveActions) AddError(setting, "no parent has the action " + binding.Action);
    }

    void AddError(const Setting& setting, const std::string& message) {
        errors.push_back(setting.Line->MakeError(message));
    }

    Object& root;
    std::vector<FileError>& errors;
};

// Creates an object without its children. Sets all fields except those that refer to other objects.
std::unique_ptr<Object> BuildNode(const Template::Node& node) {
    auto object = std::make_unique<Object>(node.Name);
    object->Position = node.Position;
    object->Rotation = node.Rotation;
    object->Scale = node.Scale;
    if (node.Hidden) object->SetActive(false);
    for (auto& setup : node.Components) {
        Component& component = object->AddComponent(*setup.Type);
        for (auto& setting : setup.Settings)
            if (auto field = setup.Type->FindField(component, setting.Field)) field->SetValue(Value(setting.Text));
    }
    return object;
}
}  // namespace

Template::Template(MarkupLine line, bool isScreen) : Name(line.Name), line(std::move(line)), isScreen(isScreen) {}
Template::~Template() = default;

void Template::Load(std::vector<MarkupLine> lines, bool areScreenTemplates, std::vector<FileError>& errors) {
    for (auto& line : lines) {
        if (islower(line.Name[0])) {
            TemplateCompiler::AddStyle(std::move(line), errors);
            continue;
        }
        auto& entry = GetRegistry()[line.Name];
        if (entry) errors.push_back(line.MakeError(line.Name + " is already defined in " + entry->line.File));
        else entry.reset(new Template(std::move(line), areScreenTemplates));
    }
}

void Template::Load(const std::string& folder, std::vector<FileError>& errors) {
    for (auto& path : ListFiles(folder, ".txt")) Load(LoadMarkup(path, errors), false, errors);
    for (auto& path : ListFiles(folder, ".ui")) Load(LoadMarkup(path, errors), true, errors);
}

const Template* Template::Find(std::string_view name) {
    auto found = GetRegistry().find(name);
    return found == GetRegistry().end() ? nullptr : found->second.get();
}

std::vector<const Template*> Template::GetAll() {
    std::vector<const Template*> all;
    for (auto& [name, t] : GetRegistry()) all.push_back(t.get());
    return all;
}

std::vector<FileError> Template::FindErrors() {
    std::vector<FileError> errors;
    for (auto* t : GetAll()) {
        t->node.reset();
        t->BuildObject(errors);
    }
    return errors;
}

const Template::Node& Template::GetCompiledRootNode(std::vector<FileError>& errors) const {
    if (!node) node = TemplateCompiler(isScreen, errors).Compile(*this);
    return *node;
}

std::unique_ptr<Object> Template::BuildObject(std::vector<FileError>& errors) const {
    const Node& root = GetCompiledRootNode(errors);
    std::function<std::unique_ptr<Object>(const Node&)> build = [&](const Node& n) {
        auto object = BuildNode(n);
        for (auto& child : n.Children) object->AttachChild(build(*child));
        return object;
    };
    auto object = build(root);
    TreeConnector(*object, errors).Connect(*object, root);
    object->SourceTemplate = this;
    return object;
}

Object& Template::Instantiate(Object& parent) const {
    std::vector<FileError> errors;
    auto object = BuildObject(errors);
    for (auto& error : errors) LogError(error.ToText());
    return parent.AttachChild(std::move(object));
}

void Template::ResetTransform(Object& object) const {
    const Node& root = *node;
    object.Position = root.Position;
    object.Rotation = root.Rotation;
    object.Scale = root.Scale;
}

bool FromText(std::string_view name, const Template*& result) {
    const Template* found = Template::Find(name);
    if (!found) return false;
    result = found;
    return true;
}
std::string ToText(const Template* const& value) { return value ? value->Name : ""; }
