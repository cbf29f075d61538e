// How the player takes cards: one for free, more for ads or diamonds, and sometimes a branch of the ability.
#include "battle/campaign/RunPicks.h"
#include "battle/fighters/Player.h"
#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/UIEvolutionItem.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

namespace {
// Whether the player can take a second card at the hero's current level.
bool CanTakeSecondCard() {
    enum Schedule { AtOddLevels = 1, AtEachFifthLevel };  // values of the remote configuration
    const int schedule = Save::RemoteConfig.GetNumber("ab_ads_ability");
    const int level = GetPlayer()->Level;
    if (schedule == AtOddLevels) return level % 2 == 1;
    if (schedule == AtEachFifthLevel) return (level + 1) % 5 == 0;
    return true;
}

// Whether the player can still take the card and gains an ability from it. Returns false for filler cards.
bool IsStillUseful(const UIAbilityItem& card) {
    bool isTaken = card.GetStatus() == AbilityItemStatus::Bought;
    return !isTaken && Cards::CanApplyCard(card.Offer) && !card.Offer.Ability->HasOnlyInstantEffect();
}
}  // namespace

void UISelectAbilityBase::RunUnlessTakingCard(Routine cardRoutine) {
    if (!takingCard.IsRunning()) Run(takingCard, std::move(cardRoutine));
}

Routine UISelectAbilityBase::TakeFreeCard(UIAbilityItem* card) {
    if (card->GetStatus() != AbilityItemStatus::Free) co_return;
    const bool hasTimeLimit = timeLeft.has_value();
    const bool offersSecondCard = !hasTimeLimit && CanTakeSecondCard();
    for (UIAbilityItem* offeredCard : offered)
        offeredCard->Set(offersSecondCard ? AbilityItemStatus::Ads : AbilityItemStatus::None);
    co_await TakeCard(card);
}

Routine UISelectAbilityBase::TakeSecondCard(UIAbilityItem* card) {
    if (card->GetStatus() != AbilityItemStatus::Ads) co_return;
    if (extraCardOffer != ExtraCardOffer::SecondForDiamonds) co_await TakeSecondCardAfterAd(card);
    else if (RunPicks::PayForCards(Tuning().CollectAbility)) co_await TakeCardAndDisableOthers(card);
}

Routine UISelectAbilityBase::TakeSecondCardAfterAd(UIAbilityItem* card) {
    // The result is empty during the ad. The callback shares it, because the panel may close during the ad.
    auto isRewardEarned = std::make_shared<std::optional<bool>>();
    AdsManager::ShowRewardedAd([isRewardEarned](bool isEarned) { *isRewardEarned = isEarned; }, "R_Ability");
    co_await Until([isRewardEarned] { return isRewardEarned->has_value(); });
    if (isRewardEarned->value()) co_await TakeCardAndDisableOthers(card);
    else ShowToast("Ads unavailable");
}

// Takes a card and withdraws the offer of all remaining cards.
Routine UISelectAbilityBase::TakeCardAndDisableOthers(UIAbilityItem* card) {
    for (UIAbilityItem* offeredCard : offered)
        if (offeredCard->GetStatus() != AbilityItemStatus::Bought) offeredCard->Set(AbilityItemStatus::None);
    co_await TakeCard(card);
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
    card->Set(AbilityItemStatus::Bought);
    const AbilityEntity* ability = card->Offer.Ability;
    if (Cards::DoesNextUpgradeUnlockUltimate(*ability)) Sound::Play("merge");
    chosenBranch.reset();
    if (Cards::DoesNextUpgradeUnlockBranch(*ability)) co_await WaitForBranchChoice(ability);
    Cards::ApplyCard(card->Offer, chosenBranch);
    UpdateCards();
}

// Shows the branches of the ability until the player has chosen one or the time is up.
Routine UISelectAbilityBase::WaitForBranchChoice(const AbilityEntity* ability) {
    ShowBranches(*ability);
    co_await Until([this] { return chosenBranch || IsTimeUp(); });
    ShowCards();
}

void UISelectAbilityBase::ShowBranches(const AbilityEntity& ability) {
    SetCardsVisible(false);
    objEvolution->SetActive(true);
    imgEvolving->SetPicture(AbilityDisplay::GetIconName(ability));
    txtEvolving->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
    int branchIndex = 0;
    for (auto* branchView : objEvolution->FindComponentsInChildren<UIEvolutionItem>()) {
        branchView->ShowBranch(ability, branchIndex);
        branchIndex++;
    }
}

// Updates all cards and labels after the player has taken a card.
void UISelectAbilityBase::UpdateCards() {
    for (UIAbilityItem* card : offered) {
        if (card->GetStatus() == AbilityItemStatus::Bought) card->UpdateDisplayedLevel();
        else if (!Cards::CanApplyCard(card->Offer)) card->Set(AbilityItemStatus::None);
    }
    ultimateAbilityManager->ShowLearntAbilities();
    const bool offersSecondCard = HasCardWithStatus(AbilityItemStatus::Ads);
    ShowInstruction(offersSecondCard ? "Pick one more or continue" : "Good choice!");
}
