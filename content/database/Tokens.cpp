#include "content/database/Tokens.h"

namespace {
template <class T>
bool ReadNumber(const std::string& text, T& to) {
    return !text.empty() && ReadValue(Value(text), to);
}
}  // namespace

Tokens::Tokens(std::string_view text) {
    for (size_t end; (end = text.find(';')) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(text.substr(0, end));
    pieces.push_back(text);
}

std::string_view Tokens::Trimmed(size_t i) const {
    std::string_view piece = (*this)[i];
    size_t from = piece.find_first_not_of(' ');
    return from == piece.npos ? std::string_view() : piece.substr(from, piece.find_last_not_of(' ') - from + 1);
}

bool Tokens::Read(size_t i, int& to) const { return ReadNumber(std::string(Trimmed(i)), to); }
bool Tokens::Read(size_t i, int64_t& to) const { return ReadNumber(std::string(Trimmed(i)), to); }
bool Tokens::Read(size_t i, uint64_t& to) const { return ReadNumber(std::string(Trimmed(i)), to); }

bool Tokens::Read(size_t i, float& to) const {
    std::string text(Trimmed(i));
    std::erase(text, ',');
    return ReadNumber(text, to);
}
