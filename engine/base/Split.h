#pragma once
#include <string>
#include <string_view>
#include <vector>

// Splits `text` at each separator and trims the blanks around the parts. An empty string gives an empty list.
std::vector<std::string> Split(std::string_view text, char separator);

// Returns the first line of the text, without its line break, and removes it from the text.
std::string_view TakeFirstLine(std::string_view& text);

// Replaces each occurrence of `searched`, from left to right.
void ReplaceAll(std::string& text, std::string_view searched, std::string_view replacement);
