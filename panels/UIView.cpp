/*
 * Opens and closes views by switching their content, with an animation if the content has a
 * PopOut. UIView derives its state from the content. UIBackableView keeps isOpen itself and ties
 * it to the back key stack: Show adds an entry, and MarkAsClosed removes it and ends the open
 * routine.
 */
#include "panels/UIView.h"

#include "engine/base/Log.h"
#include "engine/screen/PopAnimation.h"

COMPONENT(UIView);
COMPONENT(UIBackableView);

namespace {
bool IsClosingAnimated(const Object& content) {
    const Box* box = content.GetComponent<Box>();
    return box && box->IsClosing;
}

void ShowContent(Object& content) {
    // Content that is still closing is already active, so activating it again would change
    // nothing. Switching it off first makes it start afresh.
    if (IsClosingAnimated(content)) content.SetActive(false);
    content.SetActive(true);
}

void HideContent(Object& content) {
    if (auto* animation = content.GetComponent<PopOut>()) animation->HideWithAnimation();
    else content.SetActive(false);
}
}  // namespace

bool UIView::IsActive() const { return content && content->IsSelfActive() && !IsClosingAnimated(*content); }

void UIView::Show() {
    if (content) ShowContent(*content);
}
void UIView::Hide() {
    if (content) HideContent(*content);
}

void UIBackableView::Show() {
    if (content) ShowContent(*content);
    if (AndroidBackButton) AndroidBackButton->Add(Owner(), *this);
    else LogFailedAssertion(Owner().Name + " is shown without a back key, because no SceneRoot has initialized it");
    isOpen = true;
}

void UIBackableView::Hide() {
    if (content) HideContent(*content);
    MarkAsClosed();
}

void UIBackableView::RunWhileOpen(Routine routine, Segment segment) {
    Run(openRoutine, std::move(routine), {}, segment);
}

// A destroyed panel has to leave the back key stack as well, or its entry would outlive it.
void UIBackableView::OnDestroy() { MarkAsClosed(); }

void UIBackableView::MarkAsClosed() {
    openRoutine.Kill();
    if (AndroidBackButton) AndroidBackButton->Remove(Owner());
    isOpen = false;
}

bool UIBackableView::AndroidBackClick() {
    Hide();
    return androidBackButtonDestroy;
}
