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
    std::string Claim;     // the same at every try, until the gift has been kept
    std::string Progress;  // into which it pays
    FIELDS(Id, Name, Claim, Progress)
};
