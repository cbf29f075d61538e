#pragma once
#include "panels/AndroidBackButton.h"

// A screen, or a part of a screen, that can be shown and hidden. The component's own object stays active, so that the
// component receives events while `content` is hidden.
class UIView : public Component {
public:
    Object* content = nullptr;
    FIELDS(content)
    ACTIONS(Show, Hide)

    // Whether the view is open. The content stays visible during the closing animation.
    bool IsActive() const;
    virtual void Show();
    virtual void Hide();
};

// A panel that the back key closes.
class UIBackableView : public Component, public IAndroidBackButtonClickable {
public:
    Object* content = nullptr;
    bool androidBackButtonDestroy = true;  // whether AndroidBackClick() reports the press as handled
    FIELDS(content, androidBackButtonDestroy)
    ACTIONS(Show, Hide)

    // Whether the panel is open. The content stays visible during the closing animation.
    bool IsActive() const { return isOpen; }

    // Shows the content and adds an entry to the back key's stack, even if the panel is already open.
    virtual void Show();
    virtual void Hide();
    bool AndroidBackClick() override;

    // Called by the scene's root before the panel is first shown.
    void SetAndroidBackButton(::AndroidBackButton& backButton) { AndroidBackButton = &backButton; }
    bool AndroidBackButtonDestroy() const { return androidBackButtonDestroy; }

protected:
    // Runs a routine until the panel closes, for example to update a countdown. A second call replaces the first
    // routine.
    void RunWhileOpen(Routine routine, Segment segment = Segment::Real);
    void OnDestroy() override;

    ::AndroidBackButton* AndroidBackButton = nullptr;

private:
    void MarkAsClosed();

    bool isOpen = false;
    RoutineHandle openRoutine;
};
