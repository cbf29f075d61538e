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
    FitCardsToContent();
    co_await Until([this] { return HasTakenCard(); });
    co_await LetPlayerContinue();
}

// Shortens all cards if none of them helps to unlock an ultimate. Otherwise, they would have an empty row.
void UIClearWave::FitCardsToContent() {
    constexpr float fullHeight = 880, heightWithoutUltimates = 780;
    const bool showsUltimates = std::ranges::any_of(
        offered, [](const UIAbilityItem* card) { return card->supportSupremeAbilityHUD->Owner().IsSelfActive(); });
    for (UIAbilityItem* card : offered)
        card->GetComponent<Box>()->H = showsUltimates ? fullHeight : heightWithoutUltimates;
}

void UIClearWave::OnClearWave() {
    constexpr float delay = .4f;  // seconds
    Run(ShowAnnouncement(objClear, delay));
}

void UIClearWave::OnBonusStage() {
    constexpr float bossDeathDuration = 2;  // seconds; the announcement must not cover the death animation
    Run(ShowAnnouncement(objBonus, bossDeathDuration));
}

Routine UIClearWave::ShowAnnouncement(Object* label, float delay) {
    constexpr float displayDuration = 2;  // seconds
    co_await Seconds(delay);
    for (Object* possibleLabel : {objClear, objBonus}) possibleLabel->SetActive(possibleLabel == label);
    objToast->SetActive(true);
    co_await Seconds(displayDuration);
    objToast->SetActive(false);
}
