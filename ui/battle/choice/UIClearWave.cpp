#include "ui/battle/choice/UIClearWave.h"

#include "framework/Events.h"

COMPONENT(UIClearWave, UISelectAbilityBase)

void UIClearWave::OnWake() {
    Listen(On::ClearWave, &UIClearWave::OnClearWave);
    Listen(On::BonusStage, &UIClearWave::OnBonusStage);
}

Routine UIClearWave::Choose(Why why) {
    objTitleStarting->SetActive(why == Why::ZoneBegins);
    objTitleLevelUp->SetActive(why == Why::LevelUp);
    Show();
    co_await Until([this] { return HasTaken(); });
    co_await GoOn();
}

Routine UIClearWave::Toast(Object* which) {
    constexpr float bossBursts = 2;  // and nothing is to hide that
    co_await Seconds(which == objBonus ? bossBursts : .4f);
    objClear->SetActive(which == objClear);
    objBonus->SetActive(which == objBonus);
    objToast->SetActive(true);
    co_await Seconds(2);
    objToast->SetActive(false);
}
