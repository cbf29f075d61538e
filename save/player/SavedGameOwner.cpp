// Whom the saved game belongs to, and which payments it contains. A copy of this data is in the preferences, so that
// the player keeps all purchases even if the record is lost.
//
// The owner is an account, or a guest who plays without one. The record contains these IDs:
//
//                                            | OwnerId     | GuestId    | SignedOutAccountId
//     a guest plays                          | the guest   | the guest  | -
//     the guest has linked an account        | the account | the guest  | -
//     an account with progress was signed in | the account | -          | -
//     the player has signed out              | a new guest | same guest | the account
//
// A guest who has linked the wrong account can later transfer the purchases to another one. This is why `GuestId`
// stays.
#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "save/Search.h"
#include "save/player/General.h"

namespace {
struct IdBackup {
    const char* PreferenceKey;  // contains a copy of the member `Id`
    std::string GeneralSave::*Id;
};
// The keys use other words than the code, and must not change.
const IdBackup IdBackups[] = {
    {"Progress", &GeneralSave::SavedGameId},
    {"Progress/Player", &GeneralSave::OwnerId},
    {"Progress/LeftBy", &GeneralSave::SignedOutAccountId},
    {"Progress/Guest", &GeneralSave::GuestId},
};
const std::string HasBoughtGemsKey = "Progress/HasBoughtGems";
const StoredList<std::string> storedPaymentHashes("Progress/Paid");

std::string CreateId() {
    constexpr size_t IdBytes = 12;
    return ToBase64(GenerateSecureRandomBytes(IdBytes));
}
}  // namespace

void GeneralSave::SetOwner(const std::string& ownerId, const std::string& previousGuestId) {
    const bool isFromFirstVersions = SavedGameId.empty();  // they stored no IDs
    if (isFromFirstVersions) SavedGameId = CreateId();
    OwnerId = ownerId;
    SignedOutAccountId.clear();
    GuestId = previousGuestId;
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

bool GeneralSave::AddPaymentHash(const std::string& paymentHash) {
    const bool isNew = AddIfMissing(PaymentHashes, paymentHash);
    if (isNew) BackUpIdsAndPayments();
    return isNew;
}

void GeneralSave::CreateSaveAndOwnerIds() {
    SavedGameId = CreateId();
    OwnerId = GuestId = CreateId();
    SignedOutAccountId.clear();
    PaymentHashes.clear();
}

void GeneralSave::BackUpIdsAndPayments() const {
    for (const IdBackup& backup : IdBackups) Preferences::Set(backup.PreferenceKey, this->*backup.Id);
    Preferences::Set(HasBoughtGemsKey, HasBoughtGems);
    storedPaymentHashes.Write(PaymentHashes);
}

void GeneralSave::RestoreIdsAndPayments() {
    for (const IdBackup& backup : IdBackups) this->*backup.Id = Preferences::GetText(backup.PreferenceKey);
    PaymentHashes = storedPaymentHashes.Read();
    if (Preferences::GetNumber(HasBoughtGemsKey) > 0) HasBoughtGems = true;
}

void GeneralSave::RepairIdsAndPayments() {
    if (SavedGameId.empty()) RestoreIdsAndPayments();
    if (SavedGameId.empty()) CreateSaveAndOwnerIds();
    BackUpIdsAndPayments();
}
