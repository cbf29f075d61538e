#include "engine/screen/Text.h"
#include "engine/world/Tween.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// Shows a message when the player kills several heroes in a row without dying.
class UIStreakHud : public Component {
public:
    Object* content = nullptr;
    Text *txtCount = nullptr, *txtCheer = nullptr;
    FIELDS(content, txtCount, txtCheer)

private:
    void OnWake() override {
        Listen(On::Streak, &UIStreakHud::OnStreak);
        Listen(On::EndCDTime, &UIStreakHud::HideMessage);
    }

    void HideMessage() {
        handle.Kill();
        content->SetActive(false);
    }

    void OnStreak(int killCount) {
        const bool hasMessage = killCount >= 1 && killCount <= Constant::MaxStreak;
        if (!hasMessage) return;
        txtCount->SetText("x" + std::to_string(killCount));
        txtCheer->SetTerm("Streak/" + std::to_string(killCount));
        Run(handle, ShowMessage());
    }

    Routine ShowMessage() {
        constexpr Vec startScale{2, 2}, normalScale{1, 1}, endScale{0, 0};
        StopTweens(*content);
        content->SetActive(true);
        content->Scale = startScale;
        co_await ScaleTo(*content, normalScale, {.Seconds = .3f, .Curve = Ease::OutBack});
        co_await Seconds(Tuning().TimeIdleStreak);
        co_await ScaleTo(*content, endScale, {.Seconds = .25f, .Curve = Ease::InBack});
        content->SetActive(false);
    }

    RoutineHandle handle;
};
COMPONENT(UIStreakHud);
}  // namespace
