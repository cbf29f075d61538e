#include "framework/FileLog.h"

#include <execinfo.h>

#include <sstream>

#include "engine/base/Time.h"
#include "framework/LocalTime.h"

extern "C" const char __executable_start, etext;  // start and end of the program's code, set by the linker

namespace {
// Returns the addresses of the calling functions, relative to the start of the program.
std::string GetStackTrace() {
    constexpr int maxDepth = 40;
    void* addresses[maxDepth];
    const int depth = backtrace(addresses, maxDepth);
    std::ostringstream trace;
    trace << std::hex << std::showbase;
    for (int i = 0; i < depth; i++) {
        auto address = static_cast<const char*>(addresses[i]);
        const bool isInGame = address >= &__executable_start && address < &etext;
        if (isInGame) trace << address - &__executable_start << ' ';
    }
    return trace.str();
}

struct TypedMessage {
    std::string Type, Text;
};

// Splits a message such as "[Game] Init" into the type "Game" and the text "Init". Uses `defaultType` if the message
// does not start with a type in brackets.
TypedMessage SplitTypeInBrackets(const std::string& message, const std::string& defaultType) {
    const size_t closingBracket = message.find(']');
    const bool areBracketsEmpty = closingBracket == 1;
    const bool hasType = message.starts_with('[') && closingBracket != message.npos && !areBracketsEmpty;
    if (!hasType) return {.Type = defaultType, .Text = message};
    const size_t textStart = closingBracket + std::string_view("] ").size();
    return {.Type = message.substr(1, closingBracket - 1), .Text = message.substr(std::min(textStart, message.size()))};
}
}  // namespace

LogData LogData::Create(LogKind kind, const std::string& message) {
    const std::string kindName = GetEnumName(kind);
    const bool mustShowKind = kind == LogKind::Exception || kind == LogKind::Assert;
    const auto [type, text] =
        mustShowKind ? TypedMessage{.Type = kindName, .Text = message} : SplitTypeInBrackets(message, kindName);
    return {.Type = type,
            .Time = ToLocalTime(Clock::GetDeviceTime()).ToString(),
            .Log = text,
            .StackTrace = GetStackTrace(),
            .Kind = kind};
}
