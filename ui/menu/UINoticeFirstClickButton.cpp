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
        noticeObj->SetActive(IsArenaUnlocked() && !Save::General.IsFirstClickedArena);
        Motion m{.Seconds = 1, .Curve = Ease::InOutSine, .RealTime = true, .Times = 0, .BackAndForth = true};
        Animate(*noticeObj, m, [this](float t) { noticeObj->GetComponent<Box>()->Y = Lerp(-75, -90, t); });
    }
    static bool IsArenaUnlocked() { return Save::User.HasCompletedZone(Constant::UnlockArena); }
    void OnActiveNotice() {
        if (!IsArenaUnlocked() || std::exchange(Save::General.IsFirstClickedArena, true)) return;
        Save::MarkRecordsChanged();
        noticeObj->SetActive(false);
    }
};
COMPONENT(UINoticeFirstClickButton)
}  // namespace
