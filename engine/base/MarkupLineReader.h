#pragma once
#include "engine/base/Markup.h"

// Parses a line without its indentation, and sets the name, count and words of `line`. Returns an error message, or an
// empty string on success.
std::string ParseLineContent(std::string_view content, MarkupLine& line);
