#include "ui/settings/GiftCodeClaim.h"

#include "engine/device/Preferences.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/Purchases.h"
#include "server/Keys.h"
#include "services/account/PendingUploads.h"

namespace {
// Returns the preference key that stores the claim ID of a gift code. Upper and lower case letters result in the same
// key.
std::string GetPreferenceKey(std::string code) {
    for (char& letter : code) letter = char(std::toupper(letter));
    return "GiftCodes/Claim/" + Keys::HashSecret(code);
}

// Whether the gift contains a pass that the player already owns or has ordered.
bool IsPassOwnedOrOrdered(const Gift& gift) {
    const auto product = PurchaseProcessFactory::CreateReward(gift.Product);
    const bool isPass = product && product->IsPass && EventDefinition::Get(*product->Event).HasSchedule();
    if (!isPass) return false;
    return product->IsSoldOut || Purchases::IsOrderPending(gift.Product) ||
           Purchases::IsOrderedInAnotherProduct(*product);
}
}  // namespace

const char* GiftCodeClaim::FindReasonNotToRedeem(const Gift& gift) {
    if (IsPassOwnedOrOrdered(gift)) return "Gift_Code_Owned";
    const CurrencyData energy{CurrencyType::Energy, gift.GetTotalEnergy()};
    const bool hasRoomForEnergy = energy.Value == 0 || Save::User.CanReceiveFullAmount(energy);
    return hasRoomForEnergy ? nullptr : "Gift_Code_No_Room";
}

ReceiveGiftCodeRequest GiftCodeClaim::CreateRequest(const std::string& code) {
    return {.Id = code,
            .Name = code,
            .Claim = Preferences::GetText(GetPreferenceKey(code)),
            .Progress = Save::General.SavedGameId};
}

bool GiftCodeClaim::TryToSaveClaimId(ReceiveGiftCodeRequest& request) {
    constexpr size_t claimByteCount = 16;  // long enough that nobody can guess a claim ID
    if (request.Claim.empty()) {
        request.Claim = Keys::MakeRandomId(claimByteCount);
        Preferences::Set(GetPreferenceKey(request.Id), request.Claim);
    }
    Preferences::Flush();
    return !Preferences::HasUnsavedChanges();
}

void GiftCodeClaim::GrantGift(const Gift& gift, const ReceiveGiftCodeRequest& request) {
    ScopedHold transaction = Preferences::BeginTransaction();
    Preferences::Delete(GetPreferenceKey(request.Id));
    Purchases::GrantPurchase(Payment::CreateForGiftCode(request.Claim, gift.Product, gift.Rewards));
    PendingUploads::UploadAfterPurchase();
}
