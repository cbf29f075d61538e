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
std::vector<Object*> Named(const std::string& path) {
    std::vector<Object*> found{&World::Scene(), &World::Kept()};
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

std::vector<SeenBox> Seen(const std::string& name) {
    auto named = Named(name);
    std::erase_if(named, [](Object* o) { return !o->IsActive(); });
    std::vector<SeenBox> found;
    if (named.empty()) return found;
    auto all = Screens::See();
    for (Object* o : named)
        for (auto& seen : all)
            if (&seen.What->Owner() == o && !seen.Cut.IsEmpty()) found.push_back(seen);
    return found;
}

SeenBox SeenOne(const std::string& name) {
    auto seen = Seen(name);
    if (seen.size() == 1) return seen[0];
    if (seen.size() > 1) {
        std::string which;
        for (auto& one : seen) which += " " + PathOf(one.What->Owner());
        throw ScriptFault{"several are called so:" + which};
    }
    auto all = Named(name);
    throw ScriptFault{all.empty() ? "nothing is called " + name : PathOf(*all[0]) + " is not to be seen", true};
}

std::string PathOf(const Object& o) {
    const Object* above = o.Parent();
    return above && above != &World::Scene() && above != &World::Kept() ? PathOf(*above) + "/" + o.Name : o.Name;
}
}  // namespace Script
