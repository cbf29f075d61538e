#include "panels/UIView.h"

#include "engine/base/Log.h"
#include "engine/screen/Motion.h"

COMPONENT(UIView)
COMPONENT(UIBackableView)

namespace {
bool IsLeaving(const Object& content) {
    const Box* box = content.Get<Box>();
    return box && box->IsClosing;
}

void Open(Object& content) {
    if (IsLeaving(content)) content.SetActive(false);
    content.SetActive(true);
}

void Close(Object& content) {
    if (auto* slowly = content.Get<PopOut>()) slowly->HideAnimated();
    else content.SetActive(false);
}
}  // namespace

bool UIView::IsActive() const { return content && content->IsSelfActive() && !IsLeaving(*content); }

void UIView::Show() {
    if (content) Open(*content);
}
void UIView::Hide() {
    if (content) Close(*content);
}

void UIBackableView::Show() {
    if (content) Open(*content);
    if (AndroidBackButton) AndroidBackButton->Add(Owner(), *this);
    else LogAssert(Owner().Name + " is shown without a back key: no scene root knows it");
    isOpen = true;
}

void UIBackableView::Hide() {
    if (content) Close(*content);
    MarkAsClosed();
}

void UIBackableView::RunWhileOpen(Routine routine, Segment segment) {
    Run(openRoutine, std::move(routine), {}, segment);
}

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
