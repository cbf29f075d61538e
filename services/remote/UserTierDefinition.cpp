/*
 * Keeps the data of one successful server response as JSON in Preferences, and answers every query
 * from there. The presence of the key decides whether a request is sent. Until a response is
 * stored, the queries return their fallbacks.
 */
#include "services/remote/UserTierDefinition.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/JsonHelper.h"
#include "framework/Settings.h"
#include "server/ApiCall.h"
#include "services/web/ServerAddress.h"

namespace {
const std::string PlayerPrefsKey = "UserTier";
constexpr int UnknownTier = 3;

struct UserTierModel {
    int tier = 0;
    std::string country, country_code;
    FIELDS(tier, country, country_code)
};
struct ResponseModel {
    int status = 0;
    std::string message;
    UserTierModel data;
    FIELDS(status, message, data)
};

// Parses the stored text again on each call. Text that cannot be parsed results in tier 0 and
// empty strings.
UserTierModel GetStoredTier() {
    return JsonHelper::ParseObject<UserTierModel>(Preferences::GetText(PlayerPrefsKey)).value_or(UserTierModel());
}

std::string GetServiceAddress() {
    // An empty setting or the built-in server leads to the game server; otherwise the configured
    // address is used.
    const std::string ownAddress = GetUrlSetting("ConfigurationAddress");
    const bool usesGameServer = ownAddress.empty() || UsesBuiltInServer();
    return usesGameServer ? GetServerAddress() : ownAddress;
}

Task<> FetchTier() {
    HttpResponse httpResponse = co_await SendServerRequest({.Url = GetServiceAddress() + "/api/user-tier/get"});
    // The body contains its own status, which is used instead of the HTTP status.
    const auto response = JsonHelper::ParseObject<ResponseModel>(httpResponse.Body);
    // Leaves the key absent on failure, so that a later call sends the request again.
    if (!response || response->status != HttpStatus::Ok) co_return;
    Preferences::Set(PlayerPrefsKey, ToJson(MakeValue(response->data)));
    Preferences::Flush();
}
}  // namespace

namespace UserTierDefinition {
Task<> FetchUserTierDefinition() {
    if (!Preferences::HasKey(PlayerPrefsKey)) co_await FetchTier();
    Log(Format("[UserTierDefinition] Tier {0}, country \"{1}\" ({2})", Tier(), Country(), CountryCode()));
}

int Tier() {
    // Tier 0 means that no tier is known: a stored 0 becomes 3, while a stored 2 stays 2.
    const int storedTier = GetStoredTier().tier;
    return storedTier == 0 ? UnknownTier : storedTier;
}
std::string Country() { return GetStoredTier().country; }
std::string CountryCode() { return GetStoredTier().country_code; }
}  // namespace UserTierDefinition
