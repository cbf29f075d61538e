#include "engine/script/Names.h"

#include "engine/script/Script.h"
#include "engine/world/World.h"

namespace {
bool IsCalled(const Object& o, std::string_view name) {
    if (o.Name == name) return true;
    for (auto& component : o.Components())
        if (component->Type().Name == name) return true;
    return false;
}

// All below an object, but none below one that was found.
void Collect(const Object& in, std::string_view name, std::vector<Object*>& found) {
    for (auto& child : in.Children()) {
        if (IsCalled(*child, name)) found.push_back(child.get());
        else Collect(*child, name, found);
    }
}
}  // namespace

namespace Script {
std::vector<Object*> FindObjects(const std::string& path) {
    std::vector<Object*> found{&World::GetScene(), &World::GetPersistentRoot()};
    for (size_t at = 0; at <= path.size();) {
        size_t end = std::min(path.find('/', at), path.size());
        std::string name = path.substr(at, end - at);
        size_t number = 0;
        if (size_t mark = name.find('#'); mark != std::string::npos) {
            number = std::strtoul(name.c_str() + mark + 1, nullptr, 10);
            name.resize(mark);
        }
        std::vector<Object*> below;
        for (Object* o : found) Collect(*o, name, below);
        if (number) {
            std::erase_if(below, [](Object* o) { return !o->IsActive(); });
            below = number <= below.size() ? std::vector{below[number - 1]} : std::vector<Object*>();
        }
        found = std::move(below);
        at = end + 1;
    }
    return found;
}

std::vector<VisibleBox> FindVisibleBoxes(const std::string& name) {
    auto named = FindObjects(name);
    std::erase_if(named, [](Object* o) { return !o->IsActive(); });
    std::vector<VisibleBox> found;
    if (named.empty()) return found;
    auto all = Screens::GetVisibleBoxes();
    for (Object* o : named)
        for (auto& seen : all)
            if (&seen.Source->Owner() == o && !seen.ClipArea.IsEmpty()) found.push_back(seen);
    return found;
}

VisibleBox GetOnlyVisibleBox(const std::string& name) {
    auto seen = FindVisibleBoxes(name);
    if (seen.size() == 1) return seen[0];
    if (seen.size() > 1) {
        std::string which;
        for (auto& one : seen) which += " " + GetPath(one.Source->Owner());
        throw ScriptError{"several are called so:" + which};
    }
    auto all = FindObjects(name);
    throw ScriptError{all.empty() ? "nothing is called " + name : GetPath(*all[0]) + " is not to be seen", true};
}

std::string GetPath(const Object& object) {
    const Object* above = object.Parent();
    return above && above != &World::GetScene() && above != &World::GetPersistentRoot()
               ? GetPath(*above) + "/" + object.Name
               : object.Name;
}
}  // namespace Script
