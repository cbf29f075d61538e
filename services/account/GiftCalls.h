#pragma once
#include "services/account/ServerCall.h"

// Redeems a gift code; the statuses of server/Call.h say why not.
struct ReceiveGiftCodeResponse : WebResponse {
    static constexpr bool MayBeEmpty = true;
    std::string Id, Name;
    std::string Value;  // a product of the store, or rewards joined by |
    FIELDS(Id, Name, Value)
};
struct ReceiveGiftCodeRequest {
    static constexpr ServerCall Call{.Name = "ReceiveGiftCodeRequest",
                                     .Method = WebRequestMethod::Put,
                                     .Path = "/gift-code/{id}",
                                     .HasSecretId = true};
    using Response = ReceiveGiftCodeResponse;
    std::string Id, Name;  // both the code as it was typed
    std::string Claim;     // who names it again is told again what the code brings
    std::string Progress;  // into which it pays
    FIELDS(Id, Name, Claim, Progress)
};

// Asks what the answer to that would be, and uses nothing up.
struct PreviewGiftCodeRequest : ReceiveGiftCodeRequest {
    static constexpr ServerCall Call{.Name = "PreviewGiftCodeRequest",
                                     .Method = WebRequestMethod::Post,
                                     .Path = "/gift-code/{id}/preview",
                                     .HasSecretId = true};
};
