#pragma once
#include "services/web/WebRequestService.h"

// Parses the server's responses. The functions throw if a response is invalid. Error messages contain no part of the
// response, because it may be secret.
namespace ResponseParser {

Value Parse(const std::string& body);
// Sets a field from the member with the same name. If the member is missing or null, a DateTime becomes the current
// time, and other fields keep their value.
void ReadMember(const Value& object, const Field& field);

// Converts a response to the type R. Only successful responses are parsed. If R has ParseResponseData(), that function
// parses the body; otherwise the body's members are copied to the FIELDS of R. If R has `MayBeEmpty`, an empty body is
// valid.
template <class R>
R ParseResponseAs(WebResponse webResponse) {
    R response;
    static_cast<WebResponse&>(response) = std::move(webResponse);
    if (!response.IsStatusOk()) return response;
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
