#pragma once
#include <optional>
#include <string_view>

#include "engine/base/Geometry.h"

// A tag in a text, such as <color=red>, <size=50> or </color>.
struct TextTag {
    size_t Start = 0, End = 0;  // position of the whole tag in the text
    std::string_view Name;
    bool IsEndTag = false;
    ::Color Color;
    float FontSize = 0;
};

// Returns nullopt if the text contains no valid tag. All other text between < and > is shown to the player.
std::optional<TextTag> FindFirstTag(std::string_view text);
