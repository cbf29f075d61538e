#include "panels/UIView.h"

#include "engine/Log.h"

COMPONENT(UIView)
COMPONENT(UIBackableView)

void UIView::Show() {
    if (content) content->SetActive(true);
}
void UIView::Hide() {
    if (content) content->SetActive(false);
}

void UIBackableView::Show() {
    if (content) content->SetActive(true);
    if (AndroidBackButton) AndroidBackButton->Add(Owner(), *this);
    else LogError(Owner().Name + " is shown without a back key: no scene root knows it");
    IsActive = true;
}

void UIBackableView::Hide() {
    if (content) content->SetActive(false);
    Leave();
}

void UIBackableView::OnDestroy() { Leave(); }

void UIBackableView::Leave() {
    if (AndroidBackButton) AndroidBackButton->Remove(Owner());
    IsActive = false;
}

bool UIBackableView::AndroidBackClick() {
    Hide();
    return androidBackButtonDestroy;
}
