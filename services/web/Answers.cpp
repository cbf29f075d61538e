/*
 * Parses the text of web answers and fills single fields from their members, logging and throwing
 * an error for content that cannot be used.
 */
#include "services/web/Answers.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
[[noreturn]] void Refuse(const std::string& why) {
    Log("[WebRequestService] " + why);
    throw std::runtime_error(why);
}
}  // namespace

Value Answers::Parse(const std::string& body) {
    std::string error;
    Value json = FromJson(body, error);
    if (!error.empty()) Refuse("The answer cannot be read");
    return json;
}

void Answers::ReadMember(const Value& object, const Field& field) {
    if (!object.AsMap()) Refuse("The answer is no object");
    const Value* member = object.Find(field.Name);
    // A null member counts as missing. The field then stays as it is, except that a DateTime
    // receives the device's current time.
    if (member && !member->IsNull()) {
        if (!field.Read(*member)) Refuse("The answer's " + std::string(field.Name) + " makes no sense");
    } else if (field.Type == &TypeOf<DateTime>()) {
        field.Read(ToText(Clock::Device()));
    }
}
