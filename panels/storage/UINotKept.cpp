#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "panels/SceneRoot.h"
#include "save/DatasaveManager.h"

namespace {
// Stops the game for as long as the profile cannot be written, in whichever scene: nobody plays on believing that it is
// kept.
class UINotKept : public UIView {
public:
    ACTIONS(TryAgain)

private:
    void Update() override {
        if (Preferences::HasUnsavedChanges() && !IsActive()) Show();
        if (!Preferences::HasUnsavedChanges() && IsActive()) Hide();
        SceneRoot* below = SceneRoot::GetCurrent();  // may be another one by now
        noWayBack = below && IsActive() ? below->AndroidBackButton.Disable() : Hold();
    }

    void Show() override {
        UIView::Show();
        standstill = Time::PauseForInterruption();
    }
    void Hide() override {
        UIView::Hide();
        standstill.Release();
    }

    // If it fails again, the panel pops in again.
    void TryAgain() {
        UIView::Hide();
        if (DatasaveManager::WriteNow()) standstill.Release();
    }

    Hold standstill, noWayBack;
};
COMPONENT(UINotKept, UIView)
}  // namespace
