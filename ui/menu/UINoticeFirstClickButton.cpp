#include "engine/screen/Box.h"
#include "engine/screen/Button.h"
#include "engine/world/Tween.h"
#include "framework/Constant.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
// A notice above the arena button. It appears when the arena is unlocked, and disappears when the player taps the
// button.
class UINoticeFirstClickButton : public Component {
public:
    Object* noticeObj = nullptr;
    FIELDS(noticeObj)

private:
    void OnWake() override { GetComponent<Button>()->Click.Connect(*this, &UINoticeFirstClickButton::OnActiveNotice); }
    void OnEnable() override {
        constexpr float lowestY = -75, highestY = -90;
        noticeObj->SetActive(IsArenaUnlocked() && !Save::General.IsFirstClickedArena);
        Box& noticeBox = *noticeObj->GetComponent<Box>();
        Animate(
            *noticeObj,
            {.Seconds = 1, .Curve = Ease::InOutSine, .RealTime = true, .Times = Motion::Endless, .BackAndForth = true},
            [&noticeBox](float progress) { noticeBox.Y = Lerp(lowestY, highestY, progress); });
    }
    static bool IsArenaUnlocked() { return Save::User.HasCompletedZone(Constant::UnlockArena); }
    void OnActiveNotice() {
        if (!IsArenaUnlocked() || Save::General.IsFirstClickedArena) return;
        Save::General.IsFirstClickedArena = true;
        Save::MarkRecordsChanged();
        noticeObj->SetActive(false);
    }
};
COMPONENT(UINoticeFirstClickButton);
}  // namespace
