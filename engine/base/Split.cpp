#include "engine/base/Split.h"

namespace {
std::string Trim(std::string_view piece) {
    constexpr std::string_view blanks = " \r";
    size_t start = piece.find_first_not_of(blanks);
    if (start == piece.npos) return "";
    return std::string(piece.substr(start, piece.find_last_not_of(blanks) - start + 1));
}
}  // namespace

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    if (text.empty()) return pieces;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(Trim(text.substr(0, end)));
    pieces.push_back(Trim(text));
    return pieces;
}
