/*
 * Reads members of a call's body, where null counts as missing, and throws a Refusal if one does
 * not fit.
 */
#include "server/Call.h"

bool Call::Has(std::string_view member) const {
    const Value* found = Body.Find(member);
    return found && !found->IsNull();
}

std::string Call::Text(std::string_view member, size_t longest) const {
    if (!Has(member)) return "";
    const std::string* text = Body.Find(member)->AsText();
    if (!text) throw Refusal{Status::BadRequest};
    if (text->size() > longest) throw Refusal{Status::TooLarge};
    return *text;
}

// Refuses an empty text like a missing one, since Text() returns "" for both.
std::string Call::Needed(std::string_view member, size_t longest) const {
    std::string text = Text(member, longest);
    if (text.empty()) throw Refusal{Status::BadRequest};
    return text;
}
