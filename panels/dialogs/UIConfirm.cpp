#include "panels/dialogs/UIConfirm.h"

#include "engine/screen/Screen.h"
#include "engine/screen/Taps.h"
#include "engine/world/Template.h"

COMPONENT(UIConfirm, UIBackableView)

void UIConfirm::OnShow(ConfirmType newType, const std::string& tittle, const std::string& description, bool mask,
                       std::function<void()> yes, std::function<void()> no, bool isDes) {
    if (IsActive()) Hide();  // a new question takes the place of the one that is open
    callBackYes = std::move(yes);
    callBackNo = std::move(no);
    buttonNo->Takes = bool(callBackNo);
    txtTittle->SetTerm(tittle);
    if (isDes) txtDescription->Set(description);
    else txtDescription->SetTerm(description);
    objMask->SetActive(mask);
    if (std::exchange(type, newType) != newType) {
        Template::Dress(buttonYes->Owner(), type == ConfirmType::NoYes ? spGreen : spRed);
        Template::Dress(buttonNo->Owner(), type == ConfirmType::NoYes ? spRed : spGreen);
    }
    Show();
    StandAside();
}

// No answer lies under the finger that has asked: who taps on gives none, and who knows the question needs not wait.
void UIConfirm::StandAside() {
    constexpr float aside = 270;
    box->Y = 0;
    Vec popping = std::exchange(box->Owner().Scale, Vec{1, 1});
    std::optional<SeenBox> answers = Screens::Find(buttons->Owner());
    box->Owner().Scale = popping;
    if (answers && Taps::GoOnAt(answers->Bounds())) box->Y = -aside;
}

void UIConfirm::Answer(std::function<void()>& callback) {
    auto call = std::exchange(callback, nullptr);  // it may ask the next question
    Hide();
    if (call) call();
}

bool UIConfirm::AndroidBackClick() {
    OnClickNo();
    return androidBackButtonDestroy;
}
