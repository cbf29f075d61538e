#include "ui/battle/choice/UIClearWave.h"

COMPONENT(UIClearWave, UISelectAbilityBase)

void UIClearWave::OnWake() {
    Listen(On::LevelUp, &UIClearWave::OnLevelUp);
    Listen(On::ClearWave, &UIClearWave::OnClearWave);
    Listen(On::BonusStage, &UIClearWave::OnBonusStage);
}

// First the player sees where he is.
Routine UIClearWave::Start() {
    co_await Seconds(.3);
    Open(ShowAbilityType::Starting);
}

void UIClearWave::Open(ShowAbilityType why) {
    type = why;
    objTitleStarting->SetActive(type == ShowAbilityType::Starting);
    objTitleLevelUp->SetActive(type == ShowAbilityType::LevelUp);
    Show();
}

Routine UIClearWave::Toast(Object* which, float delay) {
    co_await Seconds(delay);
    objClear->SetActive(which == objClear);
    objBonus->SetActive(which == objBonus);
    objToast->SetActive(true);
    co_await Seconds(2);
    objToast->SetActive(false);
}
