// Where a gift code is typed in. The server alone knows which codes there are, and which were used.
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
void Say(const std::string& text, float seconds = 1) {
    if (auto* toast = FindPanel<UIToast>()) toast->Show(text, seconds);
}

std::string WhyNot(int status) {
    if (status == 0 && !IsServerTrusted()) return Tr("Server_Not_Trusted");
    if (status == HttpStatus::GiftExpired) return Tr("Gift_Code_Expired");
    if (status == HttpStatus::GiftUnknown) return Tr("Gift_Code_Not_Exists");
    if (status == HttpStatus::GiftUsed) return Tr("Gift_Code_Used");
    if (status == HttpStatus::TooOften) return Tr("Gift_Code_Too_Often");
    return Tr("Error {0}", status);
}

// The same code may be typed in capitals the next time.
std::string ClaimKey(std::string code) {
    for (char& letter : code) letter = char(std::toupper(letter));
    return "GiftCodes/Claim/" + Keys::Hash(code);
}

// Kept before the server marks the code as used: if its answer is lost, or the game dies over it, the code pays when it
// is typed again.
std::string ClaimOf(const std::string& code) {
    constexpr size_t ClaimBytes = 16;  // whoever guessed it would have the gift
    if (!Preferences::HasKey(ClaimKey(code))) Preferences::Set(ClaimKey(code), Keys::MakeRandomId(ClaimBytes));
    Preferences::Flush();
    return Preferences::GetText(ClaimKey(code));
}

// He has it, or has ordered it, and another one would unlock nothing new yet.
bool IsHisAlready(const Gift& gift) {
    auto product = PurchaseProcessFactory::CreateReward(gift.Product);
    if (!product) return false;
    bool isOrdered = Purchases::IsOrderPending(gift.Product) || Purchases::IsIncludedInPendingOrder(*product);
    return product->IsPass && EventDefinition::Get(*product->Event).HasPeriods() && (product->IsSoldOut || isOrdered);
}

// Why he had better use the code later; nothing if he has a use for it now.
const char* WhyLater(const Gift& gift) {
    if (IsHisAlready(gift)) return "Gift_Code_Owned";
    uint64_t energy = gift.GetTotalEnergy();
    bool hasRoom = energy == 0 || Save::User.CanReceiveAll({CurrencyType::Energy, energy});
    return hasRoom ? nullptr : "Gift_Code_No_Room";
}

// The claim goes in the write in which the gift comes.
void Give(const Gift& gift, const ReceiveGiftCodeRequest& asked) {
    Hold together = Preferences::BeginTransaction();
    Preferences::Delete(ClaimKey(asked.Id));
    Purchases::Grant(Payment::MakeGift(asked.Claim, gift.Product, gift.Rewards));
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
        if (input->Value().empty()) return ShowToast("Input fields cannot be left blank!");
        Redeem(this, input->Value());
    }

private:
    // The server marks a code as used only for who can use what it brings. Then it is given, whatever has become of the
    // dialog.
    static Task<> Redeem(Ref<UIGiftCode> dialog, std::string code) {
        Hold spinner = ShowSpinner();
        if (!co_await Account::EnsureSignedIn()) co_return ShowServerUnreachable();
        try {
            ReceiveGiftCodeRequest request{code, code, Preferences::GetText(ClaimKey(code)), Save::General.Progress};
            auto preview = co_await CallServer(PreviewGiftCodeRequest{request});
            if (preview.Value.empty()) co_return Say(WhyNot(preview.ResponseCode));
            co_await CloudSave::FetchStoredVersion();  // he must know in which progress it comes
            if (CloudSaveOffer::AskBeforeGranting([dialog, code] { Redeem(dialog, code); })) co_return;
            Gift gift = Gift::Parse(preview.Value);
            if (const char* why = WhyLater(gift)) {
                if (dialog) dialog->Hide();
                co_return Say(Tr(why), 3);
            }

            request.Claim = ClaimOf(code);
            if (Preferences::HasUnsavedChanges())
                co_return;  // the code would be used up, and its gift lost with the game
            auto response = co_await CallServer(request);
            spinner.Release();
            if (response.Value.empty()) co_return Say(WhyNot(response.ResponseCode));
            if (dialog) dialog->Hide();
            Give(gift, request);
            if (dialog) Checkout::ShowUnseenPurchases();
        } catch (const std::exception& e) {
            Say(std::string("Error: ") + e.what());
        }
    }
};
COMPONENT(UIGiftCode, UIBackableView)
}  // namespace
