#pragma once
#include "services/account/ServerCall.h"

// The response to a redeemed gift code. server/ApiCall.h lists the status codes for rejected codes.
struct ReceiveGiftCodeResponse : WebResponse {
    static constexpr bool MayBeEmpty = true;
    std::string Id, Name;
    std::string Value;  // a product of the store, or rewards separated by |
    FIELDS(Id, Name, Value)
};
struct ReceiveGiftCodeRequest {
    static constexpr ServerCall Call{.Name = "ReceiveGiftCodeRequest",
                                     .Method = WebRequestMethod::Put,
                                     .Path = "/gift-code/{id}",
                                     .HidesIdInLog = true};
    using Response = ReceiveGiftCodeResponse;
    std::string Id, Name;  // both contain the code as the player typed it
    std::string Claim;     // identifies the attempt: a retry with the same claim gets the same response
    std::string Progress;  // ID of the progress that receives the rewards
    FIELDS(Id, Name, Claim, Progress)
};

// Checks a gift code without redeeming it. The response is the same as for redeeming it.
struct PreviewGiftCodeRequest : ReceiveGiftCodeRequest {
    static constexpr ServerCall Call{.Name = "PreviewGiftCodeRequest",
                                     .Method = WebRequestMethod::Post,
                                     .Path = "/gift-code/{id}/preview",
                                     .HidesIdInLog = true};
};
