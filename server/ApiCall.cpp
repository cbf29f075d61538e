#include "server/ApiCall.h"

bool ApiCall::HasMember(std::string_view member) const {
    const Value* found = Body.Find(member);
    return found && !found->IsNull();
}

std::string ApiCall::GetText(std::string_view member, size_t maxLength) const {
    if (!HasMember(member)) return "";
    const std::string* text = Body.Find(member)->AsText();
    if (!text) throw ApiError{HttpStatus::BadRequest};
    if (text->size() > maxLength) throw ApiError{HttpStatus::TooLarge};
    return *text;
}

std::string ApiCall::GetRequiredText(std::string_view member, size_t maxLength) const {
    std::string text = GetText(member, maxLength);
    if (text.empty()) throw ApiError{HttpStatus::BadRequest};
    return text;
}
