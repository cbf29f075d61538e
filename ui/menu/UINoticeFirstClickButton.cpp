/*
 * Keeps a bobbing notice on a button until that button is tapped once. A saved flag decides at
 * each enabling whether the notice is visible, and the first tap sets the flag and hides the
 * notice at once.
 */
#include "engine/screen/Box.h"
#include "engine/screen/Button.h"
#include "engine/world/Tween.h"
#include "save/player/General.h"

namespace {
// A notice above the arena button. It disappears when the player taps the button for the first time.
class UINoticeFirstClickButton : public Component {
public:
    Object* noticeObj = nullptr;
    FIELDS(noticeObj)

private:
    void OnWake() override { GetComponent<Button>()->Click.Connect(*this, &UINoticeFirstClickButton::OnActiveNotice); }
    void OnEnable() override {
        constexpr float lowestY = -75, highestY = -90;
        noticeObj->SetActive(!Save::General.IsFirstClickedArena);
        Box& noticeBox = *noticeObj->GetComponent<Box>();
        // Progress swings between 0 and 1 without end: 0 gives -75, 0.5 gives -82.5 and 1 gives
        // -90.
        Animate(
            *noticeObj,
            {.Seconds = 1, .Curve = Ease::InOutSine, .RealTime = true, .Times = Motion::Endless, .BackAndForth = true},
            [&noticeBox](float progress) { noticeBox.Y = Lerp(lowestY, highestY, progress); });
    }
    void OnActiveNotice() {
        if (Save::General.IsFirstClickedArena) return;
        Save::General.IsFirstClickedArena = true;
        Save::MarkRecordsChanged();
        noticeObj->SetActive(false);
    }
};
COMPONENT(UINoticeFirstClickButton);
}  // namespace
