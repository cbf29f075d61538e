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

// A component with its field values, in their original order.
struct ComponentSetup {
    const ComponentType* Type;
    std::vector<Setting> Settings;

    // Returns the last value of the field, or nullptr.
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

    std::vector<Setting> Unassigned;  // settings that have not been assigned to a component
};

// Converts the lines of a template to nodes.
class TemplateCompiler {
public:
    TemplateCompiler(bool isScreen, std::vector<FileError>& errors) : isScreen(isScreen), errors(errors) {}
    std::unique_ptr<Template::Node> Compile(const Template& source);

    // Adds a style, which is a short name for several words of a template. Reports an error if the name already exists.
    static void AddStyle(MarkupLine line, std::vector<FileError>& errors);

private:
    using Node = Template::Node;
    // Values for the $names in a template.
    using Arguments = std::map<std::string, MarkupWord>;
    // Named objects of an included template, which the including template can change.
    using NamedNodes = std::map<std::string, Node*>;

    // Where the words of a line come from. Styles do not add all components.
    enum class WordSource { Template, Style };
    struct LineState;

    static const MarkupWord* FindArgument(const Arguments& arguments, const std::string& placeholder);
    static const MarkupWord* FindText(const MarkupLine& line, const Arguments& outerArguments);
    static Arguments ResolveArguments(const Template& source, const MarkupWord& word, const MarkupLine& line,
                                      const Arguments& outerArguments);
    static MarkupWord SubstituteArguments(MarkupWord word, const Arguments& arguments);
    static NamedNodes CollectNamedNodes(Node& root);

    // The following functions apply a template, a line or a style to a node. They return the node that receives further
    // children, or nullptr if it is the same node. `slot` returns the node that is marked as the slot.
    Node* ExpandTemplate(Node& node, const Template& source, const Arguments& arguments);
    Node* ApplyTemplate(Node& node, const Template& source, const MarkupWord& word, const MarkupLine& line,
                        const Arguments& outerArguments);
    Node* ApplyLine(Node& node, const MarkupLine& line, const Arguments& arguments, Node** slot);
    Node* ApplyStyle(Node& node, const MarkupLine& style, const MarkupLine& line, const Arguments& arguments);
    Node* ApplyWords(Node& node, const MarkupLine& line, const Arguments& arguments, Node** slot, WordSource source);

    void IncludeTemplate(LineState& state, const Template& source, const MarkupWord& word);
    void ApplyWordText(LineState& state, const MarkupWord& word);
    void ApplyStyleOrFlag(LineState& state, const std::string& name);
    void ApplyWordArguments(LineState& state, const MarkupWord& word);
    std::vector<Setting> ApplyTransformArguments(Node& node, const Template& source, const MarkupWord& word,
                                                 const MarkupLine& line, const Arguments& arguments);
    // Adds a child node, or changes an existing node of an included template.
    void AddOrChangeChild(Node& parent, const NamedNodes& existingNodes, const MarkupLine& line,
                          const Arguments& arguments, Node** slot);

    // Returns the component of this class, and adds it if it is missing.
    ComponentSetup& GetOrAddComponent(Node& node, const ComponentType& type);
    // Sets a field. Reports an error if the value is invalid.
    void SetField(ComponentSetup& setup, const Setting& setting);
    void SetFirstField(ComponentSetup* setup, Setting setting);

    void AssignSettings(Node& node);
    struct SettingTarget {
        ComponentSetup* Setup;
        bool IsKnown;
    };
    SettingTarget FindSettingTarget(Node& node, const Setting& setting);
    static bool TrySetNodeTransform(Node& node, const Setting& setting);

    bool isScreen;
    std::vector<FileError>& errors;
    int depth = 0;  // nesting depth of templates and styles
};
