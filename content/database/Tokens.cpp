#include "content/database/Tokens.h"

namespace {
template <class T>
bool ReadNumber(const std::string& text, T& to) {
    return !text.empty() && ReadValue(Value(text), to);
}
}  // namespace

std::string Tokens::operator[](size_t i) const { return i < pieces.size() ? pieces[i] : ""; }

bool Tokens::Read(size_t i, int& to) const { return ReadNumber((*this)[i], to); }
bool Tokens::Read(size_t i, int64_t& to) const { return ReadNumber((*this)[i], to); }
bool Tokens::Read(size_t i, uint64_t& to) const { return ReadNumber((*this)[i], to); }

bool Tokens::Read(size_t i, float& to) const {
    std::string text = (*this)[i];
    std::erase(text, ',');
    return ReadNumber(text, to);
}
