#include "engine/world/TemplateCompiler.h"

#include <map>

namespace {
constexpr int MaxDepth = 30;  // nesting limit, because templates and styles can refer to each other in a circle

std::map<std::string, MarkupLine, std::less<>>& GetStyles() {
    static std::map<std::string, MarkupLine, std::less<>> styles;
    return styles;
}

// Returns an instance of the class, which is used to look up fields and check values.
Component& GetSample(const ComponentType& type) {
    static std::map<const ComponentType*, std::unique_ptr<Component>> samples;
    auto& sample = samples[&type];
    if (!sample) sample = type.CreateWithPresets();
    return *sample;
}

// Returns the classes that accept settings without naming the component, sorted by name.
const std::vector<const ComponentType*>& GetStyleableTypes() {
    static const auto types = [] {
        std::vector<const ComponentType*> found;
        for (auto* type : ComponentType::GetAll())
            if (type->Styles != ComponentType::StyleAccess::No) found.push_back(type);
        return found;
    }();
    return types;
}

bool Fits(const ComponentType& type, const Setting& setting) {
    auto field = type.FindField(GetSample(type), setting.Field);
    return field && (!field->Type->Read || field->SetValue(Value(setting.Text)));
}

std::string GetValueError(const Field& field, const Setting& setting) {
    bool isName = field.Type->Name == "record";  // the value is the name of a picture, ground or other asset
    if (isName) return "there is no " + setting.Field + " " + setting.Text;
    return setting.Field + " is a " + field.Type->Name + ", not " + setting.Text;
}

// Returns the error message for a setting that no component accepts.
std::string GetUnusedSettingError(const Template::Node& node, const Setting& setting) {
    std::vector<const ComponentType*> types;
    for (auto& setup : node.Components) types.push_back(setup.Type);
    types.insert(types.end(), GetStyleableTypes().begin(), GetStyleableTypes().end());
    for (auto* type : types)
        if (auto field = type->FindField(GetSample(*type), setting.Field)) return GetValueError(*field, setting);
    if (setting.Text == "true") return "there is no component, template or style " + setting.Field;
    return "no component accepts " + setting.Field + "=" + setting.Text;
}

bool IsNumber(const std::string& word) { return isdigit(word[0]) || word[0] == '.' || word[0] == '-'; }

bool UsesPlaceholder(const MarkupLine& line, const std::string& parameter) {
    for (auto& word : line.Words) {
        if (word.Text == parameter) return true;
        for (auto& [key, value] : word.Arguments)
            if (value == parameter) return true;
    }
    for (auto& part : line.Children)
        if (UsesPlaceholder(part, parameter)) return true;
    return false;
}
}  // namespace

const Setting* ComponentSetup::FindSetting(std::string_view fieldName) const {
    for (size_t i = Settings.size(); i-- > 0;)
        if (Settings[i].Field == fieldName) return &Settings[i];
    return nullptr;
}

void TemplateCompiler::AddStyle(MarkupLine line, std::vector<FileError>& errors) {
    std::string name = line.Name;
    auto existing = GetStyles().find(name);
    if (existing == GetStyles().end()) GetStyles().emplace(name, std::move(line));
    else errors.push_back(line.MakeError("the style " + name + " is already defined in " + existing->second.File));
}

bool Template::ApplyStyle(Object& object, std::string_view name) {
    auto style = GetStyles().find(name);
    if (style == GetStyles().end()) return false;
    auto setField = [&](const std::string& field, const std::string& value) {
        for (auto& c : object.Components())
            if (auto found = c->Type().FindField(*c, field); found && found->SetValue(Value(value))) return;
    };
    for (auto& word : style->second.Words) {
        if (!word.Text.empty()) ApplyStyle(object, word.Text);
        for (auto& [field, value] : word.Arguments) setField(field, value);
    }
    return true;
}

std::unique_ptr<Template::Node> TemplateCompiler::Compile(const Template& source) {
    auto root = std::make_unique<Node>();
    root->Name = source.Name.substr(source.Name.rfind('/') + 1);
    ExpandTemplate(*root, source, {});
    AssignSettings(*root);
    return root;
}

Template::Node* TemplateCompiler::ExpandTemplate(Node& node, const Template& source, const Arguments& arguments) {
    node.IsBoxed |= isScreen;
    if (auto* component = ComponentType::Find(source.Name)) GetOrAddComponent(node, *component);
    Node* slot = nullptr;
    Node* inner = ApplyWords(node, source.line, arguments, &slot, false);
    NamedNodes includedParts = CollectNamedNodes(node);
    for (auto& part : source.line.Children)
        AddOrChangeChild(inner ? *inner : node, includedParts, part, arguments, &slot);
    return slot ? slot : inner;
}

TemplateCompiler::NamedNodes TemplateCompiler::CollectNamedNodes(Node& node) {
    NamedNodes parts;
    std::vector<Node*> level{&node};
    while (!level.empty()) {  // breadth-first search, to find the nearest object with each name
        std::vector<Node*> nextLevel;
        for (Node* parent : level)
            for (auto& part : parent->Children) nextLevel.push_back(part.get());
        for (Node* part : nextLevel) parts.emplace(part->Name, part);
        level = std::move(nextLevel);
    }
    return parts;
}

void TemplateCompiler::AddOrChangeChild(Node& parent, const NamedNodes& existingParts, const MarkupLine& line,
                                        const Arguments& arguments, Node** slot) {
    if (line.Count > 1 && existingParts.contains(line.Name))
        errors.push_back(line.MakeError(line.Name + "*" + std::to_string(line.Count) +
                                        " already exists, because its template was included before"));
    for (int i = 0; i < line.Count; i++) {
        auto existing = existingParts.find(line.Name);
        Node* node = line.Count == 1 && existing != existingParts.end() ? existing->second : nullptr;
        if (!node) {
            parent.Children.push_back(std::make_unique<Node>());
            node = parent.Children.back().get();
            node->Name = line.Name;
            node->IsBoxed = isScreen;
        }
        Node* inner = ApplyWords(*node, line, arguments, slot, false);
        NamedNodes includedParts = CollectNamedNodes(*node);
        for (auto& part : line.Children) AddOrChangeChild(inner ? *inner : *node, includedParts, part, arguments, slot);
    }
}

// Replaces $names with their arguments. Removes names that have no argument.
MarkupWord TemplateCompiler::SubstituteArguments(MarkupWord word, const Arguments& arguments) {
    if (word.Kind == MarkupWord::Plain && word.Text.starts_with('$')) {
        auto found = arguments.find(word.Text.substr(1));
        word.Text = found == arguments.end() ? "" : found->second.Text;
        word.Kind = found == arguments.end() ? MarkupWord::PlaceholderText : found->second.Kind;
    }
    std::erase_if(word.Arguments, [&](auto& argument) {
        if (!argument.second.starts_with('$')) return false;
        auto found = arguments.find(argument.second.substr(1));
        if (found != arguments.end()) argument.second = found->second.Text;
        return found == arguments.end();
    });
    return word;
}

Template::Node* TemplateCompiler::ApplyWords(Node& node, const MarkupLine& line, const Arguments& arguments,
                                             Node** slot, bool isStyle) {
    Node* inner = nullptr;
    ComponentSetup* currentComponent = nullptr;  // component that receives the following numbers and arguments
    bool isTextUsed = false;                     // whether a template has used the text in quotes
    for (auto& originalWord : line.Words) {
        MarkupWord word = SubstituteArguments(originalWord, arguments);
        auto style = GetStyles().find(word.Text);
        const Template* included = word.Text == line.Name ? nullptr : Template::Find(word.Text);
        if (word.Kind != MarkupWord::Plain) {
            if (!isTextUsed)
                node.Unassigned.push_back(
                    {word.Kind == MarkupWord::TranslatableText ? "Term" : "Sample", word.Text, &line});
        } else if (word.Text.empty()) {
            currentComponent = nullptr;
        } else if (included) {
            if (Node* child = ApplyTemplate(node, *included, word, line, arguments)) inner = child;
            isTextUsed |= UsesPlaceholder(included->line, "$text");
            currentComponent = nullptr;
            continue;  // ApplyTemplate() has also processed the arguments
        } else if (auto* type = ComponentType::Find(word.Text)) {
            currentComponent = &GetOrAddComponent(node, *type);
        } else if (IsNumber(word.Text)) {
            SetFirstField(currentComponent, {"", word.Text, &line, isStyle});
        } else if (word.Text == "hidden") {
            node.Hidden = true;
        } else if (word.Text == "slot") {
            if (slot) *slot = &node;
        } else if (style != GetStyles().end()) {
            if (Node* child = ApplyStyle(node, style->second, line, arguments)) inner = child;
            currentComponent = nullptr;
        } else {
            node.Unassigned.push_back({word.Text, "true", &line, isStyle});
            currentComponent = nullptr;
        }

        for (auto& [key, value] : word.Arguments) {
            Setting setting{key, value, &line, isStyle};
            if (currentComponent && currentComponent->Type->FindField(GetSample(*currentComponent->Type), key))
                SetField(*currentComponent, setting);
            else node.Unassigned.push_back(setting);
        }
    }
    return inner;
}

Template::Node* TemplateCompiler::ApplyStyle(Node& node, const MarkupLine& style, const MarkupLine& line,
                                             const Arguments& arguments) {
    if (depth > MaxDepth) {
        errors.push_back(line.MakeError("the style " + style.Name + " refers to itself"));
        return nullptr;
    }
    depth++;
    Node* inner = ApplyWords(node, style, arguments, nullptr, true);
    depth--;
    return inner;
}

TemplateCompiler::Arguments TemplateCompiler::ResolveArguments(const Template& source, const MarkupWord& word,
                                                               const MarkupLine& line,
                                                               const Arguments& outerArguments) {
    Arguments arguments;
    for (auto& [key, value] : word.Arguments)
        if (UsesPlaceholder(source.line, "$" + key)) arguments[key] = {value, MarkupWord::PlaceholderText, {}};
    if (!UsesPlaceholder(source.line, "$text")) return arguments;
    for (auto& other : line.Words) {  // a text in quotes, or a $text from the outer template
        if (other.Kind != MarkupWord::Plain) arguments["text"] = other;
        else if (other.Text == "$text" && outerArguments.contains("text"))
            arguments["text"] = outerArguments.at("text");
    }
    return arguments;
}

Template::Node* TemplateCompiler::ApplyTemplate(Node& node, const Template& source, const MarkupWord& word,
                                                const MarkupLine& line, const Arguments& outerArguments) {
    if (depth > MaxDepth) {
        errors.push_back(line.MakeError("the template " + source.Name + " refers to itself"));
        return nullptr;
    }
    Arguments arguments = ResolveArguments(source, word, line, outerArguments);
    // Here, x and y set the position of the object and not that of its Box.
    bool isScreenInWorld = source.isScreen && !isScreen;
    std::vector<Setting> otherSettings;
    for (auto& [key, value] : word.Arguments) {
        Setting setting{key, value, &line};
        if (arguments.contains(key) || (isScreenInWorld && TrySetNodeTransform(node, setting))) continue;
        otherSettings.push_back(setting);
    }

    depth++;
    bool outerIsScreen = std::exchange(isScreen, source.isScreen);
    Node* inner = ExpandTemplate(node, source, arguments);
    isScreen = outerIsScreen;
    depth--;
    node.Unassigned.insert(node.Unassigned.end(), otherSettings.begin(), otherSettings.end());
    return inner;
}

ComponentSetup& TemplateCompiler::GetOrAddComponent(Node& node, const ComponentType& type) {
    for (auto& setup : node.Components)
        if (setup.Type == &type) return setup;
    node.Components.push_back({&type, {}});
    return node.Components.back();
}

void TemplateCompiler::SetField(ComponentSetup& setup, const Setting& setting) {
    auto field = setup.Type->FindField(GetSample(*setup.Type), setting.Field);
    if (!field) return;
    if (!Fits(*setup.Type, setting)) errors.push_back(setting.Line->MakeError(GetValueError(*field, setting)));
    Setting named = setting;
    named.Field = field->Name;
    setup.Settings.push_back(std::move(named));
}

// Assigns a number without a name to the first field of the component: "Body 2" sets the mass.
void TemplateCompiler::SetFirstField(ComponentSetup* setup, Setting setting) {
    if (setup)
        setup->Type->ForEachField(GetSample(*setup->Type), [&](const Field& f) {
            if (setting.Field.empty()) setting.Field = f.Name;
        });
    if (setting.Field.empty())
        errors.push_back(setting.Line->MakeError("no component accepts the number " + setting.Text));
    else SetField(*setup, setting);
}

// Assigns the remaining settings to the components that accept them.
void TemplateCompiler::AssignSettings(Node& node) {
    if (node.IsBoxed)
        if (auto* box = ComponentType::Find("Box")) GetOrAddComponent(node, *box);
    // The first loop adds the components that the line itself needs. The second one sets all fields in the order
    // of the words, so that later words override earlier ones.
    for (auto& setting : node.Unassigned)
        if (!setting.FromStyle) FindSettingTarget(node, setting);
    for (auto& setting : node.Unassigned) {
        SettingTarget receiver = FindSettingTarget(node, setting);
        if (receiver.Setup) SetField(*receiver.Setup, setting);
        if (!receiver.IsKnown) errors.push_back(setting.Line->MakeError(GetUnusedSettingError(node, setting)));
    }
    for (auto& part : node.Children) AssignSettings(*part);
}

// Finds the component that accepts a setting, and adds it if necessary. `Setup` is null if there is no component to
// change. `IsKnown` is false if nothing accepts the setting.
TemplateCompiler::SettingTarget TemplateCompiler::FindSettingTarget(Node& node, const Setting& setting) {
    for (auto& setup : node.Components)
        if (Fits(*setup.Type, setting)) return {.Setup = &setup, .IsKnown = true};
    if (TrySetNodeTransform(node, setting)) return {.Setup = nullptr, .IsKnown = true};
    bool isKnown = false;
    for (auto* type : GetStyleableTypes()) {
        if (!Fits(*type, setting)) continue;
        if (type->Styles == ComponentType::StyleAccess::AddsComponent || !setting.FromStyle)
            return {.Setup = &GetOrAddComponent(node, *type), .IsKnown = true};
        isKnown = true;
    }
    return {.Setup = nullptr, .IsKnown = isKnown};
}

// Sets the position, rotation or scale of the object itself. Returns false if the setting is none of them.
bool TemplateCompiler::TrySetNodeTransform(Node& node, const Setting& setting) {
    Value value(setting.Text);
    if (setting.Field == "x") return ReadValue(value, node.Position.X);
    if (setting.Field == "y") return ReadValue(value, node.Position.Y);
    if (setting.Field == "rotation") return ReadValue(value, node.Rotation);
    if (setting.Field == "scale") return ReadValue(value, node.Scale);
    return false;
}
