#pragma once
#include <map>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/base/Markup.h"

// All things of one kind that files describe, by their names, and what is wrong in those files.
template <class T>
struct Shelf {
    std::map<std::string, T, std::less<>> Things;
    std::vector<Fault> Faults;

    const T* Find(std::string_view name) const {
        auto found = Things.find(name);
        return found == Things.end() ? nullptr : &found->second;
    }
    void LogFaults() const {
        for (auto& fault : Faults) LogError(fault.ToText());
    }
};

// A field may hold such a thing by its name: puppet=Zombie, ground=Meadow.
template <class T>
concept Shelved = requires(const T& t) {
    { T::Find(std::string_view()) } -> std::same_as<const T*>;
    { T::Faults() } -> std::same_as<const std::vector<Fault>&>;
    { t.Name } -> std::convertible_to<std::string>;
};
template <Shelved T>
bool FromText(std::string_view name, const T*& to) {
    const T* found = T::Find(name);
    if (found) to = found;
    return found;
}
template <Shelved T>
std::string ToText(const T* const& thing) {
    return thing ? thing->Name : "";
}
