#include "content/database/Tokens.h"

namespace {
template <class T>
bool ReadNumber(const std::string& text, T& to) {
    return !text.empty() && ReadValue(Value(text), to);
}
}  // namespace

std::string Tokens::operator[](size_t index) const { return index < pieces.size() ? pieces[index] : ""; }

bool Tokens::Read(size_t index, int& result) const { return ReadNumber((*this)[index], result); }
bool Tokens::Read(size_t index, int64_t& result) const { return ReadNumber((*this)[index], result); }
bool Tokens::Read(size_t index, uint64_t& result) const { return ReadNumber((*this)[index], result); }

bool Tokens::Read(size_t index, float& result) const {
    std::string text = (*this)[index];
    std::erase(text, ',');
    return ReadNumber(text, result);
}
