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
    if (open == text.npos || text.back() != ')') return {text, "", false};
    return {text.substr(0, open), text.substr(open + 1, text.size() - open - 2), true};
}

// Connects the objects of a new tree: sets fields that refer to other objects, and binds actions to callbacks.
class TreeConnector {
public:
    TreeConnector(Object& root, std::vector<FileError>& errors) : root(root), errors(errors) {}

    void Connect(Object& o, const Template::Node& node) {
        for (size_t i = 0; i < node.Components.size(); i++) {
            Component& c = *o.Components()[i];
            auto& setup = node.Components[i];
            c.Type().ForEachField(c, [&](const Field& f) {
                auto* setting = setup.Find(f.Name);
                if (f.Type->SetReference) SetReference(c, f, setting);
                else if (f.Type->GetCallback && setting) Bind(c, f, *setting);
            });
        }
        for (size_t i = 0; i < node.Children.size(); i++) Connect(*o.Children()[i], *node.Children[i]);
    }

private:
    void SetReference(Component& c, const Field& f, const Setting* setting) {
        std::string name(setting ? setting->Text : f.Name);
        Object* match = c.Owner().Find(name);
        if (!match && setting) match = root.Name == name ? &root : root.Find(name);
        if (!match) {
            if (setting) AddError(*setting, "there is no object " + name);
            return;
        }
        if (!f.Type->IsList) {
            if (!f.Type->SetReference(*match, f.Address) && setting)
                AddError(*setting, name + " does not have the type of " + std::string(f.Name));
            return;
        }
        // A list refers to all siblings with this name. If none of them has the right type, it refers to the children
        // of the first sibling.
        bool found = false;
        for (auto& sibling : match->Parent()->Children())
            if (sibling->Name == name) found |= f.Type->SetReference(*sibling, f.Address);
        if (!found)
            for (auto& child : match->Children()) f.Type->SetReference(*child, f.Address);
    }

    void Bind(Component& c, const Field& f, const Setting& setting) {
        auto binding = SplitBinding(setting.Text);
        auto& callback = *f.Type->GetCallback(f.Address);
        // If no parent has any actions, this template is only a part of other templates, which define the actions.
        bool isPart = true;
        for (Object* o = &c.Owner(); o; o = o == &root ? nullptr : o->Parent())
            for (auto& target : o->Components()) {
                auto action = target->Type().FindAction(binding.Action);
                isPart &= !target->Type().HasActions();
                if (!action) continue;
                std::string error = callback.GetBindingError(*action, binding.HasArgument);
                if (!error.empty()) return AddError(setting, error);
                return callback.Bind(*target, *action, Value(binding.Argument));
            }
        if (!isPart) AddError(setting, "no parent has the action " + binding.Action);
    }

    void AddError(const Setting& setting, const std::string& message) {
        errors.push_back(setting.Line->MakeError(message));
    }

    Object& root;
    std::vector<FileError>& errors;
};

// Creates an object without its children. Sets all fields except those that refer to other objects.
std::unique_ptr<Object> BuildNode(const Template::Node& node) {
    auto o = std::make_unique<Object>(node.Name);
    o->Position = node.Position;
    o->Rotation = node.Rotation;
    o->Scale = node.Scale;
    if (node.Hidden) o->SetActive(false);
    for (auto& setup : node.Components) {
        Component& c = o->Add(*setup.Type);
        for (auto& setting : setup.Settings)
            if (auto field = setup.Type->FindField(c, setting.Field)) field->Read(Value(setting.Text));
    }
    return o;
}
}  // namespace

Template::Template(MarkupLine line, bool isScreen) : Name(line.Name), line(std::move(line)), isScreen(isScreen) {}
Template::~Template() = default;

void Template::Load(std::vector<MarkupLine> lines, bool areScreens, std::vector<FileError>& errors) {
    for (auto& line : lines) {
        if (islower(line.Name[0])) {
            TemplateCompiler::AddStyle(std::move(line), errors);
            continue;
        }
        auto& entry = GetRegistry()[line.Name];
        if (entry) errors.push_back(line.MakeError(line.Name + " is already defined in " + entry->line.File));
        else entry.reset(new Template(std::move(line), areScreens));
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
        t->Build(errors);
    }
    return errors;
}

const Template::Node& Template::GetCompiled(std::vector<FileError>& errors) const {
    if (!node) node = TemplateCompiler(isScreen, errors).Compile(*this);
    return *node;
}

std::unique_ptr<Object> Template::Build(std::vector<FileError>& errors) const {
    const Node& root = GetCompiled(errors);
    std::function<std::unique_ptr<Object>(const Node&)> build = [&](const Node& n) {
        auto o = BuildNode(n);
        for (auto& child : n.Children) o->Adopt(build(*child));
        return o;
    };
    auto o = build(root);
    TreeConnector(*o, errors).Connect(*o, root);
    o->Source = this;
    return o;
}

Object& Template::Instantiate(Object& parent) const {
    std::vector<FileError> errors;
    auto o = Build(errors);
    for (auto& error : errors) LogError(error.ToText());
    return parent.Adopt(std::move(o));
}

void Template::ResetTransform(Object& object) const {
    const Node& root = *node;
    object.Position = root.Position;
    object.Rotation = root.Rotation;
    object.Scale = root.Scale;
}

bool FromText(std::string_view name, const Template*& result) {
    const Template* found = Template::Find(name);
    return found && (result = found);
}
std::string ToText(const Template* const& value) { return value ? value->Name : ""; }
