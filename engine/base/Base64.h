#pragma once
#include <optional>
#include <string>

std::string ToBase64(const std::string& bytes);
// Nothing if the text is no Base64.
std::optional<std::string> FromBase64(const std::string& text);
