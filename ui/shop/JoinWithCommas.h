#pragma once
#include <string>
#include <vector>

// Joins texts, for example to "Rare, Epic".
inline std::string JoinWithCommas(const std::vector<std::string>& texts) {
    std::string joined;
    for (const std::string& text : texts) {
        if (!joined.empty()) joined += ", ";
        joined += text;
    }
    return joined;
}
