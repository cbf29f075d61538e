#include "ui/battle/choice/UIClearWave.h"

COMPONENT(UIClearWave, UISelectAbilityBase)

void UIClearWave::OnWake() {
    Listen(On::LevelUp, &UIClearWave::OnLevelUp);
    Listen(On::ClearWave, &UIClearWave::OnClearWave);
    Listen(On::BonusStage, &UIClearWave::OnBonusStage);
}

void UIClearWave::Open(ShowAbilityType why) {
    type = why;
    objTitleStarting->SetActive(type == ShowAbilityType::Starting);
    objTitleLevelUp->SetActive(type == ShowAbilityType::LevelUp);
    Show();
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
