#include "framework/storage/JsonSerializer.h"

#include "engine/base/Base64.h"
#include "engine/base/Log.h"

namespace {
constexpr std::string_view ByteOrderMark = "\uFEFF";
}

std::string JsonSerializer::Serialize(const Value& record) {
    return record.IsNull() ? "" : std::string(ByteOrderMark) + ToJson(record);
}

std::optional<Value> JsonSerializer::Deserialize(const std::string& text) {
    std::string error;
    Value record =
        ParseJson(std::string_view(text).substr(text.starts_with(ByteOrderMark) ? ByteOrderMark.size() : 0), error);
    if (error.empty() && !record.IsNull()) return record;
    LogError("[JsonSerializer] The text is not a record: " + error);
    return {};
}

std::optional<Value> JsonSerializer2::Deserialize(const std::string& text) {
    return JsonSerializer::Deserialize(FromBase64(text).value_or(""));
}
