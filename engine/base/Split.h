#pragma once
#include <string>
#include <string_view>
#include <vector>

// Splits a text at each separator and trims the blanks around the parts. An empty text gives an empty list.
std::vector<std::string> Split(std::string_view text, char separator);
