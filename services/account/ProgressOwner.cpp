// The owner of the progress on this device, which can be:
// - a guest, who plays without a linked account;
// - a linked account, which the player can also open on other devices.
// If the player signs in to a linked account, the progress still belongs to its previous owner until
// AssignProgressToLinkedAccount() is called.
#include "engine/device/Preferences.h"
#include "save/player/General.h"
#include "save/store/Purchases.h"
#include "services/account/Account.h"
#include "services/account/CloudRevisions.h"

namespace {
// Returns the ID of the guest who owned the progress before the player linked the signed-in account. If the player has
// linked the wrong account, they can later transfer the guest's purchases to another account.
// Returns an empty string if such a transfer is not allowed:
// - The player has signed out of another account before.
// - The cloud save of the signed-in account may contain progress that this device lacks.
std::string GetGuestWithTransferablePurchases() {
    const std::string noGuest;
    const bool hasSignedOutOfOtherAccount = !Save::General.SignedOutAccountId.empty();
    if (hasSignedOutOfOtherAccount) return noGuest;
    const bool hasAccountOtherProgress = !CloudRevisions::IsCloudSaveKnown();
    return hasAccountOtherProgress ? noGuest : Save::General.GuestId;
}
}  // namespace

namespace Account {
bool HasProgressOfAnotherPlayer() {
    return !GetLinkedAccountId().empty() && GetLinkedAccountId() != Save::General.OwnerId;
}

void AssignProgressToLinkedAccount() {
    const bool belongsToPreviousOwner = HasProgressOfAnotherPlayer();
    if (!belongsToPreviousOwner) return;
    const std::string previousOwnerId = Save::General.OwnerId;
    const std::string newOwnerId = GetLinkedAccountId();
    ScopedHold transaction = Preferences::BeginTransaction();
    // The new owner must already own the payments when RestoreMissingPurchases() looks for missing goods.
    Purchases::AddOwnerToPayments(previousOwnerId, newOwnerId);
    // Must be called before SetOwner(), which changes the result.
    const std::string previousGuestId = GetGuestWithTransferablePurchases();
    Save::General.SetOwner(newOwnerId, previousGuestId);
    Purchases::RestoreMissingPurchases();
}

void ReclaimProgressOfFormerAccount() {
    for (const std::string& identity : GetLoginIdentityHashes()) {
        // The preference contains the last account on this device that had the identity.
        const std::string accountKey = "Identities/" + identity;
        const std::string formerAccountId = Preferences::GetText(accountKey);
        if (!formerAccountId.empty()) Purchases::AddOwnerToPayments(formerAccountId, GetId());
        if (Save::General.HasBelongedToPlayer(formerAccountId)) AssignProgressToLinkedAccount();
        Preferences::Set(accountKey, GetId());
    }
}
}  // namespace Account
