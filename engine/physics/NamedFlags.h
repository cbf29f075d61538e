#pragma once
#include "engine/base/Fields.h"

// Some of up to 32 things that the game has names for, in one number. `Which` only tells the vocabularies apart.
template <class Which>
class NamedFlags {
public:
    constexpr NamedFlags() = default;
    template <NamedEnum E>
    constexpr NamedFlags(E one) : bits(int(one) < 0 ? 0 : 1u << int(one)) {}
    template <NamedEnum E>
    constexpr NamedFlags(std::initializer_list<E> some) {
        for (E one : some) bits |= NamedFlags(one).bits;
    }

    // Whether both name something in common.
    bool Intersects(NamedFlags other) const { return bits & other.bits; }
    explicit operator bool() const { return bits; }
    bool operator==(const NamedFlags&) const = default;
    uint32_t GetBits() const { return bits; }

    // What the names are; the game says it once.
    inline static const EnumNames* Names = nullptr;
    friend bool FromText(std::string_view text, NamedFlags& result) { return Parse(text, result.bits); }
    friend std::string ToText(const NamedFlags& value) { return value.ToString(); }

private:
    static bool Parse(std::string_view text, uint32_t& result) {
        uint32_t read = 0;
        for (size_t at = 0; at <= text.size();) {
            size_t end = std::min(text.find(',', at), text.size());
            auto member = Names ? Names->Parse(text.substr(at, end - at)) : std::nullopt;
            if (!member) return false;
            if (*member >= 0) read |= 1u << *member;
            at = end + 1;
        }
        result = read;
        return true;
    }
    std::string ToString() const {
        std::string text;
        for (int i = 0; i < 32; i++)
            if (bits & 1u << i) text += (text.empty() ? "" : ",") + Names->GetName(i);
        return text;
    }
    uint32_t bits = 0;
};
