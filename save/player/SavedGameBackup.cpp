// A backup of the most important data in the record `General`: whom the saved game belongs to, and which payments it
// contains. The backup is in the preferences, so that the player keeps all purchases even if the record is lost.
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
}  // namespace

bool GeneralSave::AddPaymentHash(const std::string& paymentHash) {
    const bool isNew = AddIfMissing(PaymentHashes, paymentHash);
    if (isNew) BackUpIdsAndPayments();
    return isNew;
}

void GeneralSave::BackUpIdsAndPayments() const {
    for (const IdBackup& backup : IdBackups) Preferences::Set(backup.PreferenceKey, this->*backup.Id);
    Preferences::Set(HasBoughtGemsKey, HasBoughtGems);
    storedPaymentHashes.Write(PaymentHashes);
}

void GeneralSave::RestoreIdsAndPayments() {
    for (const IdBackup& backup : IdBackups) this->*backup.Id = Preferences::GetText(backup.PreferenceKey);
    PaymentHashes = storedPaymentHashes.Read();
    const bool hadBoughtGems = Preferences::GetNumber(HasBoughtGemsKey) > 0;
    HasBoughtGems = HasBoughtGems || hadBoughtGems;  // a missing backup does not mean that there was no purchase
}

void GeneralSave::RepairIdsAndPayments() {
    if (SavedGameId.empty()) RestoreIdsAndPayments();
    if (SavedGameId.empty()) CreateSaveAndOwnerIds();
    BackUpIdsAndPayments();
}
