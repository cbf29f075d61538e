#include "engine/script/Names.h"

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
}  // namespace

namespace Script {
std::vector<Object*> FindObjects(const std::string& path) {
    std::vector<Object*> found{&World::GetScene(), &World::GetPersistentRoot()};
    size_t start = 0;
    while (start <= path.size()) {
        size_t end = std::min(path.find('/', start), path.size());
        std::string name = path.substr(start, end - start);
        size_t number = 0;  // "name#1" is the first active object with the name; 0 = all objects
        if (size_t numberSign = name.find('#'); numberSign != std::string::npos) {
            number = std::strtoul(name.c_str() + numberSign + 1, nullptr, 10);
            name.resize(numberSign);
        }
        std::vector<Object*> matches;
        for (Object* parent : found) CollectDescendants(*parent, name, matches);
        if (number) {
            std::erase_if(matches, [](Object* object) { return !object->IsActive(); });
            matches = number <= matches.size() ? std::vector{matches[number - 1]} : std::vector<Object*>();
        }
        found = std::move(matches);
        start = end + 1;
    }
    return found;
}

std::vector<VisibleBox> FindVisibleBoxes(const std::string& name) {
    auto objects = FindObjects(name);
    std::erase_if(objects, [](Object* object) { return !object->IsActive(); });
    std::vector<VisibleBox> found;
    if (objects.empty()) return found;
    auto boxes = Screens::GetVisibleBoxes();
    for (Object* object : objects)
        for (auto& box : boxes)
            if (&box.SourceBox->Owner() == object && !box.ClipArea.IsEmpty()) found.push_back(box);
    return found;
}

VisibleBox GetUniqueVisibleBox(const std::string& objectName) {
    auto boxes = FindVisibleBoxes(objectName);
    if (boxes.size() == 1) return boxes[0];
    if (boxes.size() > 1) {
        std::string paths;
        for (auto& box : boxes) paths += " " + GetObjectPath(box.SourceBox->Owner());
        throw ScriptError{"several objects have this name:" + paths};
    }
    auto objects = FindObjects(objectName);
    std::string message =
        objects.empty() ? "nothing has the name " + objectName : GetObjectPath(*objects[0]) + " is not visible";
    throw ScriptError{.Message = message, .IsTemporary = true};
}

std::string GetObjectPath(const Object& object) {
    const Object* parent = object.Parent();
    bool isTopLevel = !parent || parent == &World::GetScene() || parent == &World::GetPersistentRoot();
    return isTopLevel ? object.Name : GetObjectPath(*parent) + "/" + object.Name;
}
}  // namespace Script
