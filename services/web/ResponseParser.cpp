#include "services/web/ResponseParser.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
[[noreturn]] void ThrowError(const std::string& message) {
    Log("[WebRequestService] " + message);
    throw std::runtime_error(message);
}
}  // namespace

Value ResponseParser::Parse(const std::string& body) {
    std::string error;
    Value json = ParseJson(body, error);
    if (!error.empty()) ThrowError("The response cannot be read");
    return json;
}

void ResponseParser::ReadMember(const Value& object, const Field& field) {
    if (!object.AsMap()) ThrowError("The response is not an object");
    const Value* member = object.FindMember(field.Name);
    if (member && !member->IsNull()) {
        if (!field.SetValue(*member)) ThrowError("The response's " + std::string(field.Name) + " is invalid");
    } else if (field.Type == &GetValueType<DateTime>()) {
        field.SetValue(ToText(Clock::GetDeviceTime()));
    }
}
