// How the player takes cards. The status of a card decides what a tap on it does:
// - Free: takes the card. At first, all cards are free, and the player takes one of them.
// - SecondChoice: takes the card in addition to the first one, for watching an ad or for diamonds.
// - Taken: nothing, because the player already has the card.
// - Unavailable: nothing, because the player cannot take the card anymore.
#include "battle/campaign/RunPicks.h"
#include "battle/fighters/Player.h"
#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

namespace {
// Whether the player can take a second card at the hero's current level. This is possible at each level, except for two
// groups of an A/B test.
bool CanTakeSecondCard() {
    constexpr int groupWithEverySecondLevel = 1, groupWithEveryFifthLevel = 2;
    const int testGroup = Save::RemoteConfig.GetNumber("ab_ads_ability");
    const int displayedLevel = GetPlayer()->Level + 1;
    if (testGroup == groupWithEverySecondLevel) return displayedLevel % 2 == 0;
    if (testGroup == groupWithEveryFifthLevel) return displayedLevel % 5 == 0;
    return true;
}

// Whether the player can still take the card and gains an ability from it. Returns false for filler cards.
bool IsStillUseful(const UIAbilityItem& card) {
    const bool isTaken = card.GetStatus() == CardStatus::Taken;
    return !isTaken && Cards::CanApplyCard(card.Offer) && !card.Offer.Ability->HasOnlyInstantEffect();
}
}  // namespace

// Ignores taps while the player is still choosing the branch of a card, or watching an ad for it.
void UISelectAbilityBase::RunUnlessTakingCard(Routine cardRoutine) {
    if (!takingCard.IsRunning()) Run(takingCard, std::move(cardRoutine));
}

Routine UISelectAbilityBase::TakeFreeCard(UIAbilityItem* card) {
    if (card->GetStatus() != CardStatus::Free) co_return;
    const bool offersSecondCard = !HasTimeLimit() && CanTakeSecondCard();
    for (UIAbilityItem* otherCard : offered)
        if (otherCard != card)
            otherCard->SetStatus(offersSecondCard ? CardStatus::SecondChoice : CardStatus::Unavailable);
    co_await TakeCard(card);
}

Routine UISelectAbilityBase::TakeSecondCard(UIAbilityItem* card) {
    if (card->GetStatus() != CardStatus::SecondChoice) co_return;
    if (extraCardOffer != ExtraCardOffer::SecondForDiamonds) {
        co_await TakeSecondCardAfterAd(card);
    } else if (RunPicks::PayForCards(Tuning().CollectAbility)) {
        DisableRemainingCards();
        co_await TakeCard(card);
    }
}

Routine UISelectAbilityBase::TakeSecondCardAfterAd(UIAbilityItem* card) {
    // The result is empty during the ad. The callback shares it, because the panel may close during the ad.
    auto isRewardEarned = std::make_shared<std::optional<bool>>();
    AdsManager::ShowRewardedAd([isRewardEarned](bool isEarned) { *isRewardEarned = isEarned; }, "R_Ability");
    co_await Until([isRewardEarned] { return isRewardEarned->has_value(); });
    if (isRewardEarned->value()) {
        DisableRemainingCards();
        co_await TakeCard(card);
    } else {
        ShowToast("Ads unavailable");
    }
}

void UISelectAbilityBase::DisableRemainingCards() {
    for (UIAbilityItem* card : offered)
        if (card->GetStatus() != CardStatus::Taken) card->SetStatus(CardStatus::Unavailable);
}

// Takes all remaining cards for diamonds and closes the panel. If no useful card is left, only closes the panel.
Routine UISelectAbilityBase::BuyRemainingCards() {
    const bool hasUsefulCard = std::ranges::any_of(offered, [](auto* card) { return IsStillUseful(*card); });
    if (hasUsefulCard && !RunPicks::PayForCards(Tuning().CollectAll)) co_return;
    for (UIAbilityItem* card : offered)
        if (IsStillUseful(*card)) co_await TakeCard(card);
    Hide();
}

Routine UISelectAbilityBase::TakeCard(UIAbilityItem* card) {
    card->SetStatus(CardStatus::Taken);
    const AbilityEntity* ability = card->Offer.Ability;
    if (Cards::DoesNextUpgradeUnlockUltimate(*ability)) Sound::Play("merge");
    chosenBranch.reset();
    // The wait ends when the player taps a branch, which OnChoose() stores in `chosenBranch`, or when the time is up.
    if (Cards::DoesNextUpgradeUnlockBranch(*ability)) co_await WaitForBranchChoice(ability);
    Cards::ApplyCard(card->Offer, chosenBranch);  // chooses a random branch if the player has not chosen one in time
    UpdateCards();
}

// Updates all cards and labels after the player has taken a card.
void UISelectAbilityBase::UpdateCards() {
    for (UIAbilityItem* card : offered) {
        if (card->GetStatus() == CardStatus::Taken) card->UpdateDisplayedLevel();
        else if (!Cards::CanApplyCard(card->Offer)) card->SetStatus(CardStatus::Unavailable);
    }
    ultimateAbilityManager->ShowLearntAbilities();
    const bool offersSecondCard = HasCardWithStatus(CardStatus::SecondChoice);
    ShowInstruction(offersSecondCard ? "Pick one more or continue" : "Good choice!");
}
