#include "modes/shared/hud/UIStreakHud.h"

#include "engine/world/Tween.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Tuning.h"

COMPONENT(UIStreakHud)

void UIStreakHud::OnWake() { Listen(On::Streak, &UIStreakHud::OnStreak); }

void UIStreakHud::OnStreak(int kills) {
    if (kills < 1 || kills > Constant::MaxStreak) return;
    txtCount->Set("x" + std::to_string(kills));
    txtCheer->SetTerm("Streak/" + std::to_string(kills));
    handle.Kill();
    handle = Run(Cheer());
}

Routine UIStreakHud::Cheer() {
    StopTweens(*content);
    content->SetActive(true);
    content->Scale = {2, 2};
    co_await ScaleTo(*content, {1, 1}, {.Seconds = .3f, .Curve = Ease::OutBack});
    co_await Seconds(Tuning().TimeIdleStreak);
    co_await ScaleTo(*content, {}, {.Seconds = .25f, .Curve = Ease::InBack});
    content->SetActive(false);
}
