// How a gift code is redeemed. The server accepts each code only once, so the game makes sure that the player gets the
// gift before it redeems the code:
// 1. It asks the server what the gift contains.
// 2. If another device has uploaded a cloud save, the player chooses between this save and the one on this device.
//    Otherwise, the player could lose the gift by choosing the cloud save later.
// 3. It checks whether the player can receive the gift now.
// 4. It saves a claim ID. With this ID, the player can repeat the request after a crash or a lost response.
// 5. It redeems the code and grants the gift.
#include "ui/settings/RedeemGiftCode.h"

#include "engine/device/Language.h"
#include "panels/SceneRoot.h"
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

Task<> TryToRedeem(std::string code, std::function<bool()> closeDialog) {
    ScopedHold spinner = ShowSpinner();
    if (!co_await Account::EnsureSignedIn()) {
        ShowServerUnreachable();
        co_return;
    }

    // 1. Ask what the gift contains.
    ReceiveGiftCodeRequest request = GiftCodeClaim::CreateRequest(code);
    const auto preview = co_await CallServer(PreviewGiftCodeRequest{request});
    if (!IsAcceptedOrExplain(preview)) co_return;

    // 2. Let the player choose between two different saved games.
    co_await CloudSave::FetchCloudRevision();
    auto retry = [code, closeDialog] { RedeemGiftCode(code, closeDialog); };
    const bool mustChooseSaveFirst = CloudSaveOffer::AskToResolveSaveConflict(retry);
    if (mustChooseSaveFirst) co_return;

    // 3. Check whether the player can receive the gift now.
    const Gift gift = Gift::Parse(preview.Value);
    if (const char* reason = GiftCodeClaim::FindReasonNotToRedeem(gift)) {
        constexpr float readingTime = 3;  // seconds
        closeDialog();
        ShowRefusal(Tr(reason), readingTime);
        co_return;
    }

    // 4. Save the claim ID.
    const bool isClaimIdSaved = GiftCodeClaim::TryToSaveClaimId(request);
    if (!isClaimIdSaved) co_return;  // the panel UINotKept already tells the player that the game cannot save

    // 5. Redeem the code and grant the gift.
    const auto response = co_await CallServer(request);
    spinner.Release();
    if (!IsAcceptedOrExplain(response)) co_return;
    const bool isMenuOpen = closeDialog();
    GiftCodeClaim::GrantGift(gift, request);
    if (isMenuOpen) UnseenPurchases::Show();
}
}  // namespace

Task<> RedeemGiftCode(std::string code, std::function<bool()> closeDialog) {
    try {
        co_await TryToRedeem(code, closeDialog);
    } catch (const std::exception& error) {
        ShowRefusal(std::string("Error: ") + error.what());
    }
}
