#include "services/web/ResponseParser.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
[[noreturn]] void Refuse(const std::string& why) {
    Log("[WebRequestService] " + why);
    throw std::runtime_error(why);
}
}  // namespace

Value ResponseParser::Parse(const std::string& body) {
    std::string error;
    Value json = ParseJson(body, error);
    if (!error.empty()) Refuse("The answer cannot be read");
    return json;
}

void ResponseParser::ReadMember(const Value& object, const Field& field) {
    if (!object.AsMap()) Refuse("The answer is no object");
    const Value* member = object.Find(field.Name);
    if (member && !member->IsNull()) {
        if (!field.Read(*member)) Refuse("The answer's " + std::string(field.Name) + " makes no sense");
    } else if (field.Type == &TypeOf<DateTime>()) {
        field.Read(ToText(Clock::GetDeviceTime()));
    }
}
