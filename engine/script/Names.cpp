// Finds the objects that test scripts name, by their own name, their path, or the class of a component.
#include "engine/script/Names.h"

#include "engine/base/Split.h"
#include "engine/script/Script.h"
#include "engine/world/World.h"

namespace {
bool HasName(const Object& object, std::string_view name) {
    if (object.Name == name) return true;
    for (auto& component : object.Components())
        if (component->Type().Name == name) return true;
    return false;
}

// Adds all descendants with this name to the result. Does not search inside of objects that match.
void CollectDescendants(const Object& parent, std::string_view name, std::vector<Object*>& result) {
    for (auto& child : parent.Children()) {
        if (HasName(*child, name)) result.push_back(child.get());
        else CollectDescendants(*child, name, result);
    }
}

// A part of a path, such as "UIGemItem" or "UIGemItem#2".
struct PathPart {
    std::string Name;
    std::optional<size_t> Number;  // 1 = only the first active object with this name; nullopt = all objects

    explicit PathPart(const std::string& text) {
        const size_t numberSign = text.find('#');
        Name = text.substr(0, numberSign);
        const bool hasNumber = numberSign != text.npos;
        if (hasNumber) Number = std::strtoul(text.c_str() + numberSign + 1, nullptr, 10);
    }
};

std::vector<Object*> FindDescendants(const std::vector<Object*>& parents, const PathPart& part) {
    std::vector<Object*> matches;
    for (const Object* parent : parents) CollectDescendants(*parent, part.Name, matches);
    if (!part.Number) return matches;
    // A number means the order that the player sees. So skip inactive objects, such as those that wait for reuse.
    std::erase_if(matches, [](const Object* object) { return !object->IsActive(); });
    const bool exists = *part.Number >= 1 && *part.Number <= matches.size();
    return exists ? std::vector{matches[*part.Number - 1]} : std::vector<Object*>();
}

[[noreturn]] void ThrowNotVisible(const std::string& objectName) {
    const std::vector<Object*> hiddenObjects = Script::FindObjects(objectName);
    const std::string message = hiddenObjects.empty() ? "nothing has the name " + objectName
                                                      : Script::GetObjectPath(*hiddenObjects[0]) + " is not visible";
    throw ScriptError{.Message = message, .IsTemporary = true};
}

[[noreturn]] void ThrowNotUnique(const std::vector<VisibleBox>& boxes) {
    std::string paths;
    for (const VisibleBox& box : boxes) paths += " " + Script::GetObjectPath(box.SourceBox->Owner());
    throw ScriptError{"several objects have this name:" + paths};
}
}  // namespace

namespace Script {
std::vector<Object*> FindObjects(const std::string& path) {
    if (path.empty()) return {};
    std::vector<Object*> found{&World::GetScene(), &World::GetPersistentRoot()};
    for (const std::string& part : Split(path, '/')) found = FindDescendants(found, PathPart(part));
    return found;
}

std::vector<VisibleBox> FindVisibleBoxes(const std::string& name) {
    std::vector<Object*> objects = FindObjects(name);
    std::erase_if(objects, [](const Object* object) { return !object->IsActive(); });
    if (objects.empty()) return {};

    std::vector<VisibleBox> boxesOnScreen = Screens::GetVisibleUiBoxes();
    const auto isScrolledOutOfView = [](const VisibleBox& box) { return box.ClipArea.IsEmpty(); };
    std::erase_if(boxesOnScreen, isScrolledOutOfView);

    std::vector<VisibleBox> found;
    for (const Object* object : objects) {
        const auto belongsToObject = [object](const VisibleBox& box) { return &box.SourceBox->Owner() == object; };
        std::ranges::copy_if(boxesOnScreen, std::back_inserter(found), belongsToObject);
    }
    return found;
}

VisibleBox GetUniqueVisibleBox(const std::string& objectName) {
    const std::vector<VisibleBox> boxes = FindVisibleBoxes(objectName);
    if (boxes.empty()) ThrowNotVisible(objectName);
    if (boxes.size() > 1) ThrowNotUnique(boxes);
    return boxes[0];
}

std::string GetObjectPath(const Object& object) {
    const Object* parent = object.Parent();
    bool isTopLevel = !parent || parent == &World::GetScene() || parent == &World::GetPersistentRoot();
    return isTopLevel ? object.Name : GetObjectPath(*parent) + "/" + object.Name;
}
}  // namespace Script
