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
        for (size_t i = 0; i < node.Components.size(); i++)
            ConnectComponent(*object.Components()[i], node.Components[i]);
        for (size_t i = 0; i < node.Children.size(); i++) Connect(*object.Children()[i], *node.Children[i]);
    }

private:
    void ConnectComponent(Component& component, const ComponentSetup& setup) {
        component.Type().ForEachField(component, [&](const Field& field) {
            const bool isReference = field.Type->SetReference != nullptr;
            const bool isCallback = field.Type->GetCallback != nullptr;
            const Setting* setting = setup.FindSetting(field.Name);
            if (isReference && setting) SetNamedReference(component, field, *setting);
            else if (isReference) SetDefaultReference(component, field);
            else if (isCallback && setting) BindAction(component, field, *setting);
        });
    }

    // Sets the field to the object whose name is the value of the setting. Prefers children of the component's object
    // to other objects of the tree.
    void SetNamedReference(const Component& component, const Field& field, const Setting& setting) {
        const std::string& objectName = setting.Text;
        Object* object = component.Owner().Find(objectName);
        if (!object) object = root.Name == objectName ? &root : root.Find(objectName);
        if (!object) {
            AddError(setting, "there is no object " + objectName);
            return;
        }
        const bool hasFittingType = AssignReference(field, *object);
        if (!hasFittingType) AddError(setting, objectName + " does not have the type of " + std::string(field.Name));
    }

    // Sets the field to the child or other descendant that has the same name as the field. Changes nothing if there is
    // no such object.
    void SetDefaultReference(const Component& component, const Field& field) {
        if (Object* descendant = component.Owner().Find(field.Name)) AssignReference(field, *descendant);
    }

    // Returns false if the object does not have the type of the field. Lists accept all objects.
    static bool AssignReference(const Field& field, Object& object) {
        if (!field.Type->IsList) return field.Type->SetReference(object, field.Address);
        AssignReferenceList(field, object);
        return true;
    }

    // Fills the list with `firstSibling` and all its siblings that have the same name. If none of them has the right
    // type, fills the list with the children of `firstSibling`.
    static void AssignReferenceList(const Field& field, Object& firstSibling) {
        bool hasFoundReference = false;
        for (auto& sibling : firstSibling.Parent()->Children()) {
            const bool hasSameName = sibling->Name == firstSibling.Name;
            if (hasSameName && field.Type->SetReference(*sibling, field.Address)) hasFoundReference = true;
        }
        if (hasFoundReference) return;
        for (auto& child : firstSibling.Children()) field.Type->SetReference(*child, field.Address);
    }

    // Binds the callback of the field to the nearest component that has the action.
    void BindAction(const Component& component, const Field& field, const Setting& setting) {
        const Binding binding = SplitBinding(setting.Text);
        Component* target = FindComponentWithAction(component.Owner(), binding.Action);
        if (target) BindActionOf(*target, binding, field, setting);
        else if (!IsBuildingBlock(component.Owner())) AddError(setting, "no parent has the action " + binding.Action);
    }

    void BindActionOf(Component& target, const Binding& binding, const Field& field, const Setting& setting) {
        const Action action = target.Type().FindAction(binding.Action).value();
        CallbackBase& callback = *field.Type->GetCallback(field.Address);
        const std::string error = callback.GetBindingError(action, binding.HasArgument);
        if (error.empty()) callback.Bind(target, action, Value(binding.Argument));
        else AddError(setting, error);
    }

    // Searches the object and its parents.
    Component* FindComponentWithAction(Object& start, const std::string& actionName) const {
        for (Object* object = &start; object != root.Parent(); object = object->Parent())
            for (auto& component : object->Components())
                if (component->Type().FindAction(actionName)) return component.get();
        return nullptr;
    }

    // Whether neither the object nor its parents have a component with ACTIONS. The template is then probably a
    // building block for other templates, whose components have the actions.
    bool IsBuildingBlock(Object& start) const {
        for (Object* object = &start; object != root.Parent(); object = object->Parent())
            for (auto& component : object->Components())
                if (component->Type().HasActions()) return false;
        return true;
    }

    void AddError(const Setting& setting, const std::string& message) {
        errors.push_back(setting.Line->MakeError(message));
    }

    Object& root;
    std::vector<FileError>& errors;
};

void SetFields(Component& component, const ComponentSetup& setup) {
    for (const Setting& setting : setup.Settings) {
        const std::optional<Field> field = setup.Type->FindField(component, setting.Field);
        if (field) field->SetValue(Value(setting.Text));
    }
}

// Creates an object without its children. Sets all fields except those that refer to other objects.
std::unique_ptr<Object> BuildNode(const Template::Node& node) {
    auto object = std::make_unique<Object>(node.Name);
    object->Position = node.Position;
    object->Rotation = node.Rotation;
    object->Scale = node.Scale;
    if (node.Hidden) object->SetActive(false);
    for (const ComponentSetup& setup : node.Components) SetFields(object->AddComponent(*setup.Type), setup);
    return object;
}
}  // namespace

Template::Template(MarkupLine line, bool isScreen) : Name(line.Name), definition(std::move(line)), isScreen(isScreen) {}
Template::~Template() = default;

void Template::Load(std::vector<MarkupLine> lines, bool areScreenTemplates, std::vector<FileError>& errors) {
    for (MarkupLine& line : lines) {
        const bool isStyle = islower(line.Name[0]);
        if (isStyle) TemplateCompiler::AddStyle(std::move(line), errors);
        else AddTemplate(std::move(line), areScreenTemplates, errors);
    }
}

void Template::AddTemplate(MarkupLine line, bool isScreen, std::vector<FileError>& errors) {
    std::unique_ptr<Template>& entry = GetRegistry()[line.Name];
    if (entry) errors.push_back(line.MakeError(line.Name + " is already defined in " + entry->definition.File));
    else entry.reset(new Template(std::move(line), isScreen));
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

const Template::Node& Template::GetOrCompileRootNode(std::vector<FileError>& errors) const {
    if (!node) node = TemplateCompiler(isScreen, errors).Compile(*this);
    return *node;
}

std::unique_ptr<Object> Template::BuildTree(const Node& node) {
    std::unique_ptr<Object> object = BuildNode(node);
    for (auto& child : node.Children) object->AttachChild(BuildTree(*child));
    return object;
}

std::unique_ptr<Object> Template::BuildObject(std::vector<FileError>& errors) const {
    const Node& rootNode = GetOrCompileRootNode(errors);
    std::unique_ptr<Object> object = BuildTree(rootNode);
    TreeConnector(*object, errors).Connect(*object, rootNode);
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

bool FromText(std::string_view templateName, const Template*& result) {
    const Template* found = Template::Find(templateName);
    if (!found) return false;
    result = found;
    return true;
}
std::string ToText(const Template* const& namedTemplate) { return namedTemplate ? namedTemplate->Name : ""; }
