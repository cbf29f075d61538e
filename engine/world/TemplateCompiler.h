#pragma once
#include <map>

#include "engine/world/Template.h"

// What a line of a template says of one field.
struct Setting {
    std::string Field;
    std::string Text;
    const MarkupLine* Line;
    bool FromStyle = false;
};

// One component with its fields, in the order in which they were written.
struct ComponentSetup {
    const ComponentType* Type;
    std::vector<Setting> Settings;

    // The last word on that field, or nothing.
    const Setting* Find(std::string_view field) const;
};

// One object of a template with all its styles and pieces resolved.
struct Template::Node {
    std::string Name;
    bool Hidden = false;
    bool IsBoxed = false;  // comes from a screen
    Point Position;
    float Rotation = 0;
    Vec Scale{1, 1};
    std::vector<ComponentSetup> Components;
    std::vector<std::unique_ptr<Node>> Children;

    std::vector<Setting> Open;  // not yet given to a component
};

// Turns the lines of a template into nodes.
class TemplateCompiler {
public:
    TemplateCompiler(bool isScreen, std::vector<FileError>& errors) : isScreen(isScreen), faults(errors) {}
    std::unique_ptr<Template::Node> Compile(const Template& source);

    // Small words that stand for other words; a name that is taken already is a fault, and keeps its meaning.
    static void AddStyle(MarkupLine line, std::vector<FileError>& errors);

private:
    using Node = Template::Node;
    // What the user of a template wrote for each $name in it.
    using Arguments = std::map<std::string, MarkupWord>;
    // The parts that a template brought along, by name; its user may say more of them.
    using Parts = std::map<std::string, Node*>;

    static Arguments ResolveArguments(const Template& source, const MarkupWord& word, const MarkupLine& line,
                                      const Arguments& given);
    static MarkupWord SubstituteArguments(MarkupWord word, const Arguments& given);
    static Parts CollectParts(Node& node);

    // These four add what a template, a line or a style says to an object. They return the part below which its
    // further parts hang, if it is not the object itself. A line that is marked `slot` tells `slot` of its object.
    Node* Expand(Node& node, const Template& source, const Arguments& given);
    Node* UseTemplate(Node& node, const Template& source, const MarkupWord& word, const MarkupLine& line,
                      const Arguments& given);
    Node* UseStyle(Node& node, const MarkupLine& style, const MarkupLine& line, const Arguments& given);
    Node* AddWords(Node& node, const MarkupLine& line, const Arguments& given, Node** slot, bool isStyle);
    // Adds one part below an object, or says more of one that a template brought along.
    void AddPart(Node& to, const Parts& known, const MarkupLine& line, const Arguments& given, Node** slot);

    // The component of that class on an object, made if it has none.
    ComponentSetup& AddComponent(Node& node, const ComponentType& type);
    // Fills a field; a value that does not fit is a fault.
    void SetField(ComponentSetup& setup, const Setting& setting);
    void SetFirstField(ComponentSetup* setup, Setting setting);

    void FinishNode(Node& node);
    struct Receiver {
        ComponentSetup* Setup;
        bool Known;
    };
    Receiver FindReceiver(Node& node, const Setting& setting);
    static bool SetNodeTransform(Node& node, const Setting& setting);

    bool isScreen;
    std::vector<FileError>& faults;
    int depth = 0;  // of templates and styles within each other
};
