// Templates describe objects in text files. This file loads the templates and creates objects from them.
#include "engine/world/Template.h"

#include <map>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/world/ConnectTree.h"
#include "engine/world/TemplateCompiler.h"

namespace {
using TemplatesByName = std::map<std::string, std::unique_ptr<Template>, std::less<>>;

TemplatesByName& GetRegistry() {
    static TemplatesByName all;
    return all;
}

// Skips unknown fields, because TemplateCompiler has already reported an error for them.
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

void Template::Load(const std::string& folder, std::vector<FileError>& errors) {
    for (const bool areScreenTemplates : {false, true})
        for (auto& path : ListFiles(folder, areScreenTemplates ? ".ui" : ".txt"))
            Load(LoadMarkup(path, errors), areScreenTemplates, errors);
}

void Template::Load(std::vector<MarkupLine> lines, bool areScreenTemplates, std::vector<FileError>& errors) {
    for (MarkupLine& line : lines) {
        const bool isStyle = islower(line.Name[0]);  // such as `heading`; names of templates are capitalized
        if (isStyle) TemplateCompiler::AddStyle(std::move(line), errors);
        else AddTemplate(std::move(line), areScreenTemplates, errors);
    }
}

void Template::AddTemplate(MarkupLine line, bool isScreen, std::vector<FileError>& errors) {
    std::unique_ptr<Template>& entry = GetRegistry()[line.Name];
    if (entry) errors.push_back(line.MakeError(line.Name + " is already defined in " + entry->definition.File));
    else entry.reset(new Template(std::move(line), isScreen));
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
    for (const Template* checkedTemplate : GetAll()) {
        checkedTemplate->node.reset();  // so that the template is compiled again, which reports its errors
        checkedTemplate->BuildObject(errors);
    }
    return errors;
}

// Compiles the template when it is used for the first time.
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
    ConnectTree(*object, rootNode, errors);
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
    const Node& root = *node;  // exists, because the object was created from this template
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
