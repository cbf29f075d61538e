#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"

// Splits a text such as "Currency;Coin;100" at its semicolons. The first token has the index 0.
class Tokens {
public:
    explicit Tokens(std::string_view text) : tokens(Split(text, ';')) {}

    // Returns a token without surrounding spaces, or an empty string if the index is too large.
    std::string operator[](size_t index) const;
    // Reads a number. Returns false if the token is missing, invalid or out of range. A float can contain "," between
    // thousands.
    bool Read(size_t index, int& result) const;
    bool Read(size_t index, int64_t& result) const;
    bool Read(size_t index, uint64_t& result) const;
    bool Read(size_t index, float& result) const;
    // Reads the name or number of an enumerator. An unknown name becomes the enumerator with the value 0. Returns false
    // only if the token is missing.
    template <NamedEnum E>
    bool Read(size_t index, E& result) const {
        if (index >= tokens.size()) return false;
        result = ParseEnum<E>(tokens[index]);
        return true;
    }

private:
    std::vector<std::string> tokens;
};

// Reads a type and its value from a text such as "Dmg;12.5".
template <NamedEnum E>
bool ParseTypeAndValue(std::string_view text, E& type, float& value) {
    Tokens tokens(text);
    float number;
    if (!tokens.Read(1, number) || !tokens.Read(0, type)) return false;
    value = number;
    return true;
}
template <NamedEnum E>
std::string FormatTypeAndValue(E type, float value) {
    return GetEnumName(type) + ";" + MakeValue(value).ToText();
}
