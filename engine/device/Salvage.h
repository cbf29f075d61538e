#pragma once
#include <map>
#include <string>

// What a spoiled SQLite file still holds of its rows of two texts, the first of which is the key of a table WITHOUT
// ROWID. Each page is read by itself, so a spoiled one costs only what lies on it: neither the file's header nor the
// way from key to key is needed. Empty if the file cannot be read.
std::map<std::string, std::string> Salvage(const std::string& path);

// Whether a file's log holds writes behind a spoiled one. SQLite takes neither that one nor any after it, and says
// nothing. A last write that is incomplete is none: the game was killed in it.
bool HidesWrites(const std::string& log);

// Whether the log beside the file holds writes behind a spoiled one. SQLite takes neither that one nor any after it,
// and says nothing.
bool HidesWrites(const std::string& path);
