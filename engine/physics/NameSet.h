#pragma once
#include "engine/base/Fields.h"

// Some of up to 32 things that the game has names for, in one number. `Which` only tells the vocabularies apart.
template <class Which>
class NameSet {
public:
    constexpr NameSet() = default;
    template <NamedEnum E>
    constexpr NameSet(E one) : bits(int(one) < 0 ? 0 : 1u << int(one)) {}
    template <NamedEnum E>
    constexpr NameSet(std::initializer_list<E> some) {
        for (E one : some) bits |= NameSet(one).bits;
    }

    // Whether both name something in common.
    bool Meets(NameSet o) const { return bits & o.bits; }
    explicit operator bool() const { return bits; }
    bool operator==(const NameSet&) const = default;
    uint32_t Bits() const { return bits; }

    // What the names are; the game says it once.
    inline static const EnumNames* Names = nullptr;
    friend bool FromText(std::string_view text, NameSet& to) { return Parse(text, to.bits); }
    friend std::string ToText(const NameSet& s) { return s.Write(); }

private:
    static bool Parse(std::string_view text, uint32_t& to) {
        uint32_t read = 0;
        for (size_t at = 0; at <= text.size();) {
            size_t end = std::min(text.find(',', at), text.size());
            auto member = Names ? Names->Parse(text.substr(at, end - at)) : std::nullopt;
            if (!member) return false;
            if (*member >= 0) read |= 1u << *member;
            at = end + 1;
        }
        to = read;
        return true;
    }
    std::string Write() const {
        std::string text;
        for (int i = 0; i < 32; i++)
            if (bits & 1u << i) text += (text.empty() ? "" : ",") + Names->NameOf(i);
        return text;
    }
    uint32_t bits = 0;
};
