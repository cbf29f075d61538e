#pragma once
#include <algorithm>
#include <type_traits>
#include <vector>

// How records find what they hold.

template <class T>
bool Contains(const std::vector<T>& list, std::type_identity_t<T> value) {
    return std::ranges::find(list, value) != list.end();
}
// False: the list holds it already.
template <class T>
bool AddIfMissing(std::vector<T>& list, std::type_identity_t<T> value) {
    if (Contains(list, value)) return false;
    list.push_back(value);
    return true;
}

// What a map has under a key, or nothing.
template <class Map>
auto FindValue(Map& map, const typename Map::key_type& key) -> decltype(&map.begin()->second) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}
// The same for amounts: 0 where there is nothing.
template <class Map>
typename Map::mapped_type GetAmount(const Map& map, const typename Map::key_type& key) {
    auto* amount = FindValue(map, key);
    return amount ? *amount : typename Map::mapped_type();
}

// The keys for which a table has a row: a copy from a newer device can bring others.
template <class Map, class Rows>
std::vector<int> KnownKeys(const Map& map, const Rows& rows) {
    std::vector<int> known;
    for (auto& [key, value] : map)
        if (rows.Find(key)) known.push_back(key);
    return known;
}

// The entry of that id, or nothing.
template <class Entry>
Entry* FindEntry(std::vector<Entry>& entries, int id) {
    auto found = std::ranges::find(entries, id, &Entry::Id);
    return found == entries.end() ? nullptr : &*found;
}
