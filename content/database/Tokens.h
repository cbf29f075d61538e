#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"

// The pieces of a content text such as "Currency;Coin;100", counted from 0.
class Tokens {
public:
    explicit Tokens(std::string_view text) : pieces(Split(text, ';')) {}

    // The piece without the blanks around it; empty beyond the last one.
    std::string operator[](size_t index) const;
    // A number; false if there is none or it does not fit. A fraction may group its thousands by ",".
    bool Read(size_t index, int& result) const;
    bool Read(size_t index, int64_t& result) const;
    bool Read(size_t index, uint64_t& result) const;
    bool Read(size_t index, float& result) const;
    // A member by name or number, the member numbered 0 for anything else; false only if there is no such piece.
    template <NamedEnum E>
    bool Read(size_t index, E& result) const {
        if (index >= pieces.size()) return false;
        result = ParseEnum<E>(pieces[index]);
        return true;
    }

private:
    std::vector<std::string> pieces;
};

// A kind and its value, as most content texts are built: "Dmg;12.5".
template <NamedEnum E>
bool ReadPair(std::string_view text, E& kind, float& value) {
    Tokens tokens(text);
    float read;
    if (!tokens.Read(1, read) || !tokens.Read(0, kind)) return false;
    value = read;
    return true;
}
template <NamedEnum E>
std::string FormatPair(E kind, float value) {
    return NameOf(kind) + ";" + WriteValue(value).ToText();
}
