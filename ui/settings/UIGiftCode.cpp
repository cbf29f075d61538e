// The dialog for gift codes. The server checks whether a code exists and whether it was already used. TryToRedeem()
// shows the order of the steps.
#include "engine/device/Language.h"
#include "engine/screen/TextField.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "server/ApiCall.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/web/WebRequestService.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/GiftCodeClaim.h"
#include "ui/shop/UnseenPurchases.h"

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

// Whether the server has accepted the code. If not, shows the reason.
bool IsAcceptedOrExplain(const ReceiveGiftCodeResponse& response) {
    const bool isAccepted = !response.Value.empty();
    if (!isAccepted) ShowRefusal(GetErrorText(response.ResponseCode));
    return isAccepted;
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
        try {
            co_await TryToRedeem(dialog, code);
        } catch (const std::exception& error) {
            ShowRefusal(std::string("Error: ") + error.what());
        }
    }

    static Task<> TryToRedeem(Ref<UIGiftCode> dialog, std::string code) {
        ScopedHold spinner = ShowSpinner();
        if (!co_await Account::EnsureSignedIn()) {
            ShowServerUnreachable();
            co_return;
        }
        // A redeemed code cannot be used again. So the game first asks what the gift contains.
        ReceiveGiftCodeRequest request = GiftCodeClaim::CreateRequest(code);
        const auto preview = co_await CallServer(PreviewGiftCodeRequest{request});
        if (!IsAcceptedOrExplain(preview)) co_return;

        // If another device has uploaded a cloud save, the player first chooses between this save and the one on this
        // device. Otherwise, the player could lose the gift by choosing the cloud save later.
        co_await CloudSave::FetchCloudRevision();
        const bool mustChooseSaveFirst =
            CloudSaveOffer::AskToResolveSaveConflict([dialog, code] { Redeem(dialog, code); });
        if (mustChooseSaveFirst) co_return;

        const Gift gift = Gift::Parse(preview.Value);
        if (const char* reason = GiftCodeClaim::FindReasonNotToRedeem(gift)) {
            CloseWithReason(dialog, reason);
            co_return;
        }
        // Without a saved claim ID, the player could lose the gift in a crash. No message is necessary, because the
        // panel UINotKept already tells the player that the game cannot save.
        if (!GiftCodeClaim::TryToSaveClaimId(request)) co_return;
        const auto response = co_await CallServer(request);
        spinner.Release();
        if (IsAcceptedOrExplain(response)) GrantAndShow(dialog, gift, request);
    }

    static void CloseWithReason(Ref<UIGiftCode> dialog, const std::string& translationKey) {
        constexpr float readingTime = 3;  // seconds
        if (dialog) dialog->Hide();
        ShowRefusal(Tr(translationKey), readingTime);
    }

    static void GrantAndShow(Ref<UIGiftCode> dialog, const Gift& gift, const ReceiveGiftCodeRequest& request) {
        const bool isMenuOpen = bool(dialog);  // the dialog object exists until the menu closes
        if (isMenuOpen) dialog->Hide();
        GiftCodeClaim::GrantGift(gift, request);
        if (isMenuOpen) UnseenPurchases::Show();  // otherwise, the menu shows the gift when it opens
    }
};
COMPONENT(UIGiftCode, UIBackableView);
}  // namespace
