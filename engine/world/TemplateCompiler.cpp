#include "engine/world/TemplateCompiler.h"

#include <map>

namespace {
const std::string TextPlaceholder = "$text";  // replaced by the text on the line that uses the template

std::map<std::string, MarkupLine, std::less<>>& GetStyles() {
    static std::map<std::string, MarkupLine, std::less<>> styles;
    return styles;
}

// Returns an instance of the class, which is used to look up fields and check values.
Component& GetSample(const ComponentType& type) {
    static std::map<const ComponentType*, std::unique_ptr<Component>> samples;
    auto& sample = samples[&type];
    if (!sample) sample = type.CreateWithPresetFieldValues();
    return *sample;
}

// Returns the classes whose fields a template can set without naming the component, such as "w=50" for a Box. The list
// is sorted by name.
const std::vector<const ComponentType*>& GetStyleableTypes() {
    static const auto types = [] {
        std::vector<const ComponentType*> found;
        for (auto* type : ComponentType::GetAll())
            if (type->Styles != ComponentType::StyleAccess::No) found.push_back(type);
        return found;
    }();
    return types;
}

// Whether components of this class have the field and accept the value.
bool AcceptsSetting(const ComponentType& type, const Setting& setting) {
    auto field = type.FindField(GetSample(type), setting.Field);
    return field && (!field->Type->Read || field->SetValue(Value(setting.Text)));
}

// Whether any class accepts the setting. If so, objects without a component of this class ignore the setting. For
// example, a style can set the font size of objects with a text, and other objects can use the same style.
bool IsForMissingComponent(const Setting& setting) {
    return std::ranges::any_of(GetStyleableTypes(),
                               [&](const ComponentType* type) { return AcceptsSetting(*type, setting); });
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
bool IsPlaceholder(const std::string& text) { return text.starts_with('$'); }

bool UsesPlaceholder(const MarkupWord& word, const std::string& placeholder) {
    const auto isPlaceholder = [&](const auto& argument) { return argument.second == placeholder; };
    return word.Text == placeholder || std::ranges::any_of(word.Arguments, isPlaceholder);
}

// Whether the line or one of its children contains the placeholder, such as "$text".
bool UsesPlaceholder(const MarkupLine& line, const std::string& placeholder) {
    const auto usesPlaceholder = [&](const auto& part) { return UsesPlaceholder(part, placeholder); };
    return std::ranges::any_of(line.Words, usesPlaceholder) || std::ranges::any_of(line.Children, usesPlaceholder);
}

// Returns the template that the word includes, or nullptr if the word has another meaning. A template cannot include
// itself, so its own name always means the component with the same name.
const Template* FindIncludedTemplate(const MarkupLine& line, const MarkupWord& word) {
    const bool isPlainWord = word.Kind == MarkupWord::Plain;
    const bool isOwnComponent = word.Text == line.Name;
    return isPlainWord && !isOwnComponent ? Template::Find(word.Text) : nullptr;
}

// Returns an empty string if the component has no fields.
std::string GetFirstFieldName(const ComponentType& type) {
    std::string firstName;
    type.ForEachField(GetSample(type), [&](const Field& field) {
        if (firstName.empty()) firstName = field.Name;
    });
    return firstName;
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

// The state while the words of a line or style are applied to a node.
struct TemplateCompiler::LineState {
    Node& Target;
    const MarkupLine& Line;
    const PlaceholderValues& Values;
    bool IsStyle = false;
    Node* Slot = nullptr;  // receives the line's children: the slot of the latest included template that has one
    ComponentSetup* CurrentComponent = nullptr;  // receives the following numbers and arguments
    bool IsTextUsed = false;                     // whether an included template shows the text in quotes

    void SetSlotIfFound(Node* slot) {
        if (slot) Slot = slot;
    }
};

std::unique_ptr<Template::Node> TemplateCompiler::Compile(const Template& source) {
    auto root = std::make_unique<Node>();
    root->Name = source.Name.substr(source.Name.rfind('/') + 1);
    ApplyTemplate(*root, source, {});
    AssignSettings(*root);
    return root;
}

Template::Node* TemplateCompiler::ApplyTemplate(Node& node, const Template& source, const PlaceholderValues& values) {
    node.IsBoxed |= isScreen;
    if (auto* component = ComponentType::Find(source.Name)) GetOrAddComponent(node, *component);
    Node* includedSlot = ApplyLine(node, source.definition, values);
    return markedSlot ? markedSlot : includedSlot;
}

Template::Node* TemplateCompiler::ApplyLine(Node& node, const MarkupLine& line, const PlaceholderValues& values) {
    LineState state{.Target = node, .Line = line, .Values = values};
    ApplyLineWords(state);
    Node& childParent = state.Slot ? *state.Slot : node;
    const NamedNodes includedNodes = CollectNamedNodes(node);
    for (const MarkupLine& child : line.Children) AddOrChangeChild(childParent, includedNodes, child, values);
    return state.Slot;
}

// Returns all descendants by name. If several nodes have the same name, returns the one with the fewest parents.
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

void TemplateCompiler::AddOrChangeChild(Node& parent, const NamedNodes& includedNodes, const MarkupLine& line,
                                        const PlaceholderValues& values) {
    const auto includedNode = includedNodes.find(line.Name);
    const bool isIncluded = includedNode != includedNodes.end();
    const bool isSingleObject = line.Count == 1;
    if (!isIncluded) AddChildren(parent, line, values);
    else if (isSingleObject) ApplyLine(*includedNode->second, line, values);
    else errors.push_back(line.MakeError("an included template already contains " + line.Name));
}

void TemplateCompiler::AddChildren(Node& parent, const MarkupLine& line, const PlaceholderValues& values) {
    for (int i = 0; i < line.Count; i++) {
        Node& newNode = *parent.Children.emplace_back(std::make_unique<Node>());
        newNode.Name = line.Name;
        newNode.IsBoxed = isScreen;
        ApplyLine(newNode, line, values);
    }
}

const MarkupWord* TemplateCompiler::FindValue(const PlaceholderValues& values, const std::string& placeholder) {
    const auto value = values.find(placeholder);
    return value == values.end() ? nullptr : &value->second;
}

MarkupWord TemplateCompiler::ReplacePlaceholders(MarkupWord word, const PlaceholderValues& values) {
    const bool isPlaceholder = word.Kind == MarkupWord::Plain && IsPlaceholder(word.Text);
    if (isPlaceholder) {
        const MarkupWord emptyText{.Text = "", .Kind = MarkupWord::SampleText};
        const MarkupWord* value = FindValue(values, word.Text);
        const MarkupWord& replacement = value ? *value : emptyText;
        word.Text = replacement.Text;
        word.Kind = replacement.Kind;
    }
    ReplaceArgumentPlaceholders(word, values);
    return word;
}

// Replaces placeholders such as "$size" in "w=$size". Removes arguments whose placeholder has no value.
void TemplateCompiler::ReplaceArgumentPlaceholders(MarkupWord& word, const PlaceholderValues& values) {
    std::erase_if(word.Arguments, [&](const auto& argument) {
        const std::string& text = argument.second;
        return IsPlaceholder(text) && !FindValue(values, text);
    });
    for (auto& [fieldName, text] : word.Arguments)
        if (IsPlaceholder(text)) text = FindValue(values, text)->Text;
}

void TemplateCompiler::ApplyLineWords(LineState& state) {
    for (const MarkupWord& originalWord : state.Line.Words) {
        const MarkupWord word = ReplacePlaceholders(originalWord, state.Values);
        if (const Template* includedTemplate = FindIncludedTemplate(state.Line, word)) {
            IncludeTemplate(state, *includedTemplate, word);
        } else {
            ApplyWordWithoutArguments(state, word);
            ApplyArgumentsToFields(state, word);
        }
    }
}

bool TemplateCompiler::CheckNestingDepth(const MarkupLine& line, const std::string& definitionKind,
                                         const std::string& definitionName) {
    constexpr int maxDepth = 30;
    const bool isValid = depth <= maxDepth;
    if (!isValid)
        errors.push_back(line.MakeError("the " + definitionKind + " " + definitionName + " refers to itself"));
    return isValid;
}

void TemplateCompiler::IncludeTemplate(LineState& state, const Template& included, const MarkupWord& word) {
    state.CurrentComponent = nullptr;
    if (UsesPlaceholder(included.definition, TextPlaceholder)) state.IsTextUsed = true;
    if (!CheckNestingDepth(state.Line, "template", included.Name)) return;

    const PlaceholderValues values = GetPlaceholderValues(state, included, word);
    std::vector<Setting> fieldSettings = GetFieldSettings(state.Line, word, values);
    const bool isScreenTemplateInWorld = included.isScreen && !isScreen;
    if (isScreenTemplateInWorld) ExtractTransformSettings(fieldSettings, state.Target);

    TemplateCompiler compiler(included.isScreen, errors, depth + 1);
    state.SetSlotIfFound(compiler.ApplyTemplate(state.Target, included, values));
    std::ranges::move(fieldSettings, std::back_inserter(state.Target.UnassignedSettings));
}

// Returns the values for the placeholders of an included template. "$text" is replaced by the last text of the line.
// All other placeholders are replaced by the arguments of the word that names the template.
TemplateCompiler::PlaceholderValues TemplateCompiler::GetPlaceholderValues(const LineState& state,
                                                                           const Template& included,
                                                                           const MarkupWord& word) {
    PlaceholderValues values;
    for (auto& [name, text] : word.Arguments) {
        const std::string placeholder = "$" + name;
        if (UsesPlaceholder(included.definition, placeholder))
            values[placeholder] = {.Text = text, .Kind = MarkupWord::SampleText};
    }
    const MarkupWord* lineText = FindLastDisplayText(state);
    if (lineText && UsesPlaceholder(included.definition, TextPlaceholder)) values[TextPlaceholder] = *lineText;
    return values;
}

// Returns the text of a word in quotes, or the value of the word "$text". Returns nullptr for all other words.
const MarkupWord* TemplateCompiler::FindDisplayText(const MarkupWord& word,
                                                    const PlaceholderValues& placeholderValues) {
    const bool isQuoted = word.Kind != MarkupWord::Plain;
    if (isQuoted) return &word;
    return word.Text == TextPlaceholder ? FindValue(placeholderValues, TextPlaceholder) : nullptr;
}

// Returns the last text of the line, or nullptr if there is none.
const MarkupWord* TemplateCompiler::FindLastDisplayText(const LineState& state) {
    const MarkupWord* lastText = nullptr;
    for (const MarkupWord& word : state.Line.Words)
        if (const MarkupWord* text = FindDisplayText(word, state.Values)) lastText = text;
    return lastText;
}

// Returns the arguments of the word that set fields, without those that replace placeholders.
std::vector<Setting> TemplateCompiler::GetFieldSettings(const MarkupLine& line, const MarkupWord& word,
                                                        const PlaceholderValues& values) {
    std::vector<Setting> settings;
    for (auto& [name, text] : word.Arguments) {
        const bool replacesPlaceholder = values.contains("$" + name);
        if (!replacesPlaceholder) settings.push_back({.Field = name, .Text = text, .Line = &line});
    }
    return settings;
}

// Applies settings such as "x=5" to the object itself and removes them from `settings`. Otherwise, they would set the
// fields of its Box, which have no effect in the world.
void TemplateCompiler::ExtractTransformSettings(std::vector<Setting>& settings, Node& node) {
    std::erase_if(settings, [&node](const Setting& setting) { return TrySetNodeTransform(node, setting); });
}

void TemplateCompiler::ApplyWordWithoutArguments(LineState& state, const MarkupWord& word) {
    const bool isQuoted = word.Kind != MarkupWord::Plain;
    if (isQuoted) ApplyQuotedText(state, word);
    else if (IsNumber(word.Text)) SetFirstFieldOfComponent(state, word.Text);
    else if (word.Text == "hidden") state.Target.Hidden = true;
    else if (word.Text == "slot") MarkNodeAsChildSlot(state);
    else ApplyName(state, word.Text);
}

// Applies the word `slot`. If another template includes this template and adds children, this node becomes the parent
// of these children. In styles, the word has no effect.
void TemplateCompiler::MarkNodeAsChildSlot(const LineState& state) {
    if (!state.IsStyle) markedSlot = &state.Target;
}

// Applies the name of a component, a style or a bool field. Arguments after the name of a component set the fields of
// this component. All other arguments can set the fields of any component.
//
// Example: `btn left=8 Body mass=2`
//
// This line calls the function twice: with an empty name for `left=8`, because no word stands between `btn` and this
// argument, and with the name "Body" for `mass=2`.
void TemplateCompiler::ApplyName(LineState& state, const std::string& name) {
    const ComponentType* componentType = ComponentType::Find(name);
    state.CurrentComponent = componentType ? &GetOrAddComponent(state.Target, *componentType) : nullptr;
    const bool isStyleOrFlag = !componentType && !name.empty();
    if (isStyleOrFlag) ApplyStyleOrSetFlag(state, name);
}

// Sets the text of the object, unless an included template already shows it.
void TemplateCompiler::ApplyQuotedText(LineState& state, const MarkupWord& word) {
    const char* fieldOfTextComponent = word.Kind == MarkupWord::TranslatableText ? "Term" : "Sample";
    if (!state.IsTextUsed)
        state.Target.UnassignedSettings.push_back(
            {.Field = fieldOfTextComponent, .Text = word.Text, .Line = &state.Line});
}

// Applies a lower-case word: the name of a style, or of a bool field that becomes true.
void TemplateCompiler::ApplyStyleOrSetFlag(LineState& state, const std::string& styleOrFlagName) {
    const auto style = GetStyles().find(styleOrFlagName);
    const bool isStyle = style != GetStyles().end();
    if (isStyle) ApplyStyle(state, style->second);
    else state.Target.UnassignedSettings.push_back({styleOrFlagName, "true", &state.Line, state.IsStyle});
}

void TemplateCompiler::ApplyStyle(LineState& state, const MarkupLine& style) {
    if (!CheckNestingDepth(state.Line, "style", style.Name)) return;
    LineState styleState{.Target = state.Target, .Line = style, .Values = state.Values, .IsStyle = true};
    depth++;
    ApplyLineWords(styleState);
    depth--;
    state.SetSlotIfFound(styleState.Slot);
}

// Sets the fields of the current component. If this component lacks a field, the argument is stored, and
// AssignSettings() later finds another component for it.
void TemplateCompiler::ApplyArgumentsToFields(LineState& state, const MarkupWord& word) {
    ComponentSetup* component = state.CurrentComponent;
    for (auto& [fieldName, value] : word.Arguments) {
        const Setting setting{fieldName, value, &state.Line, state.IsStyle};
        const bool hasField = component && component->Type->FindField(GetSample(*component->Type), fieldName);
        if (hasField) SetField(*component, setting);
        else state.Target.UnassignedSettings.push_back(setting);
    }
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
    if (!AcceptsSetting(*setup.Type, setting))
        errors.push_back(setting.Line->MakeError(GetValueError(*field, setting)));
    Setting named = setting;
    named.Field = field->Name;
    setup.Settings.push_back(std::move(named));
}

// Assigns a number without a name to the first field of the current component: "Body 2" sets the mass.
void TemplateCompiler::SetFirstFieldOfComponent(LineState& state, const std::string& numberText) {
    ComponentSetup* component = state.CurrentComponent;
    const std::string fieldName = component ? GetFirstFieldName(*component->Type) : "";
    if (fieldName.empty()) errors.push_back(state.Line.MakeError("no component accepts the number " + numberText));
    else SetField(*component, {fieldName, numberText, &state.Line, state.IsStyle});
}

// Assigns the settings whose component is not named in the template, such as "w=50", to the components that accept
// them.
void TemplateCompiler::AssignSettings(Node& node) {
    const ComponentType* boxType = node.IsBoxed ? ComponentType::Find("Box") : nullptr;
    if (boxType) GetOrAddComponent(node, *boxType);
    AddMissingComponents(node);
    for (const Setting& setting : node.UnassignedSettings) AssignSetting(node, setting);
    for (auto& child : node.Children) AssignSettings(*child);
}

// Adds the components that settings from template lines need. This must happen before the first call of
// AssignSetting(), because a setting from a style may need a component that only a later template line adds.
void TemplateCompiler::AddMissingComponents(Node& node) {
    for (const Setting& setting : node.UnassignedSettings) {
        if (setting.FromStyle || FindComponentFor(node, setting)) continue;
        const bool isTransform = TrySetNodeTransform(node, setting);
        if (!isTransform) AddComponentFor(node, setting);
    }
}

void TemplateCompiler::AssignSetting(Node& node, const Setting& setting) {
    ComponentSetup* component = FindComponentFor(node, setting);
    const bool isTransform = !component && TrySetNodeTransform(node, setting);
    if (isTransform) return;
    if (!component) component = AddComponentFor(node, setting);
    if (component) SetField(*component, setting);
    else if (!IsForMissingComponent(setting))
        errors.push_back(setting.Line->MakeError(GetUnusedSettingError(node, setting)));
}

ComponentSetup* TemplateCompiler::FindComponentFor(Node& node, const Setting& setting) {
    for (ComponentSetup& setup : node.Components)
        if (AcceptsSetting(*setup.Type, setting)) return &setup;
    return nullptr;
}

ComponentSetup* TemplateCompiler::AddComponentFor(Node& node, const Setting& setting) {
    for (const ComponentType* type : GetStyleableTypes()) {
        const bool canAddComponent = type->Styles == ComponentType::StyleAccess::AddsComponent || !setting.FromStyle;
        if (canAddComponent && AcceptsSetting(*type, setting)) return &GetOrAddComponent(node, *type);
    }
    return nullptr;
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
