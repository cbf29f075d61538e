#pragma once
#include <string>
#include <string_view>
#include <vector>

// The pieces of a text between the separators, without the blanks around them; an empty text has none.
std::vector<std::string> Split(std::string_view text, char separator);
