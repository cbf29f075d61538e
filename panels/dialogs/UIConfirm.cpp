#include "panels/dialogs/UIConfirm.h"

#include "engine/world/Template.h"

COMPONENT(UIConfirm, UIBackableView);

void UIConfirm::Ask(ConfirmQuestion question) {
    const bool isOtherQuestionOpen = IsActive();
    if (isOtherQuestionOpen) Hide();
    txtTittle->SetTerm(question.Title);
    if (question.IsDescriptionTranslated) txtDescription->SetText(question.Description);
    else txtDescription->SetTerm(question.Description);
    objMask->SetActive(question.DarkensBackground);
    SetCallbacks(std::move(question.OnYes), std::move(question.OnNo));
    SetButtonColors(question.Type);
    Show();
}

void UIConfirm::Ask(ConfirmType questionType, const std::string& title, const std::string& description,
                    std::function<void()> onYes, std::function<void()> onNo) {
    Ask({.Type = questionType,
         .Title = title,
         .Description = description,
         .OnYes = std::move(onYes),
         .OnNo = std::move(onNo)});
}

void UIConfirm::OnShow(ConfirmType questionType, const std::string& title, const std::string& description,
                       bool darkensBackground, std::function<void()> onYes, std::function<void()> onNo,
                       bool isDescriptionTranslated) {
    Ask({questionType, title, description, isDescriptionTranslated, darkensBackground, std::move(onYes),
         std::move(onNo)});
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

void UIConfirm::CloseAndCallOnce(std::function<void()>& storedCallback) {
    auto callback = std::exchange(storedCallback, nullptr);  // the callback may ask another question
    Hide();
    if (callback) callback();
}

bool UIConfirm::AndroidBackClick() {
    OnClickNo();
    return androidBackButtonDestroy;
}
