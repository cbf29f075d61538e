#include "panels/dialogs/UIConfirm.h"

#include "engine/world/Template.h"

COMPONENT(UIConfirm, UIBackableView);

void UIConfirm::OnShow(ConfirmType newType, const std::string& title, const std::string& description,
                       bool darkensBackground, std::function<void()> onYes, std::function<void()> onNo,
                       bool isDescriptionTranslated) {
    CloseCurrentQuestion();
    SetTexts(title, description, isDescriptionTranslated);
    SetButtonColors(newType);
    SetCallbacks(std::move(onYes), std::move(onNo));
    objMask->SetActive(darkensBackground);
    Show();
}

void UIConfirm::CloseCurrentQuestion() {
    if (IsActive()) Hide();
}

void UIConfirm::SetTexts(const std::string& title, const std::string& description, bool isDescriptionTranslated) {
    txtTittle->SetTerm(title);
    if (isDescriptionTranslated) txtDescription->SetText(description);
    else txtDescription->SetTerm(description);
}

void UIConfirm::Ask(ConfirmType newType, const std::string& title, const std::string& description,
                    std::function<void()> onYes, std::function<void()> onNo) {
    constexpr bool darkensBackground = true;
    OnShow(newType, title, description, darkensBackground, std::move(onYes), std::move(onNo));
}

void UIConfirm::SetButtonColors(ConfirmType newType) {
    if (type == newType) return;
    type = newType;
    const bool isYesGreen = type == ConfirmType::NoYes;
    Template::ApplyStyle(buttonYes->Owner(), isYesGreen ? spGreen : spRed);
    Template::ApplyStyle(buttonNo->Owner(), isYesGreen ? spRed : spGreen);
}

void UIConfirm::SetCallbacks(std::function<void()> onYes, std::function<void()> onNo) {
    callBackYes = std::move(onYes);
    callBackNo = std::move(onNo);
    buttonNo->Takes = bool(callBackNo);
    buttonNo->Free = true;
}

void UIConfirm::CloseAndCall(std::function<void()>& storedCallback) {
    auto callback = std::exchange(storedCallback, nullptr);  // the callback may ask another question
    Hide();
    if (callback) callback();
}

bool UIConfirm::AndroidBackClick() {
    OnClickNo();
    return androidBackButtonDestroy;
}
