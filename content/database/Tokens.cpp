/*
 * Reads single tokens as text or numbers. The numeric overloads all fetch their token through
 * operator[], so an index past the end gives an empty string, which ReadNumber refuses before
 * parsing.
 */
#include "content/database/Tokens.h"

namespace {
template <class T>
bool ReadNumber(const std::string& text, T& result) {
    return !text.empty() && ReadValue(Value(text), result);
}
}  // namespace

std::string Tokens::operator[](size_t index) const { return index < tokens.size() ? tokens[index] : ""; }

bool Tokens::Read(size_t index, int& result) const { return ReadNumber((*this)[index], result); }
bool Tokens::Read(size_t index, int64_t& result) const { return ReadNumber((*this)[index], result); }
bool Tokens::Read(size_t index, uint64_t& result) const { return ReadNumber((*this)[index], result); }

bool Tokens::Read(size_t index, float& result) const {
    std::string text = (*this)[index];
    // A token of nothing but commas becomes empty here and is refused.
    std::erase(text, ',');
    return ReadNumber(text, result);
}
