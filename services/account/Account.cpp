#include "services/account/Account.h"

#include "engine/base/Chance.h"
#include "engine/device/Preferences.h"

namespace {
const std::string key = "PlayerId";

std::string Draw() {
    std::string id;
    for (unsigned char byte : SecretBytes(16)) id += {"0123456789abcdef"[byte / 16], "0123456789abcdef"[byte % 16]};
    return id;
}
}  // namespace

std::string Account::Id() {
    if (!Preferences::Has(key)) {
        Preferences::Set(key, Draw());
        Preferences::Flush();
    }
    return Preferences::Text(key);
}
