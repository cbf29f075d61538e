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

bool UsesPlaceholder(const MarkupWord& word, const std::string& placeholder) {
    const auto isPlaceholder = [&](const auto& argument) { return argument.second == placeholder; };
    return word.Text == placeholder || std::ranges::any_of(word.Arguments, isPlaceholder);
}

// Whether the line or one of its children contains the placeholder, such as "$text".
bool UsesPlaceholder(const MarkupLine& line, const std::string& placeholder) {
    const auto usesPlaceholder = [&](const auto& part) { return UsesPlaceholder(part, placeholder); };
    return std::ranges::any_of(line.Words, usesPlaceholder) || std::ranges::any_of(line.Children, usesPlaceholder);
}

// Sets the field of the first component that has it and accepts the value.
void SetFieldOfAnyComponent(const Object& object, const std::string& fieldName, const std::string& value) {
    for (auto& component : object.Components()) {
        const std::optional<Field> field = component->Type().FindField(*component, fieldName);
        if (field && field->SetValue(Value(value))) return;
    }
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

bool Template::ApplyStyle(Object& object, std::string_view styleName) {
    const auto style = GetStyles().find(styleName);
    if (style == GetStyles().end()) return false;
    for (const MarkupWord& word : style->second.Words) {
        if (!word.Text.empty()) ApplyStyle(object, word.Text);
        for (auto& [fieldName, value] : word.Arguments) SetFieldOfAnyComponent(object, fieldName, value);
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
    Node* contentNode = ApplyLine(node, source.line, arguments, &slot);
    return slot ? slot : contentNode;
}

Template::Node* TemplateCompiler::ApplyLine(Node& node, const MarkupLine& line, const Arguments& arguments,
                                            Node** slot) {
    Node* contentNode = ApplyWords(node, line, arguments, slot, WordSource::Template);
    const NamedNodes includedNodes = CollectNamedNodes(node);
    for (const MarkupLine& child : line.Children)
        AddOrChangeChild(contentNode ? *contentNode : node, includedNodes, child, arguments, slot);
    return contentNode;
}

// Returns the nearest node with each name.
TemplateCompiler::NamedNodes TemplateCompiler::CollectNamedNodes(Node& root) {
    NamedNodes nodesByName;
    std::deque<Node*> unsearchedParents{&root};  // breadth-first search; emplace() keeps the first node with a name
    while (!unsearchedParents.empty()) {
        Node* searchedParent = unsearchedParents.front();
        unsearchedParents.pop_front();
        for (auto& child : searchedParent->Children) {
            nodesByName.emplace(child->Name, child.get());
            unsearchedParents.push_back(child.get());
        }
    }
    return nodesByName;
}

void TemplateCompiler::AddOrChangeChild(Node& parent, const NamedNodes& existingNodes, const MarkupLine& line,
                                        const Arguments& arguments, Node** slot) {
    const auto existingNode = existingNodes.find(line.Name);
    const bool exists = existingNode != existingNodes.end();
    const bool changesExistingNode = exists && line.Count == 1;
    if (changesExistingNode) {
        ApplyLine(*existingNode->second, line, arguments, slot);
        return;
    }
    if (exists)
        errors.push_back(line.MakeError(line.Name + "*" + std::to_string(line.Count) +
                                        " already exists, because its template was included before"));
    for (int i = 0; i < line.Count; i++) {
        Node& newNode = *parent.Children.emplace_back(std::make_unique<Node>());
        newNode.Name = line.Name;
        newNode.IsBoxed = isScreen;
        ApplyLine(newNode, line, arguments, slot);
    }
}

// Returns the value of a placeholder such as "$text", or nullptr if it has none.
const MarkupWord* TemplateCompiler::FindArgument(const Arguments& arguments, const std::string& placeholder) {
    const auto argument = arguments.find(placeholder.substr(1));
    return argument == arguments.end() ? nullptr : &argument->second;
}

// Replaces placeholders with their arguments. Removes placeholders that have no argument.
MarkupWord TemplateCompiler::SubstituteArguments(MarkupWord word, const Arguments& arguments) {
    const auto isPlaceholder = [](const std::string& text) { return text.starts_with('$'); };
    if (word.Kind == MarkupWord::Plain && isPlaceholder(word.Text)) {
        const MarkupWord* argument = FindArgument(arguments, word.Text);
        word.Text = argument ? argument->Text : "";
        word.Kind = argument ? argument->Kind : MarkupWord::PlaceholderText;
    }
    std::erase_if(word.Arguments, [&](const auto& argument) {
        return isPlaceholder(argument.second) && !FindArgument(arguments, argument.second);
    });
    for (auto& [name, value] : word.Arguments)
        if (isPlaceholder(value)) value = FindArgument(arguments, value)->Text;
    return word;
}

// The state while the words of a line are applied to a node.
struct TemplateCompiler::LineState {
    Node& Target;
    const MarkupLine& Line;
    const Arguments& LineArguments;
    Node** Slot;
    bool IsStyle;
    Node* ContentNode = nullptr;                 // receives further children; null = the target itself
    ComponentSetup* CurrentComponent = nullptr;  // receives the following numbers and arguments
    bool IsTextUsed = false;                     // whether a template has used the text in quotes
};

Template::Node* TemplateCompiler::ApplyWords(Node& node, const MarkupLine& line, const Arguments& arguments,
                                             Node** slot, WordSource source) {
    LineState state{
        .Target = node, .Line = line, .LineArguments = arguments, .Slot = slot, .IsStyle = source == WordSource::Style};
    for (const MarkupWord& originalWord : line.Words) {
        const MarkupWord word = SubstituteArguments(originalWord, arguments);
        const bool canBeTemplate = word.Kind == MarkupWord::Plain && word.Text != line.Name;
        const Template* includedTemplate = canBeTemplate ? Template::Find(word.Text) : nullptr;
        if (includedTemplate) {
            IncludeTemplate(state, *includedTemplate, word);
        } else {
            ApplyWordText(state, word);
            ApplyWordArguments(state, word);
        }
    }
    return state.ContentNode;
}

void TemplateCompiler::IncludeTemplate(LineState& state, const Template& source, const MarkupWord& word) {
    Node* contentNode = ApplyTemplate(state.Target, source, word, state.Line, state.LineArguments);
    if (contentNode) state.ContentNode = contentNode;
    if (UsesPlaceholder(source.line, "$text")) state.IsTextUsed = true;
    state.CurrentComponent = nullptr;
}

void TemplateCompiler::ApplyWordText(LineState& state, const MarkupWord& word) {
    if (word.Kind != MarkupWord::Plain) {
        const char* fieldName = word.Kind == MarkupWord::TranslatableText ? "Term" : "Sample";
        if (!state.IsTextUsed) state.Target.Unassigned.push_back({fieldName, word.Text, &state.Line});
    } else if (auto* componentType = ComponentType::Find(word.Text)) {
        state.CurrentComponent = &GetOrAddComponent(state.Target, *componentType);
    } else if (IsNumber(word.Text)) {
        SetFirstField(state.CurrentComponent, {"", word.Text, &state.Line, state.IsStyle});
    } else if (word.Text == "hidden") {
        state.Target.Hidden = true;
    } else if (word.Text == "slot") {
        if (state.Slot) *state.Slot = &state.Target;
    } else {
        state.CurrentComponent = nullptr;
        if (!word.Text.empty()) ApplyStyleOrFlag(state, word.Text);
    }
}

// Applies a lower-case word: the name of a style, or of a bool field that becomes true.
void TemplateCompiler::ApplyStyleOrFlag(LineState& state, const std::string& name) {
    const auto style = GetStyles().find(name);
    if (style == GetStyles().end()) {
        state.Target.Unassigned.push_back({name, "true", &state.Line, state.IsStyle});
        return;
    }
    Node* contentNode = ApplyStyle(state.Target, style->second, state.Line, state.LineArguments);
    if (contentNode) state.ContentNode = contentNode;
}

// Sets the fields of the current component. Other components can receive the remaining arguments later.
void TemplateCompiler::ApplyWordArguments(LineState& state, const MarkupWord& word) {
    ComponentSetup* component = state.CurrentComponent;
    for (auto& [fieldName, value] : word.Arguments) {
        const Setting setting{fieldName, value, &state.Line, state.IsStyle};
        const bool hasField = component && component->Type->FindField(GetSample(*component->Type), fieldName);
        if (hasField) SetField(*component, setting);
        else state.Target.Unassigned.push_back(setting);
    }
}

Template::Node* TemplateCompiler::ApplyStyle(Node& node, const MarkupLine& style, const MarkupLine& line,
                                             const Arguments& arguments) {
    if (depth > MaxDepth) {
        errors.push_back(line.MakeError("the style " + style.Name + " refers to itself"));
        return nullptr;
    }
    depth++;
    Node* contentNode = ApplyWords(node, style, arguments, nullptr, WordSource::Style);
    depth--;
    return contentNode;
}

// Returns the last text in quotes of the line, or nullptr. The word $text refers to the text of the outer template.
const MarkupWord* TemplateCompiler::FindText(const MarkupLine& line, const Arguments& outerArguments) {
    const MarkupWord* outerText = FindArgument(outerArguments, "$text");
    const MarkupWord* text = nullptr;
    for (const MarkupWord& word : line.Words) {
        const bool isQuoted = word.Kind != MarkupWord::Plain;
        if (isQuoted) text = &word;
        else if (word.Text == "$text" && outerText) text = outerText;
    }
    return text;
}

// Returns the values for the placeholders in `source`, which the word includes.
TemplateCompiler::Arguments TemplateCompiler::ResolveArguments(const Template& source, const MarkupWord& word,
                                                               const MarkupLine& line,
                                                               const Arguments& outerArguments) {
    Arguments arguments;
    for (auto& [name, value] : word.Arguments) {
        const bool isUsed = UsesPlaceholder(source.line, "$" + name);
        if (isUsed) arguments[name] = {.Text = value, .Kind = MarkupWord::PlaceholderText};
    }
    const MarkupWord* text = FindText(line, outerArguments);
    if (text && UsesPlaceholder(source.line, "$text")) arguments["text"] = *text;
    return arguments;
}

Template::Node* TemplateCompiler::ApplyTemplate(Node& node, const Template& source, const MarkupWord& word,
                                                const MarkupLine& line, const Arguments& outerArguments) {
    if (depth > MaxDepth) {
        errors.push_back(line.MakeError("the template " + source.Name + " refers to itself"));
        return nullptr;
    }
    const Arguments arguments = ResolveArguments(source, word, line, outerArguments);
    const std::vector<Setting> settings = ApplyTransformArguments(node, source, word, line, arguments);

    const bool wasScreen = isScreen;
    isScreen = source.isScreen;
    depth++;
    Node* contentNode = ExpandTemplate(node, source, arguments);
    depth--;
    isScreen = wasScreen;
    node.Unassigned.insert(node.Unassigned.end(), settings.begin(), settings.end());
    return contentNode;
}

// Sets the position of a screen template that is used in the world. There, x and y belong to the object and not to its
// Box. Returns the other settings, without those that replace placeholders.
std::vector<Setting> TemplateCompiler::ApplyTransformArguments(Node& node, const Template& source,
                                                               const MarkupWord& word, const MarkupLine& line,
                                                               const Arguments& arguments) {
    const bool isScreenInWorld = source.isScreen && !isScreen;
    std::vector<Setting> otherSettings;
    for (auto& [name, value] : word.Arguments) {
        const bool replacesPlaceholder = arguments.contains(name);
        if (replacesPlaceholder) continue;
        const Setting setting{.Field = name, .Text = value, .Line = &line};
        const bool isApplied = isScreenInWorld && TrySetNodeTransform(node, setting);
        if (!isApplied) otherSettings.push_back(setting);
    }
    return otherSettings;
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
    const ComponentType* box = node.IsBoxed ? ComponentType::Find("Box") : nullptr;
    if (box) GetOrAddComponent(node, *box);
    // The first loop adds the components that the line itself needs. The second one sets all fields in the order
    // of the words, so that later words override earlier ones.
    for (const Setting& setting : node.Unassigned)
        if (!setting.FromStyle) FindSettingTarget(node, setting);
    for (const Setting& setting : node.Unassigned) {
        const SettingTarget target = FindSettingTarget(node, setting);
        if (target.Setup) SetField(*target.Setup, setting);
        if (!target.IsKnown) errors.push_back(setting.Line->MakeError(GetUnusedSettingError(node, setting)));
    }
    for (auto& child : node.Children) AssignSettings(*child);
}

// Finds the component that accepts a setting, and adds it if necessary. `Setup` is null if there is no component to
// change. `IsKnown` is false if nothing accepts the setting.
TemplateCompiler::SettingTarget TemplateCompiler::FindSettingTarget(Node& node, const Setting& setting) {
    for (ComponentSetup& setup : node.Components)
        if (Fits(*setup.Type, setting)) return {.Setup = &setup, .IsKnown = true};
    const bool isTransform = TrySetNodeTransform(node, setting);
    if (isTransform) return {.Setup = nullptr, .IsKnown = true};

    bool isKnown = false;
    for (const ComponentType* type : GetStyleableTypes()) {
        if (!Fits(*type, setting)) continue;
        const bool addsComponent = type->Styles == ComponentType::StyleAccess::AddsComponent || !setting.FromStyle;
        if (addsComponent) return {.Setup = &GetOrAddComponent(node, *type), .IsKnown = true};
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
