#pragma once
#include <map>
#include <string>

// What a spoiled SQLite file and its log still hold of rows of two texts, the first of which is the key of a table
// WITHOUT ROWID. Each page is read by itself, so a spoiled one costs only what lies on it: neither the file's header
// nor the way from key to key is needed. Empty if the file cannot be read.
std::map<std::string, std::string> Salvage(const std::string& path);
