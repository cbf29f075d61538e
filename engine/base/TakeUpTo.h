#pragma once
#include <algorithm>
#include <string_view>

// Takes what stands before the next separator off a text, and the separator with it; without one, all that is left.
inline std::string_view TakeUpTo(char separator, std::string_view& text) {
    std::string_view taken = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(taken.size() + 1, text.size()));
    return taken;
}
