#include "services/account/CloudVersion.h"

#include "engine/device/Preferences.h"

namespace {
const std::string VersionKey = "cloud_save_version", UnsettledKey = "cloud_save_unsettled";
}

namespace CloudVersion {
void Stored(int version) {
    Preferences::Set(VersionKey, version);
    Settle();
}

void Fetched(int version) {
    if (version != Preferences::Number(VersionKey)) Preferences::Set(UnsettledKey, 1);
    Preferences::Set(VersionKey, version);
    Preferences::Flush();
}

void Settle() {
    Preferences::Delete(UnsettledKey);
    Preferences::Flush();
}

void Forget() {
    Preferences::Delete(VersionKey);
    Preferences::Delete(UnsettledKey);
}

bool MayReplace(int version) {
    if (version == 0) return true;
    return version == Preferences::Number(VersionKey) && !Preferences::Has(UnsettledKey);
}
}  // namespace CloudVersion
