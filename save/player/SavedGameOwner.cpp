// Whom the saved game belongs to: an account, or a guest who plays without one. The record contains these IDs:
//
//                                            | OwnerId     | GuestId     | SignedOutAccountId
//     a guest plays                          | the guest   | the guest   | -
//     the guest has linked an account        | the account | the guest   | -
//     an account with progress was signed in | the account | -           | -
//     the player has signed out              | a new guest | the same    | the account
//
// When the player signs out, the game creates the ID of the new guest. A guest who has linked the wrong account can
// later transfer the purchases to another one. This is why `GuestId` stays in the second case. SavedGameBackup.cpp
// stores copies of these IDs.
#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "save/player/General.h"

namespace {
std::string CreateId() {
    constexpr size_t IdBytes = 12;
    return ToBase64(GenerateSecureRandomBytes(IdBytes));
}
}  // namespace

void GeneralSave::CreateSaveAndOwnerIds() {
    SavedGameId = CreateId();
    OwnerId = GuestId = CreateId();
    SignedOutAccountId.clear();
    PaymentHashes.clear();
}

// Called when an account becomes the owner. `linkingGuestId` is empty if no guest has linked this account.
void GeneralSave::SetOwner(const std::string& accountId, const std::string& linkingGuestId) {
    const bool isFromFirstVersions = SavedGameId.empty();  // they stored no IDs
    if (isFromFirstVersions) SavedGameId = CreateId();
    OwnerId = accountId;
    GuestId = linkingGuestId;
    SignedOutAccountId.clear();
    BackUpIdsAndPayments();
}

void GeneralSave::DetachFromAccount() {
    const bool belongsToGuest = OwnerId == GuestId;
    if (belongsToGuest) return;
    SignedOutAccountId = OwnerId;
    OwnerId = GuestId = CreateId();
    BackUpIdsAndPayments();
}

bool GeneralSave::HasBelongedToPlayer(const std::string& playerId) const {
    return !playerId.empty() && (playerId == OwnerId || playerId == SignedOutAccountId);
}
