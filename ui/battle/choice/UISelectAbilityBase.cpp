#include "ui/battle/choice/UISelectAbilityBase.h"

#include "battle/campaign/RunPicks.h"
#include "battle/fighters/Player.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/UIEvolutionItem.h"

COMPONENT(UISelectAbilityBase, UIView)

namespace {
// Whether the player can take a second card at the hero's current level.
bool HasSecondCard() {
    enum { AtOddLevels = 1, AtEachFifthLevel };
    int level = Player::S()->Level;
    int schedule = Save::RemoteConfig.GetNumber("ab_ads_ability");
    if (schedule == AtOddLevels) return level % 2 == 1;
    if (schedule == AtEachFifthLevel) return (level + 1) % 5 == 0;
    return true;
}

// Whether the player can still take the card and gains an ability from it. Returns false for filler cards.
bool IsStillUseful(const UIAbilityItem& card) {
    bool isTaken = card.GetStatus() == AbilityItemStatus::Bought;
    return !isTaken && Cards::CanApplyCard(card.Offer) && !card.Offer.Ability->IsOneTimeReward();
}
}  // namespace

UISelectAbilityBase::PaymentGroup UISelectAbilityBase::GetPaymentGroup() {
    auto configured = PaymentGroup(Save::RemoteConfig.GetNumber("ab_audience_ability"));
    bool isKnown = configured == PaymentGroup::CollectsAll || configured == PaymentGroup::PaysDiamonds;
    return isKnown ? configured : PaymentGroup::WatchesAds;
}

void UISelectAbilityBase::Show() {
    // Hides the check marks of the previous choice before the panel opens. Otherwise, they would play their sound
    // again.
    auto items = objAbility->FindComponentsInChildren<UIAbilityItem>();
    for (UIAbilityItem* item : items) item->Set(AbilityItemStatus::Free);
    UIView::Show();
    audience = GetPaymentGroup();
    On::PauseAudioGame.Post();
    Sound::Play("level");
    std::vector<Cards::Card> cards = Cards::DrawRandomCards(int(items.size()));
    offered.clear();
    for (size_t i = 0; i < items.size(); i++) {
        bool hasCard = i < cards.size();
        items[i]->Owner().SetActive(hasCard);
        if (hasCard) {
            items[i]->ShowCard(cards[i], audience == PaymentGroup::PaysDiamonds);
            offered.push_back(items[i]);
        }
    }
    ultimateAbilityManager->ShowLearntAbilities();
    txtCollectDiamond->SetText(MathExtension::Show(double(Tuning().CollectAll)));
    objTxtAbility->GetComponent<Text>()->SetTerm("Choose an ability");
    SetBranchesVisible(false);
    for (Object* button : {objBtnContinue, objBtnCollect, objTap2Continue}) button->SetActive(false);
}

void UISelectAbilityBase::Hide() {
    UIView::Hide();
    taking.Kill();
    showingContinueButton.Kill();
    On::ResumeAudioGame.Post();
}

bool UISelectAbilityBase::HasTakenCard() const {
    bool hasAny = std::ranges::count(offered, AbilityItemStatus::Bought, &UIAbilityItem::GetStatus) > 0;
    return !taking.IsRunning() && (hasAny || HasCollectedAllCards());
}

Routine UISelectAbilityBase::WaitUntilPanelCloses() {
    Run(showingContinueButton, ShowContinueButton(), {}, Segment::Real);  // real time, because the game may be paused
    co_await Until([this] { return !IsActive(); });
}

Routine UISelectAbilityBase::ShowContinueButton() {
    co_await Seconds(Tuning().DelayContinueAbility);
    objBtnContinue->SetActive(!CanCollectAllCards());
    objBtnCollect->SetActive(CanCollectAllCards());
    co_await Seconds(1);
    objTap2Continue->SetActive(CanCollectAllCards());
}

void UISelectAbilityBase::OnContinue() {
    if (!taking.IsRunning()) Hide();
}

void UISelectAbilityBase::StartCardAction(Routine action) {
    if (!taking.IsRunning()) Run(taking, std::move(action));
}

Routine UISelectAbilityBase::TakeFreeCard(UIAbilityItem* card) {
    if (card->GetStatus() != AbilityItemStatus::Free) co_return;
    bool offersSecond = !timeLeft && HasSecondCard();
    for (UIAbilityItem* other : offered) other->Set(offersSecond ? AbilityItemStatus::Ads : AbilityItemStatus::None);
    co_await TakeCard(card);
}

Routine UISelectAbilityBase::TakeSecondCard(UIAbilityItem* card) {
    if (card->GetStatus() != AbilityItemStatus::Ads) co_return;
    if (audience == PaymentGroup::PaysDiamonds) {
        if (!RunPicks::PayForCards(Tuning().CollectAbility)) co_return;
    } else {
        auto isEarned = std::make_shared<std::optional<bool>>();  // shared, because the panel may close during the ad
        AdsManager::ShowRewardedAd([isEarned](bool result) { *isEarned = result; }, "R_Ability");
        co_await Until([isEarned] { return isEarned->has_value(); });
        if (!isEarned->value()) co_return ShowToast("Ads unavailable");
    }
    for (UIAbilityItem* other : offered)
        if (other->GetStatus() != AbilityItemStatus::Bought) other->Set(AbilityItemStatus::None);
    co_await TakeCard(card);
}

// Takes all remaining cards for diamonds and closes the panel. If no useful card is left, only closes the panel.
Routine UISelectAbilityBase::BuyRemainingCards() {
    bool isAnyLeft = std::ranges::any_of(offered, [](auto* card) { return IsStillUseful(*card); });
    if (isAnyLeft && !RunPicks::PayForCards(Tuning().CollectAll)) co_return;
    for (UIAbilityItem* card : offered)
        if (IsStillUseful(*card)) co_await TakeCard(card);
    Hide();
}

Routine UISelectAbilityBase::TakeCard(UIAbilityItem* card) {
    card->Set(AbilityItemStatus::Bought);
    const AbilityEntity* ability = card->Offer.Ability;
    if (Cards::IsNextUpgradeUltimate(*ability)) Sound::Play("merge");
    branch.reset();
    if (Cards::IsNextUpgradeBranch(*ability)) co_await WaitForBranchChoice(ability);
    Cards::ApplyCard(card->Offer, branch);
    UpdateCards();
}

// Shows the branches of the ability until the player has chosen one or the time is up.
Routine UISelectAbilityBase::WaitForBranchChoice(const AbilityEntity* ability) {
    SetBranchesVisible(true);
    imgEvolving->SetPicture(AbilityDisplay::GetIconName(*ability));
    txtEvolving->SetTerm(AbilityDisplay::GetNameTranslationKey(*ability));
    int branchIndex = 0;
    for (auto* item : objEvolution->FindComponentsInChildren<UIEvolutionItem>()) {
        item->ShowBranch(*ability, branchIndex);
        branchIndex++;
    }
    co_await Until([this] { return branch || IsTimeUp(); });
    SetBranchesVisible(false);
}

// Shows the branches of an ability if `visible` is true. Shows the cards otherwise.
void UISelectAbilityBase::SetBranchesVisible(bool isVisible) {
    for (Object* part : {objAbility, objTxtAbility, objButtons, &ultimateAbilityManager->Owner()})
        part->SetActive(!isVisible);
    objEvolution->SetActive(isVisible);
}

// Updates all cards and labels after the player has taken a card.
void UISelectAbilityBase::UpdateCards() {
    for (UIAbilityItem* card : offered) {
        if (card->GetStatus() == AbilityItemStatus::Bought) card->UpdateDisplayedLevel();
        else if (!Cards::CanApplyCard(card->Offer)) card->Set(AbilityItemStatus::None);
    }
    ultimateAbilityManager->ShowLearntAbilities();
    bool offersSecond = std::ranges::count(offered, AbilityItemStatus::Ads, &UIAbilityItem::GetStatus) > 0;
    objTxtAbility->GetComponent<Text>()->SetTerm(offersSecond ? "Pick one more or continue" : "Good choice!");
}
