/*
 * Cuts texts into pieces or lines and replaces parts of them.
 */
#include "engine/base/Split.h"

#include <algorithm>

namespace {
std::string Trim(std::string_view piece) {
    constexpr std::string_view blanks = " \r";
    size_t start = piece.find_first_not_of(blanks);
    // Without this return, substr() would throw for a blank piece, because `start` is npos.
    if (start == piece.npos) return "";
    return std::string(piece.substr(start, piece.find_last_not_of(blanks) - start + 1));
}
}  // namespace

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    if (text.empty()) return pieces;
    // Empty pieces are kept: "a, ,b" gives "a", "" and "b", and "a," gives "a" and "".
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(Trim(text.substr(0, end)));
    pieces.push_back(Trim(text));
    return pieces;
}

std::string_view TakeFirstLine(std::string_view& text) {
    const size_t lineBreak = std::min(text.find('\n'), text.size());
    const std::string_view line = text.substr(0, lineBreak);
    // The last line may have no line break. Then `lineBreak + 1` exceeds the size, which
    // remove_prefix() does not allow.
    text.remove_prefix(std::min(lineBreak + 1, text.size()));
    return line;
}

void ReplaceAll(std::string& text, std::string_view searched, std::string_view replacement) {
    size_t position = text.find(searched);
    while (position != text.npos) {
        text.replace(position, searched.size(), replacement);
        // Continues after the inserted text, so replacing "a" with "aa" ends.
        position = text.find(searched, position + replacement.size());
    }
}
