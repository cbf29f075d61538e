// Where a gift code is typed in. The server alone knows which codes there are, and which were used.
#include "engine/device/Language.h"
#include "engine/device/Preferences.h"
#include "engine/screen/TextField.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/Tell.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Rewards.h"
#include "save/DatasaveManager.h"
#include "save/Search.h"
#include "save/events/Turns.h"
#include "save/player/General.h"
#include "save/store/Purchases.h"
#include "server/Call.h"
#include "server/Keys.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/Gift.h"
#include "services/account/GiftCalls.h"
#include "ui/settings/Waits.h"
#include "ui/shop/Till.h"

namespace {
void Say(const std::string& text, float seconds = 1) {
    if (auto* toast = FindPanel<UIToast>()) toast->Show(text, seconds);
}

std::string WhyNot(int status) {
    if (status == Status::GiftExpired) return Tr("Gift_Code_Expired");
    if (status == Status::GiftUnknown) return Tr("Gift_Code_Not_Exists");
    if (status == Status::GiftUsed) return Tr("Gift_Code_Used");
    return Format("Error {0}", status);
}

// With the same claim the server tells again what a code brings: so it pays though the answer was lost, the game died
// over it, or the player was told to keep it, and on each device that has this progress.
std::string ClaimOf(const std::string& code) {
    std::string earlier = Preferences::Text("GiftCodes/Claim/" + Keys::Hash(code));  // as they were drawn once
    return earlier.empty() ? Keys::Hash(Save::General.Progress + code) : earlier;
}

bool IsTaken(const std::string& code) { return Holds(Save::General.GiftsTaken, Keys::Hash(code)); }

// It is taken in the write in which the gift comes. A code for what he has, or has ordered and would then pay for
// nothing, pays another time.
void Give(const Gift& gift, const ReceiveGiftCodeRequest& asked) {
    if (IsTaken(asked.Id)) return;
    auto product = PurchaseProcessFactory::CreateReward(gift.Product);
    bool isOrdered = product && product->ComesOnce && Purchases::IsUnderWay(gift.Product);
    if (isOrdered || (product && product->IsOwned)) return Say(Tr("Gift_Code_Owned"), 3);
    Hold together = Preferences::Together();
    Save::General.GiftsTaken.push_back(Keys::Hash(asked.Id));
    CloudSave::UploadAfterPurchase();
    if (gift.Product.empty()) {
        Turns::Follow();
        Rewards::Give(gift.Rewards, "Gift Code");
    } else Purchases::Grant(Payment::Gift(asked.Claim, gift.Product));
    DatasaveManager::Write();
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
        if (!Account::IsSignedIn()) return;
        if (input->Value().empty()) return Tell("Input fields cannot be left blank!");
        if (IsTaken(input->Value())) return Say(WhyNot(Status::GiftUsed));
        Redeem(this, input->Value());
    }

private:
    // What the server has marked as used is given, whatever has become of the dialog.
    static Task<> Redeem(Ref<UIGiftCode> dialog, std::string code) {
        Hold spinner = ShowSpinner();
        try {
            ReceiveGiftCodeRequest request{code, code, ClaimOf(code), Save::General.Progress};
            auto response = co_await AskServer(request);
            spinner.Release();
            if (response.Value.empty()) co_return Say(WhyNot(response.ResponseCode));
            Gift gift = Gift::Of(response.Value);
            if (dialog) dialog->Hide();
            Give(gift, request);
            if (dialog) Till::ShowUnseen();
        } catch (const std::exception& e) {
            Say(std::string("Error: ") + e.what());
        }
    }
};
COMPONENT(UIGiftCode, UIBackableView)
}  // namespace
