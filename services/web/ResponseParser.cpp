#include "services/web/ResponseParser.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
[[noreturn]] void ThrowError(const std::string& message) {
    Log("[WebRequestService] " + message);
    throw std::runtime_error(message);
}

void SetDefaultForMissingMember(const Field& field) {
    const bool isTime = field.Type == &GetValueType<DateTime>();
    if (isTime) field.SetValue(ToText(Clock::GetDeviceTime()));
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
    const bool isMissing = !member || member->IsNull();
    if (isMissing) SetDefaultForMissingMember(field);
    else if (!field.SetValue(*member)) ThrowError("The response's " + std::string(field.Name) + " is invalid");
}
