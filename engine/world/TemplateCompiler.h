#pragma once
#include <map>

#include "engine/world/Template.h"

// A field value in a template or style.
struct Setting {
    std::string Field;
    std::string Text;
    const MarkupLine* Line;
    bool FromStyle = false;
};

// A component with its field values, in the order in which the template files set them.
struct ComponentSetup {
    const ComponentType* Type;
    std::vector<Setting> Settings;

    // Returns the value of the field, or nullptr if the field is not set. If the field is set several times, the last
    // value counts.
    const Setting* FindSetting(std::string_view fieldName) const;
};

// An object of a template, after all styles and other templates have been applied.
struct Template::Node {
    std::string Name;
    bool Hidden = false;
    bool IsBoxed = false;  // whether the object belongs to a screen and needs a Box
    Point Position;
    float Rotation = 0;
    Vec Scale{1, 1};
    std::vector<ComponentSetup> Components;
    std::vector<std::unique_ptr<Node>> Children;

    std::vector<Setting> UnassignedSettings;  // settings that have not been assigned to a component
};

// Converts the lines of a template to nodes. Each included template is converted by another TemplateCompiler.
class TemplateCompiler {
public:
    TemplateCompiler(bool isScreen, std::vector<FileError>& errors, int depth = 0)
        : isScreen(isScreen), errors(errors), depth(depth) {}
    std::unique_ptr<Template::Node> Compile(const Template& source);

    // Adds a style, which is a short name for several words of a template. Reports an error if the name already exists.
    static void AddStyle(MarkupLine line, std::vector<FileError>& errors);

private:
    using Node = Template::Node;
    using PlaceholderValues = std::map<std::string, MarkupWord>;  // values by placeholder, such as "$size"
    using NamedNodes = std::map<std::string, Node*>;
    struct LineState;

    // Apply a template or one of its lines to a node. Return the slot, which is the node that receives further
    // children. Return nullptr if there is no slot, so that `node` itself receives the children.
    Node* ApplyTemplate(Node& node, const Template& source, const PlaceholderValues& values);
    Node* ApplyLine(Node& node, const MarkupLine& line, const PlaceholderValues& values);

    void ApplyLineWords(LineState& state);
    // Returns false and reports an error if templates or styles are nested so deeply that one must contain itself.
    bool CheckNestingDepth(const MarkupLine& line, const std::string& definitionKind,
                           const std::string& definitionName);
    void IncludeTemplate(LineState& state, const Template& included, const MarkupWord& word);
    void ApplyWordWithoutArguments(LineState& state, const MarkupWord& word);
    static void ApplyQuotedText(LineState& state, const MarkupWord& word);
    void MarkNodeAsChildSlot(const LineState& state);
    void ApplyName(LineState& state, const std::string& name);
    void ApplyStyleOrSetFlag(LineState& state, const std::string& styleOrFlagName);
    void ApplyStyle(LineState& state, const MarkupLine& style);
    void ApplyArgumentsToFields(LineState& state, const MarkupWord& word);

    static NamedNodes CollectNamedNodes(Node& root);
    // Changes the node with the line's name if an included template contains it. Otherwise, adds new children.
    void AddOrChangeChild(Node& parent, const NamedNodes& includedNodes, const MarkupLine& line,
                          const PlaceholderValues& values);
    void AddChildren(Node& parent, const MarkupLine& line, const PlaceholderValues& values);

    // Returns the value of a placeholder such as "$text", or nullptr if the placeholder has no value.
    static const MarkupWord* FindValue(const PlaceholderValues& values, const std::string& placeholder);
    // Replaces the placeholders in a word and its arguments. If a placeholder has no value, the word becomes an empty
    // text, or the argument is removed.
    static MarkupWord ReplacePlaceholders(MarkupWord word, const PlaceholderValues& values);
    static void ReplaceArgumentPlaceholders(MarkupWord& word, const PlaceholderValues& values);
    static PlaceholderValues GetPlaceholderValues(const LineState& state, const Template& included,
                                                  const MarkupWord& word);
    static const MarkupWord* FindDisplayText(const MarkupWord& word, const PlaceholderValues& placeholderValues);
    static const MarkupWord* FindLastDisplayText(const LineState& state);

    // Returns the component of this class, and adds it if it is missing.
    ComponentSetup& GetOrAddComponent(Node& node, const ComponentType& type);
    // Sets a field. Reports an error if the value is invalid.
    void SetField(ComponentSetup& setup, const Setting& setting);
    void SetFirstFieldOfComponent(LineState& state, const std::string& numberText);

    static std::vector<Setting> GetFieldSettings(const MarkupLine& line, const MarkupWord& word,
                                                 const PlaceholderValues& values);
    static void ExtractTransformSettings(std::vector<Setting>& settings, Node& node);
    static bool TrySetNodeTransform(Node& node, const Setting& setting);
    void AssignSettings(Node& node);
    void AddMissingComponents(Node& node);
    void AssignSetting(Node& node, const Setting& setting);
    // Returns the component of the node that accepts the setting, or nullptr.
    static ComponentSetup* FindComponentFor(Node& node, const Setting& setting);
    // Adds a component that accepts the setting. Returns nullptr if there is none.
    ComponentSetup* AddComponentFor(Node& node, const Setting& setting);

    bool isScreen;
    std::vector<FileError>& errors;
    int depth;                   // nesting depth of templates and styles
    Node* markedSlot = nullptr;  // the node with the word `slot`
};
