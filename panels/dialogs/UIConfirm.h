#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// YesNo: yes is the red one of the buttons. NoYes: yes is the green one.
ENUM(ConfirmType, YesNo, NoYes)

// Asks a question. The back key answers no.
class UIConfirm : public UIBackableView {
public:
    Button *buttonYes = nullptr, *buttonNo = nullptr;
    Text *txtTittle = nullptr, *txtDescription = nullptr;
    Object* objMask = nullptr;                     // the dark behind it
    std::string spRed = "red", spGreen = "green";  // styles of the buttons
    FIELDS_AFTER(UIBackableView, buttonYes, buttonNo, txtTittle, txtDescription, objMask, spRed, spGreen)
    ACTIONS(OnClickYes, OnClickNo)

    // Each callback runs once at most, after the dialog is gone. The title is a term, and so is the description unless
    // `isDes` says that it is a finished text. "No" costs nothing, else the caller marks its button then.
    void OnShow(ConfirmType type, const std::string& title, const std::string& description, bool showsMask,
                std::function<void()> onYes, std::function<void()> onNo, bool isTranslated = false);
    void OnClickYes() { CloseAndCall(callBackYes); }
    void OnClickNo() { CloseAndCall(callBackNo); }
    bool AndroidBackClick() override;
    bool IsIrreversible() const override { return buttonNo->HasPrice(); }

private:
    void CloseAndCall(std::function<void()>& callback);

    std::function<void()> callBackYes, callBackNo;
    ConfirmType type = ConfirmType::YesNo;
};
