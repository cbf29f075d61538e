#include "panels/UIView.h"

#include "engine/base/Log.h"
#include "engine/screen/Motion.h"

COMPONENT(UIView)
COMPONENT(UIBackableView)

void UIView::Show() {
    if (content) content->SetActive(true);
}
void UIView::Hide() {
    if (content) content->SetActive(false);
}

void UIBackableView::Show() {
    if (content && !IsActive()) content->SetActive(false);  // it may still be leaving
    if (content) content->SetActive(true);
    if (AndroidBackButton) AndroidBackButton->Add(Owner(), *this);
    else LogError(Owner().Name + " is shown without a back key: no scene root knows it");
    isOpen = true;
}

void UIBackableView::Hide() {
    if (auto* slowly = content ? content->Get<PopOut>() : nullptr) slowly->Go();
    else if (content) content->SetActive(false);
    Leave();
}

void UIBackableView::RunWhileOpen(Routine routine, Segment segment) {
    Run(runsWhileOpen, std::move(routine), {}, segment);
}

void UIBackableView::OnDestroy() { Leave(); }

void UIBackableView::Leave() {
    runsWhileOpen.Kill();
    if (AndroidBackButton) AndroidBackButton->Remove(Owner());
    isOpen = false;
}

bool UIBackableView::AndroidBackClick() {
    Hide();
    return androidBackButtonDestroy;
}
