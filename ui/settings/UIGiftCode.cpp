// The dialog for gift codes. The server checks whether a code exists and whether it was already used.
#include "engine/device/Language.h"
#include "engine/device/Preferences.h"
#include "engine/screen/TextField.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/Purchases.h"
#include "server/ApiCall.h"
#include "server/Keys.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/Gift.h"
#include "services/account/GiftCalls.h"
#include "services/account/PendingUploads.h"
#include "services/web/WebRequestService.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/shop/Checkout.h"

namespace {
void ShowRefusal(const std::string& text, float duration = 1) {
    if (auto* toast = FindPanel<UIToast>()) toast->ShowRefusal(text, duration);
}

std::string GetErrorText(int status) {
    if (status == 0 && !IsServerCertificateTrusted()) return Tr("Server_Not_Trusted");
    if (status == HttpStatus::GiftExpired) return Tr("Gift_Code_Expired");
    if (status == HttpStatus::GiftUnknown) return Tr("Gift_Code_Not_Exists");
    if (status == HttpStatus::GiftUsed) return Tr("Gift_Code_Used");
    if (status == HttpStatus::TooOften) return Tr("Gift_Code_Too_Often");
    return Tr("Error {0}", status);
}

// Returns the preference key that stores the claim ID of a gift code. Upper and lower case letters result in the same
// key.
std::string GetClaimKey(std::string code) {
    for (char& letter : code) letter = char(std::toupper(letter));
    return "GiftCodes/Claim/" + Keys::HashSecret(code);
}

// Returns the secret claim ID of a gift code, and creates it if necessary. With the same ID, the player can repeat the
// request if the response is lost or the game crashes.
std::string GetOrCreateClaim(const std::string& code) {
    constexpr size_t claimByteCount = 16;  // long enough that nobody can guess a claim ID
    const std::string key = GetClaimKey(code);
    if (!Preferences::HasKey(key)) Preferences::Set(key, Keys::MakeRandomId(claimByteCount));
    return Preferences::GetText(key);
}

// Returns false if the preferences cannot be saved, for example because the disk is full.
bool TrySavePreferences() {
    Preferences::Flush();
    return !Preferences::HasUnsavedChanges();
}

// Whether the gift contains a pass that the player already owns or has ordered.
bool IsPassOwnedOrOrdered(const Gift& gift) {
    const auto product = PurchaseProcessFactory::CreateReward(gift.Product);
    const bool isPass = product && product->IsPass && EventDefinition::Get(*product->Event).HasSchedule();
    if (!isPass) return false;
    return product->IsSoldOut || Purchases::IsOrderPending(gift.Product) ||
           Purchases::IsOrderedInAnotherProduct(*product);
}

// Returns the translation key of a text that explains why the player should not redeem the code now. Returns nullptr if
// there is no such reason.
const char* FindReasonNotToRedeem(const Gift& gift) {
    if (IsPassOwnedOrOrdered(gift)) return "Gift_Code_Owned";
    const CurrencyData energy{CurrencyType::Energy, gift.GetTotalEnergy()};
    const bool hasRoomForEnergy = energy.Value == 0 || Save::User.CanReceiveFullAmount(energy);
    return hasRoomForEnergy ? nullptr : "Gift_Code_No_Room";
}

// Returns the request to redeem a code. The claim ID is empty unless an earlier attempt has created it.
ReceiveGiftCodeRequest CreateRequest(const std::string& code) {
    return {.Id = code,
            .Name = code,
            .Claim = Preferences::GetText(GetClaimKey(code)),
            .Progress = Save::General.SavedGameId};
}

// Grants the gift and deletes the claim ID in the same transaction.
void GrantGift(const Gift& gift, const ReceiveGiftCodeRequest& request) {
    ScopedHold transaction = Preferences::BeginTransaction();
    Preferences::Delete(GetClaimKey(request.Id));
    Purchases::GrantPurchase(Payment::CreateForGiftCode(request.Claim, gift.Product, gift.Rewards));
    PendingUploads::UploadAfterPurchase();
}

class UIGiftCode : public UIBackableView {
public:
    TextField* input = nullptr;
    FIELDS_AFTER(UIBackableView, input)
    ACTIONS(Enter)

    void Show() override {
        input->SetValue("");
        UIBackableView::Show();
    }

    void Enter() {
        if (input->Value().empty()) ShowToast("Input fields cannot be left blank!");
        else Redeem(this, input->Value());
    }

private:
    // Redeems a gift code. Grants the gift even if the dialog was closed.
    static Task<> Redeem(Ref<UIGiftCode> dialog, std::string code) {
        ScopedHold spinner = ShowSpinner();
        if (!co_await Account::EnsureSignedIn()) {
            ShowServerUnreachable();
            co_return;
        }
        try {
            co_await CheckAndReceiveGift(dialog, code, std::move(spinner));
        } catch (const std::exception& error) {
            ShowRefusal(std::string("Error: ") + error.what());
        }
    }

    // Requests a preview of the gift. Receives the gift only if the player can keep all of it, because a redeemed code
    // cannot be used again.
    static Task<> CheckAndReceiveGift(Ref<UIGiftCode> dialog, std::string code, ScopedHold spinner) {
        const ReceiveGiftCodeRequest request = CreateRequest(code);
        const auto preview = co_await CallServer(PreviewGiftCodeRequest{request});
        const bool isCodeRejected = preview.Value.empty();
        if (isCodeRejected) {
            ShowRefusal(GetErrorText(preview.ResponseCode));
            co_return;
        }
        const bool mustChooseSaveFirst = co_await DeferIfCloudSaveConflicts(dialog, code);
        if (mustChooseSaveFirst) co_return;
        const Gift gift = Gift::Parse(preview.Value);
        const char* reasonNotToRedeem = FindReasonNotToRedeem(gift);
        if (reasonNotToRedeem) CloseWithReason(dialog, reasonNotToRedeem);
        else co_await ReceiveGift(dialog, gift, request, std::move(spinner));
    }

    // Returns true if the player first has to choose between the saved game on this device and a cloud save from
    // another device. If the game granted the gift before this choice, the player could lose the gift by choosing the
    // cloud save.
    static Task<bool> DeferIfCloudSaveConflicts(Ref<UIGiftCode> dialog, std::string code) {
        co_await CloudSave::FetchCloudRevision();
        co_return CloudSaveOffer::AskToResolveSaveConflict([dialog, code] { Redeem(dialog, code); });
    }

    static void CloseWithReason(Ref<UIGiftCode> dialog, const std::string& translationKey) {
        constexpr float readingTime = 3;  // seconds
        if (dialog) dialog->Hide();
        ShowRefusal(Tr(translationKey), readingTime);
    }

    static Task<> ReceiveGift(Ref<UIGiftCode> dialog, Gift gift, ReceiveGiftCodeRequest request, ScopedHold spinner) {
        request.Claim = GetOrCreateClaim(request.Id);
        // If the claim ID is not saved, the player could lose the gift in a crash. No message is necessary, because the
        // panel UINotKept already tells the player that the game cannot save.
        const bool isClaimSaved = TrySavePreferences();
        if (!isClaimSaved) co_return;
        const auto response = co_await CallServer(request);
        spinner.Release();
        const bool isCodeRejected = response.Value.empty();
        if (isCodeRejected) {
            ShowRefusal(GetErrorText(response.ResponseCode));
            co_return;
        }
        const bool isMenuOpen = bool(dialog);  // the dialog object exists until the menu closes
        if (isMenuOpen) dialog->Hide();
        GrantGift(gift, request);
        if (isMenuOpen) Checkout::ShowUnseenPurchases();  // otherwise, the menu shows the gift when it opens
    }
};
COMPONENT(UIGiftCode, UIBackableView);
}  // namespace
