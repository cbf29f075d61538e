#pragma once
#include <algorithm>
#include <type_traits>
#include <vector>

// Functions that search lists and maps.

template <class T>
bool Contains(const std::vector<T>& list, std::type_identity_t<T> value) {
    return std::ranges::find(list, value) != list.end();
}
// Adds the value to the list. Returns false if the list already contains it.
template <class T>
bool AddIfMissing(std::vector<T>& list, std::type_identity_t<T> value) {
    if (Contains(list, value)) return false;
    list.push_back(value);
    return true;
}

// Returns a pointer to the value of a key, or nullptr if the map does not contain the key.
template <class Map>
auto FindValue(Map& map, const typename Map::key_type& key) -> decltype(&map.begin()->second) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}
// Returns the value of a key, or a default value such as 0 if the map does not contain the key.
template <class Map>
typename Map::mapped_type GetValueOrDefault(const Map& map, const typename Map::key_type& key) {
    auto* amount = FindValue(map, key);
    return amount ? *amount : typename Map::mapped_type();
}

// Returns the keys of `map` that the table contains. A cloud save from a newer version can have other keys.
template <class Map, class Rows>
std::vector<int> GetKeysFoundInTable(const Map& map, const Rows& table) {
    std::vector<int> known;
    for (auto& [key, value] : map)
        if (table.Find(key)) known.push_back(key);
    return known;
}

// Returns the entry with this ID, or nullptr if it does not exist.
template <class Entry>
Entry* FindEntry(std::vector<Entry>& entries, int id) {
    auto found = std::ranges::find(entries, id, &Entry::Id);
    return found == entries.end() ? nullptr : &*found;
}
