// The identities that the player has linked to the signed-in account, such as a Google account.
#include "server/Keys.h"
#include "services/account/Account.h"
#include "services/account/UserInfo.h"

namespace {
// Returns a short hash of the identity. The hash is the same on all devices.
std::string GetIdentityHash(const ProviderInfo& identity) {
    // Short hashes are enough to distinguish the players of one device. Each order contains the hashes, and stores
    // limit the length of an order's text.
    constexpr size_t hashLength = 8;
    return Keys::HashSecret(identity.ProviderId + "/" + identity.UserId).substr(0, hashLength);
}
}  // namespace

std::vector<std::string> Account::GetLoginIdentityHashes() {
    if (!IsSignedIn()) return {};
    std::vector<std::string> hashes;
    for (const ProviderInfo& identity : GetUser()->Providers) {
        const bool isLinkedIdentity = ToAuthenticationProvider(identity.ProviderId) != AuthProvider::Device;
        if (isLinkedIdentity) hashes.push_back(GetIdentityHash(identity));
    }
    return hashes;
}
