/*
 * Reads members of a request's body for the handlers of calls, and ends the call with an ApiError
 * if a text is unusable.
 */
#include "server/ApiCall.h"

bool ApiCall::HasMember(std::string_view memberName) const {
    // A member that is null counts as missing, so GetText() returns an empty string for it.
    const Value* found = Body.FindMember(memberName);
    return found && !found->IsNull();
}

std::string ApiCall::GetText(std::string_view memberName, size_t maxLength) const {
    if (!HasMember(memberName)) return "";
    const std::string* text = Body.FindMember(memberName)->AsText();
    if (!text) throw ApiError{HttpStatus::BadRequest};
    if (text->size() > maxLength) throw ApiError{HttpStatus::TooLarge};
    return *text;
}

std::string ApiCall::GetRequiredText(std::string_view memberName, size_t maxLength) const {
    std::string text = GetText(memberName, maxLength);
    if (text.empty()) throw ApiError{HttpStatus::BadRequest};
    return text;
}
