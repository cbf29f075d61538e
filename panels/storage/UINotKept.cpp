#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "panels/SceneRoot.h"
#include "save/DatasaveManager.h"

namespace {
// Pauses the game in any scene while the profile cannot be saved. Otherwise, the player could continue and lose
// progress.
class UINotKept : public UIView {
public:
    ACTIONS(TryAgain)

private:
    void Update() override {
        if (Preferences::HasUnsavedChanges() && !IsActive()) Show();
        if (!Preferences::HasUnsavedChanges() && IsActive()) Hide();
        SceneRoot* root = SceneRoot::GetCurrent();  // the scene may have changed
        backButtonHold = root && IsActive() ? root->AndroidBackButton.Disable() : ScopedHold();
    }

    void Show() override {
        UIView::Show();
        gamePause = Time::PauseWhilePlayerUnavailable();
    }
    void Hide() override {
        UIView::Hide();
        gamePause.Release();
    }

    // Hides the panel and tries to save again. If that fails, Update() opens the panel again.
    void TryAgain() {
        UIView::Hide();
        if (DatasaveManager::FlushPendingWrites()) gamePause.Release();
    }

    ScopedHold gamePause, backButtonHold;
};
COMPONENT(UINotKept, UIView);
}  // namespace
