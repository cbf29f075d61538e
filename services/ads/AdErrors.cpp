// The error codes of ad networks.
#include "services/ads/Mediation.h"

namespace {
// Maps the codes of ad networks to the game's own codes. Several network codes share `Unexpected`,
// so only the message tells them apart.
const struct {
    int NetworkCode;
    AdErrorCode ErrorCode;
    const char* Message;
} Errors[] = {
    {AdNetworkError::NoFill, AdErrorCode::NoAdToShow, "No ads are currently eligible for your device."},
    {AdNetworkError::LoadFailed, AdErrorCode::Unexpected, "An internal state error occurred in the mediation SDK."},
    {AdNetworkError::NoNetwork, AdErrorCode::NoInternet,
     "Indicates that the device is not connected to the internet (e.g. airplane mode)."},
    {AdNetworkError::Timeout, AdErrorCode::ServerResponseFailed,
     "The ad request timed out (usually due to poor connectivity)."},
    {AdNetworkError::NetworkError, AdErrorCode::Unexpected, "The ad request failed due to a generic network error."},
};
}  // namespace

// Takes the first entry with a matching code. For example, 204 is `NoFill` and gives `NoAdToShow`.
AdError CreateAdError(int networkErrorCode, Placement failedPlacement) {
    for (const auto& error : Errors)
        if (error.NetworkCode == networkErrorCode)
            return {.Placement = failedPlacement, .ErrorCode = error.ErrorCode, .Message = error.Message};
    // Codes outside the table, such as 0, still give a complete error with the placement, so
    // callers need no special case.
    return {.Placement = failedPlacement, .ErrorCode = AdErrorCode::Unexpected, .Message = "Unknown reason."};
}
