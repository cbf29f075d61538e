#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Markup.h"
#include "engine/world/Object.h"

// Describes a tree of objects with their components and field values.
//
//     Enemy/Walker        Body mass=1 radius=.35  EnemyBrain    # a template with two components
//       touch             Area .4 enter=OnTouch                 # a child; a number without a name sets the first field
//     Prefabs/Enemy/3     Enemy/Walker  EnemyNormal Range=.9    # extends another template
//
// - Capitalized words are templates or components. A template also adds the component with its own name, if any.
// - Lower-case words are styles, or bool fields that become true.
// - $x is replaced by the argument x=… and $text by the text in quotes, where the template is used.
// - Children are added to the object that the template marks as `slot`.
// - A field that refers to an object finds the nearest child with the field's name, or with the given one.
class Template {
public:
    struct Node;
    ~Template();

    const std::string Name;
    // Whether the template belongs to the screen instead of the world.
    bool IsScreen() const { return isScreen; }

    // Creates the object with all its children. If the parent is active, OnWake() and OnEnable() are called before this
    // function returns.
    Object& Instantiate(Object& parent) const;
    // Resets position, rotation and scale of the object to the values in the template.
    void ResetTransform(Object& object) const;

    // Applies the field values of a style to the components of the object. Returns false if the style does not exist.
    static bool ApplyStyle(Object& object, std::string_view styleName);

    // Returns nullptr if the template does not exist.
    static const Template* Find(std::string_view name);
    static std::vector<const Template*> GetAll();

    // Loads all templates and styles in a folder. Files named *.ui contain templates for the screen, in which every
    // object has a Box. All other templates are in files named *.txt.
    static void Load(const std::string& folder, std::vector<FileError>& errors);
    static void Load(std::vector<MarkupLine> lines, bool areScreenTemplates, std::vector<FileError>& errors);
    // Checks all loaded templates. Returns an error for each unknown word, field, action or object, and for each
    // invalid value.
    static std::vector<FileError> FindErrors();

private:
    Template(MarkupLine line, bool isScreen);
    const Node& GetOrCompileRootNode(std::vector<FileError>& errors) const;
    static void AddTemplate(MarkupLine line, bool isScreen, std::vector<FileError>& errors);
    static std::unique_ptr<Object> BuildTree(const Node& node);
    std::unique_ptr<Object> BuildObject(std::vector<FileError>& errors) const;

    MarkupLine definition;  // the template's first line, with its children
    bool isScreen;
    mutable std::unique_ptr<Node> node;
    friend class TemplateCompiler;
};

// Converts the name of a template to a field value, such as bullet=Bullet/Max.
bool FromText(std::string_view templateName, const Template*& result);
std::string ToText(const Template* const& namedTemplate);
