// How the player takes cards. What a tap on a card does depends on the card's status:
// - Free: takes the card. At first, all cards are free, and the player takes one of them.
// - SecondChoice: takes the card in addition to the first one, for an ad or for diamonds.
// - Taken or Unavailable: nothing.
//
// If the ability has reached a branch, the player also chooses the branch. All other taps are ignored until then.
#include "battle/campaign/RunPicks.h"
#include "battle/fighters/Player.h"
#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "ui/battle/choice/RewardedAd.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

namespace {
// Whether the player can take a second card at the hero's current level. This is possible at each level, except for two
// groups of an A/B test.
bool CanTakeSecondCard() {
    constexpr int groupWithEverySecondLevel = 1, groupWithEveryFifthLevel = 2;
    const int testGroup = Save::RemoteConfig.GetNumber("ab_ads_ability");
    const int displayedLevel = GetPlayer()->Level + 1;  // the code counts levels from 0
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
    if (GetSecondCardPrice() == SecondCardPrice::Diamonds) {
        const bool isPaid = RunPicks::PayForCards(Tuning().CollectAbility);
        if (!isPaid) co_return;
    } else {
        const RewardedAd ad("R_Ability");
        co_await ad;
        if (!ad.IsRewardEarned()) {
            ShowToast("Ads unavailable");
            co_return;
        }
    }
    for (UIAbilityItem* otherCard : offered)
        if (otherCard->GetStatus() != CardStatus::Taken) otherCard->SetStatus(CardStatus::Unavailable);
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
    const AbilityEntity& ability = *card->Offer.Ability;
    card->SetStatus(CardStatus::Taken);
    if (Cards::DoesNextUpgradeUnlockUltimate(ability)) Sound::Play("merge");
    if (Cards::DoesNextUpgradeUnlockBranch(ability)) co_await TakeBranch(card);
    else Cards::ApplyCard(card->Offer);
    UpdateCards();
}

// Lets the player choose a branch of the ability. If the time is up before, ApplyCard() chooses a random branch.
Routine UISelectAbilityBase::TakeBranch(UIAbilityItem* card) {
    chosenBranch.reset();
    ShowBranches(*card->Offer.Ability);
    co_await Until([this] { return chosenBranch || IsTimeUp(); });  // a tap on a branch sets `chosenBranch`
    ShowCards();
    Cards::ApplyCard(card->Offer, chosenBranch);
}

// Updates all cards and labels after the player has taken a card.
void UISelectAbilityBase::UpdateCards() {
    for (UIAbilityItem* card : offered) {
        if (card->GetStatus() == CardStatus::Taken) card->UpdateDisplayedLevel();
        else if (!Cards::CanApplyCard(card->Offer)) card->SetStatus(CardStatus::Unavailable);
    }
    ultimateAbilityManager->ShowLearntAbilities();
    const bool offersSecondCard = HasCardWithStatus(CardStatus::SecondChoice);
    Instruction().SetTerm(offersSecondCard ? "Pick one more or continue" : "Good choice!");
}
