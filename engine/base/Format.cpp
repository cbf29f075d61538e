/*
 * Fills the placeholders of a pattern in one pass from left to right. At each position, either
 * ParsePlaceholder() recognizes a whole placeholder, which FormatArgument() turns into text, or
 * one character is copied. Inserted texts go straight to the result, so braces inside an argument
 * are not parsed again.
 */
#include "engine/base/Format.h"

namespace {
// A part of a pattern such as "{0}" or "{1:0.##}", which an argument replaces.
struct Placeholder {
    size_t Length;
    size_t ArgumentIndex;
    std::optional<std::string_view> NumberFormat;
};

// Parses the placeholder at the start of `text`. Returns nullopt if the text starts with anything else.
std::optional<Placeholder> ParsePlaceholder(std::string_view text) {
    if (!text.starts_with('{')) return {};
    const size_t closingBrace = text.find('}');
    if (closingBrace == text.npos) return {};
    const char* const contentEnd = text.data() + closingBrace;

    Placeholder placeholder{.Length = closingBrace + 1};
    // A missing or non-numeric index fails here, so "{}" and "{name}" stay in the text unchanged.
    auto [indexEnd, error] = std::from_chars(text.data() + 1, contentEnd, placeholder.ArgumentIndex);
    if (error != std::errc()) return {};
    if (indexEnd == contentEnd) return placeholder;
    if (*indexEnd != ':') return {};
    placeholder.NumberFormat = std::string_view(indexEnd + 1, contentEnd);
    return placeholder;
}

std::string FormatArgument(const Value& argument, std::optional<std::string_view> numberFormat) {
    // Texts ignore the number format, even if ToNumber() accepts them.
    const bool isNumber = !argument.AsText() && argument.ToNumber();
    return isNumber && numberFormat ? FormatNumber(argument, *numberFormat) : argument.ToText();
}
}  // namespace

std::string FormatText(std::string_view pattern, const Value::List& arguments) {
    std::string result;
    while (!pattern.empty()) {
        if (auto placeholder = ParsePlaceholder(pattern)) {
            const bool hasArgument = placeholder->ArgumentIndex < arguments.size();
            if (hasArgument) result += FormatArgument(arguments[placeholder->ArgumentIndex], placeholder->NumberFormat);
            pattern.remove_prefix(placeholder->Length);
        } else {
            // Copying just one character lets a placeholder start right after a stray brace:
            // "{{0}" with the argument 7 gives "{7".
            result += pattern[0];
            pattern.remove_prefix(1);
        }
    }
    return result;
}
