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

// What cannot be read is a new one.
template <class T>
T Read(const std::string& json) {
    T read;
    std::string error;
    return ReadValue(ParseJson(json, error), read) ? read : T();
}

UserTierModel Known() { return Read<UserTierModel>(Preferences::GetText(PlayerPrefsKey)); }

std::string ServiceAddress() {
    std::string own = GetUrlSetting("ConfigurationAddress");
    return own.empty() || UsesBuiltInServer() ? GetServerAddress() : own;
}

Task<> Ask() {
    HttpResponse answer = co_await SendServerRequest({.Url = ServiceAddress() + "/api/user-tier/get"});
    auto response = Read<ResponseModel>(answer.Body);  // its own status counts, not that of the answer
    if (response.status != HttpStatus::Ok) co_return;
    Preferences::Set(PlayerPrefsKey, ToJson(WriteValue(response.data)));
    Preferences::Flush();
}
}  // namespace

namespace UserTierDefinition {
Task<> FetchUserTierDefinition() {
    if (!Preferences::HasKey(PlayerPrefsKey)) co_await Ask();
    Log(Format("[UserTierDefinition] Tier {0}, country \"{1}\" ({2})", Tier(), Country(), CountryCode()));
}

int Tier() { return Known().tier == 0 ? UnknownTier : Known().tier; }
std::string Country() { return Known().country; }
std::string CountryCode() { return Known().country_code; }
}  // namespace UserTierDefinition
