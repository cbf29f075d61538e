// The dialog for gift codes. RedeemGiftCode.cpp contains what happens when the player enters a code.
#include "engine/screen/TextField.h"
#include "panels/UIView.h"
#include "panels/dialogs/ShowToast.h"
#include "ui/settings/RedeemGiftCode.h"

namespace {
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
        // The player receives the gift even if this object no longer exists, because the menu was closed.
        auto closeDialog = [dialog = Ref<UIGiftCode>(*this)] {
            if (dialog) dialog->Hide();
            return bool(dialog);
        };
        if (input->Value().empty()) ShowToast("Input fields cannot be left blank!");
        else RedeemGiftCode(input->Value(), closeDialog);
    }
};
COMPONENT(UIGiftCode, UIBackableView);
}  // namespace
