#include "panels/dialogs/UIConfirm.h"

#include "engine/world/Template.h"

COMPONENT(UIConfirm, UIBackableView)

void UIConfirm::OnShow(ConfirmType newType, const std::string& title, const std::string& description,
                       bool darkensBackground, std::function<void()> yes, std::function<void()> no,
                       bool isDescriptionTranslated) {
    if (IsActive()) Hide();  // a new question replaces the current question
    callBackYes = std::move(yes);
    callBackNo = std::move(no);
    buttonNo->Takes = bool(callBackNo);
    buttonNo->Free = true;
    txtTittle->SetTerm(title);
    if (isDescriptionTranslated) txtDescription->SetText(description);
    else txtDescription->SetTerm(description);
    objMask->SetActive(darkensBackground);
    if (type != newType) {
        type = newType;
        Template::ApplyStyle(buttonYes->Owner(), type == ConfirmType::NoYes ? spGreen : spRed);
        Template::ApplyStyle(buttonNo->Owner(), type == ConfirmType::NoYes ? spRed : spGreen);
    }
    Show();
}

void UIConfirm::CloseAndCall(std::function<void()>& callback) {
    auto call = std::exchange(callback, nullptr);  // the callback may ask another question
    Hide();
    if (call) call();
}

bool UIConfirm::AndroidBackClick() {
    OnClickNo();
    return androidBackButtonDestroy;
}
