#pragma once
#include <optional>
#include <string>

std::string ToBase64(const std::string& bytes);
// Returns nullopt if the text is not valid Base64.
std::optional<std::string> FromBase64(const std::string& text);
