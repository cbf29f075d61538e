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
struct Setup {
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
    std::vector<Setup> Components;
    std::vector<std::unique_ptr<Node>> Parts;

    std::vector<Setting> Open;  // not yet given to a component
};

// Turns the lines of a template into nodes.
class TemplateCompiler {
public:
    TemplateCompiler(bool isScreen, std::vector<Fault>& faults) : isScreen(isScreen), faults(faults) {}
    std::unique_ptr<Template::Node> Compile(const Template& t, const MarkupLine& line);

    // Small words that stand for other words; a name that is taken already is a fault, and keeps its meaning.
    static void AddStyle(MarkupLine line, std::vector<Fault>& faults);

private:
    using Node = Template::Node;
    // What the user of a template wrote for each $name in it.
    using Arguments = std::map<std::string, MarkupWord>;
    // The parts that a template brought along, by name; its user may say more of them.
    using Parts = std::map<std::string, Node*>;

    static Parts PartsOf(Node& node);
    void AddPart(Node& to, const Parts& known, const MarkupLine& line, const Arguments& given, Node** slot);
    void AddWords(Node& node, const MarkupLine& line, const Arguments& given, Node** slot, Node*& into, bool isStyle);
    void UseTemplate(Node& node, const Template& t, const MarkupWord* word, const MarkupLine& line,
                     const Arguments& given, Node*& into);
    Setup& AddComponent(Node& node, const ComponentType& type);
    void Finish(Node& node);
    struct Taken {
        Setup* Who;
        bool Known;
    };
    Taken Taker(Node& node, const Setting& setting);
    static bool PlaceNode(Node& node, const Setting& setting);
    bool GiveTo(Setup& setup, const Setting& setting);

    bool isScreen;
    std::vector<Fault>& faults;
    int depth = 0;
};
