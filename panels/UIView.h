#pragma once
#include "panels/AndroidBackButton.h"

// A screen or a part of one that shows and hides its content. The object itself stays on, so that it can listen.
class UIView : public Component {
public:
    Object* content = nullptr;
    FIELDS(content)
    ACTIONS(Show, Hide)

    // Whether it is open. Its content may still be seen while it leaves.
    bool IsActive() const;
    virtual void Show();
    virtual void Hide();
};

// A panel that the back key closes while it is the last one that was opened.
class UIBackableView : public Component, public IAndroidBackButtonClickable {
public:
    Object* content = nullptr;
    bool androidBackButtonDestroy = true;  // whether a press of the back key counts as handled once it has closed this
    FIELDS(content, androidBackButtonDestroy)
    ACTIONS(Show, Hide)

    // Whether it is open. Its content may still be seen while it leaves.
    bool IsActive() const { return isOpen; }

    // Shows the content and registers with the back key, once for each call.
    virtual void Show();
    virtual void Hide();
    bool AndroidBackClick() override;

    // Every panel gets this from its scene's root before it is first shown.
    void SetAndroidBackButton(::AndroidBackButton& backButton) { AndroidBackButton = &backButton; }
    bool AndroidBackButtonDestroy() const { return androidBackButtonDestroy; }

protected:
    // Runs a routine until the panel hides, as for the clock on it. A second one takes the place of the first.
    void RunWhileOpen(Routine routine, Segment segment = Segment::Real);
    void OnDestroy() override;

    ::AndroidBackButton* AndroidBackButton = nullptr;

private:
    void MarkAsClosed();

    bool isOpen = false;
    RoutineHandle openRoutine;
};
