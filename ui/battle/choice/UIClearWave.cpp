#include "ui/battle/choice/UIClearWave.h"

#include "framework/Events.h"

COMPONENT(UIClearWave, UISelectAbilityBase);

void UIClearWave::OnWake() {
    Listen(On::ClearWave, &UIClearWave::OnClearWave);
    Listen(On::BonusStage, &UIClearWave::OnBonusStage);
}

Routine UIClearWave::OfferCards(OfferReason reason) {
    objTitleStarting->SetActive(reason == OfferReason::ZoneBegins);
    objTitleLevelUp->SetActive(reason == OfferReason::LevelUp);
    Show();
    co_await Until([this] { return HasTakenCard(); });
    co_await WaitUntilPanelCloses();
}

Routine UIClearWave::ShowAnnouncement(Object* label) {
    constexpr float defaultDelay = .4f, displayDuration = 2;  // seconds
    constexpr float bossDeathDelay = 2;  // seconds; the label must not cover the boss's death animation
    const bool isBossDefeated = label == objBonus;
    co_await Seconds(isBossDefeated ? bossDeathDelay : defaultDelay);
    objClear->SetActive(label == objClear);
    objBonus->SetActive(label == objBonus);
    objToast->SetActive(true);
    co_await Seconds(displayDuration);
    objToast->SetActive(false);
}
