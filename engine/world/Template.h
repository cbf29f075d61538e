#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Markup.h"
#include "engine/world/Object.h"

// What objects are made from: a tree of names, components and field values, written as text.
//
//     Enemy/Walker        Body mass=1 radius=.35  EnemyBrain    # a template: components with their fields
//       touch             Area .4 enter=OnTouch                 # a bare number fills the first field
//     Prefabs/Enemy/3     Enemy/Walker  EnemyNormal Range=.9    # built on another template
//
// Capital words are templates or components, or both: a template brings the component of its own name. Small words are
// styles, or switches of the components that are open to them. $x in a template is what its user writes as x=…, $text
// what he writes in quotes; his parts hang below the one marked `slot`. A field that points to a part takes the nearest
// one of its name.
class Template {
public:
    struct Node;
    ~Template();

    const std::string Name;
    // Whether it stands on the screen and not in the world.
    bool IsScreen() const { return isScreen; }

    // Makes the object with all below; when it returns, wake and enable have run if the parent is active.
    Object& Instantiate(Object& parent) const;
    // Puts a made object back to the place that the template gives its root.
    void ResetTransform(Object& object) const;

    // Gives the components of an object what a style says of them: its buttons turn red. False: there is no such style.
    static bool ApplyStyle(Object& object, std::string_view style);

    // Nothing if there is none of that name.
    static const Template* Find(std::string_view name);
    static std::vector<const Template*> GetAll();

    // Reads all templates and styles below a folder: screens from *.ui, whose objects all have a Box, others from
    // *.txt.
    static void Load(const std::string& folder, std::vector<FileError>& errors);
    static void Load(std::vector<MarkupLine> lines, bool areScreens, std::vector<FileError>& errors);
    // Every unknown word, field, action, part and value in all that was loaded.
    static std::vector<FileError> FindErrors();

private:
    Template(MarkupLine line, bool isScreen);
    const Node& GetCompiled(std::vector<FileError>& errors) const;
    std::unique_ptr<Object> Build(std::vector<FileError>& errors) const;

    MarkupLine line;
    bool isScreen;
    mutable std::unique_ptr<Node> node;
    friend class TemplateCompiler;
};

// A field may hold a template: bullet=Bullet/Max.
bool FromText(std::string_view name, const Template*& result);
std::string ToText(const Template* const& value);
