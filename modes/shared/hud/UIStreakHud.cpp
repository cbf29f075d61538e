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
        Listen(On::EndCDTime, &UIStreakHud::OnEnd);
    }
    void OnEnd() {
        handle.Kill();
        content->SetActive(false);
    }

    void OnStreak(int kills) {
        if (kills < 1 || kills > Constant::MaxStreak) return;
        txtCount->SetText("x" + std::to_string(kills));
        txtCheer->SetTerm("Streak/" + std::to_string(kills));
        Run(handle, Cheer());
    }

    Routine Cheer() {
        StopTweens(*content);
        content->SetActive(true);
        content->Scale = {2, 2};
        co_await ScaleTo(*content, {1, 1}, {.Seconds = .3f, .Curve = Ease::OutBack});
        co_await Seconds(Tuning().TimeIdleStreak);
        co_await ScaleTo(*content, {}, {.Seconds = .25f, .Curve = Ease::InBack});
        content->SetActive(false);
    }

    RoutineHandle handle;
};
COMPONENT(UIStreakHud)
}  // namespace
