#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// The colors of a question's buttons. YesNo has a red yes button and a green no button. NoYes has a green yes button
// and a red no button.
ENUM(ConfirmType, YesNo, NoYes)
constexpr ConfirmType RedYesButton = ConfirmType::YesNo;
constexpr ConfirmType GreenYesButton = ConfirmType::NoYes;

struct ConfirmQuestion {
    ConfirmType Type = RedYesButton;
    std::string Title, Description;        // translation keys
    bool IsDescriptionTranslated = false;  // whether `Description` is a text instead of a translation key
    bool DarkensBackground = true;
    std::function<void()> OnYes, OnNo;
};

// A dialog with a yes/no question. The back key answers "no".
class UIConfirm : public UIBackableView {
public:
    Button *buttonYes = nullptr, *buttonNo = nullptr;
    Text *txtTittle = nullptr, *txtDescription = nullptr;
    Object* objMask = nullptr;                     // darkens the background
    std::string spRed = "red", spGreen = "green";  // styles of the buttons
    FIELDS_AFTER(UIBackableView, buttonYes, buttonNo, txtTittle, txtDescription, objMask, spRed, spGreen)
    ACTIONS(OnClickYes, OnClickNo)

    // Asks a question. Replaces an open question without calling its callbacks. Each callback runs at most once, after
    // the dialog has closed. If the answer "no" costs the player something, call IgnoreAccidentalTapsOnNoButton()
    // afterwards.
    void Ask(ConfirmQuestion question);
    void Ask(ConfirmType type, const std::string& title, const std::string& description, std::function<void()> onYes,
             std::function<void()> onNo = {});
    void OnShow(ConfirmType type, const std::string& title, const std::string& description, bool darkensBackground,
                std::function<void()> onYes, std::function<void()> onNo, bool isDescriptionTranslated = false);
    // Lets the "no" button ignore accidental taps until the next question.
    void IgnoreAccidentalTapsOnNoButton() { buttonNo->Free = false; }
    void OnClickYes() { CloseAndCallOnce(callBackYes); }
    void OnClickNo() { CloseAndCallOnce(callBackNo); }
    bool AndroidBackClick() override;
    bool IsBackActionIrreversible() const override { return buttonNo->DoesClickSpendCurrency(); }

private:
    void SetButtonColors(ConfirmType newType);
    void SetCallbacks(std::function<void()> onYes, std::function<void()> onNo);
    void CloseAndCallOnce(std::function<void()>& storedCallback);

    std::function<void()> callBackYes, callBackNo;
    ConfirmType type = ConfirmType::YesNo;
};
