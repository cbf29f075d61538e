#include "services/remote/UserTierDefinition.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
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

// Parses a JSON text. Returns a default object if the text is invalid.
template <class T>
T ParseOrDefault(const std::string& json) {
    T result;
    std::string error;
    return ReadValue(ParseJson(json, error), result) ? result : T();
}

UserTierModel GetStoredTier() { return ParseOrDefault<UserTierModel>(Preferences::GetText(PlayerPrefsKey)); }

std::string GetServiceAddress() {
    std::string address = GetUrlSetting("ConfigurationAddress");
    return address.empty() || UsesBuiltInServer() ? GetServerAddress() : address;
}

Task<> FetchTier() {
    HttpResponse httpResponse = co_await SendServerRequest({.Url = GetServiceAddress() + "/api/user-tier/get"});
    // The body contains its own status, which is used instead of the HTTP status.
    auto response = ParseOrDefault<ResponseModel>(httpResponse.Body);
    if (response.status != HttpStatus::Ok) co_return;
    Preferences::Set(PlayerPrefsKey, ToJson(MakeValue(response.data)));
    Preferences::Flush();
}
}  // namespace

namespace UserTierDefinition {
Task<> FetchUserTierDefinition() {
    if (!Preferences::HasKey(PlayerPrefsKey)) co_await FetchTier();
    Log(Format("[UserTierDefinition] Tier {0}, country \"{1}\" ({2})", Tier(), Country(), CountryCode()));
}

int Tier() { return GetStoredTier().tier == 0 ? UnknownTier : GetStoredTier().tier; }
std::string Country() { return GetStoredTier().country; }
std::string CountryCode() { return GetStoredTier().country_code; }
}  // namespace UserTierDefinition
