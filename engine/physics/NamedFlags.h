#pragma once
#include "engine/base/Fields.h"

// A set of up to 32 named flags, stored as bits. Sets with different `Kind`, such as layers and tags, are different
// types.
template <class Kind>
class NamedFlags {
public:
    constexpr NamedFlags() = default;
    template <NamedEnum E>
    constexpr NamedFlags(E flag) : bits(int(flag) < 0 ? 0 : 1u << int(flag)) {}
    template <NamedEnum E>
    constexpr NamedFlags(std::initializer_list<E> flags) {
        for (E flag : flags) bits |= NamedFlags(flag).bits;
    }

    // Whether both sets have a flag in common.
    bool Intersects(NamedFlags other) const { return bits & other.bits; }
    explicit operator bool() const { return bits; }
    bool operator==(const NamedFlags&) const = default;
    uint32_t GetBits() const { return bits; }

    // The names of the flags. The game sets them once at start-up.
    inline static const EnumNames* Names = nullptr;
    friend bool FromText(std::string_view text, NamedFlags& result) { return Parse(text, result.bits); }
    friend std::string ToText(const NamedFlags& value) { return value.ToString(); }

private:
    // Parses names that are separated by commas.
    static bool Parse(std::string_view text, uint32_t& result) {
        uint32_t parsedBits = 0;
        for (size_t start = 0; start <= text.size();) {
            size_t end = std::min(text.find(',', start), text.size());
            auto flag = Names ? Names->ParseMember(text.substr(start, end - start)) : std::nullopt;
            if (!flag) return false;
            if (*flag >= 0) parsedBits |= 1u << *flag;
            start = end + 1;
        }
        result = parsedBits;
        return true;
    }
    std::string ToString() const {
        std::string text;
        for (int flag = 0; flag < 32; flag++)
            if (bits & 1u << flag) text += (text.empty() ? "" : ",") + Names->GetName(flag);
        return text;
    }
    uint32_t bits = 0;
};
