#pragma once
#include "services/web/WebRequestService.h"

// How a response gets its fields. What cannot be read is thrown, in words that repeat nothing of it.
namespace ResponseParser {

Value Parse(const std::string& body);
// Fills a field from the member of its name. Where that is missing or null, a time becomes now and all else stays.
void ReadMember(const Value& object, const Field& field);

// The response of that kind. A kind with a ParseResponseData reads the body itself, one without fields reads nothing,
// and one that says `MayBeEmpty` takes an empty body for one without members.
template <class R>
R ParseAs(WebResponse webResponse) {
    R response;
    static_cast<WebResponse&>(response) = std::move(webResponse);
    if (!response.IsParsed()) return response;
    if constexpr (requires { R::MayBeEmpty; })
        if (response.RawText.empty()) return response;

    if constexpr (requires { response.ParseResponseData(); }) {
        response.ParseResponseData();
    } else if constexpr (HasFields<R>) {
        Value object = Parse(response.RawText);
        response.ForEachField([&](const Field& field) { ReadMember(object, field); });
    }
    return response;
}

}  // namespace ResponseParser
