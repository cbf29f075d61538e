#pragma once
#include <map>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/base/Markup.h"

// Stores all assets of one type by name, with the errors found in their files.
template <class T>
struct AssetLibrary {
    std::map<std::string, T, std::less<>> Items;
    std::vector<FileError> Errors;

    const T* Find(std::string_view name) const {
        auto found = Items.find(name);
        return found == Items.end() ? nullptr : &found->second;
    }
    void LogErrors() const {
        for (auto& error : Errors) LogError(error.ToText());
    }
};

// An asset type that fields can refer to by name, such as puppet=Zombie or ground=Meadow.
template <class T>
concept NamedAsset = requires(const T& t) {
    { T::Find(std::string_view()) } -> std::same_as<const T*>;
    { T::GetLoadErrors() } -> std::same_as<const std::vector<FileError>&>;
    { t.Name } -> std::convertible_to<std::string>;
};
template <NamedAsset T>
bool FromText(std::string_view assetName, const T*& result) {
    const T* found = T::Find(assetName);
    if (found) result = found;
    return found;
}
template <NamedAsset T>
std::string ToText(const T* const& asset) {
    return asset ? asset->Name : "";
}
