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
#include "ui/battle/choice/AbilityLook.h"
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
    return !isTaken && Cards::CanTake(card.Offer) && !card.Offer.Ability->IsFiller();
}
}  // namespace

UISelectAbilityBase::Audience UISelectAbilityBase::GetAudience() {
    auto configured = Audience(Save::RemoteConfig.GetNumber("ab_audience_ability"));
    bool isKnown = configured == Audience::CollectsAll || configured == Audience::PaysDiamonds;
    return isKnown ? configured : Audience::WatchesAds;
}

void UISelectAbilityBase::Show() {
    // Hides the check marks of the previous choice before the panel opens. Otherwise, they would play their sound
    // again.
    auto items = objAbility->FindAllInChildren<UIAbilityItem>();
    for (UIAbilityItem* item : items) item->Set(AbilityItemStatus::Free);
    UIView::Show();
    audience = GetAudience();
    On::PauseAudioGame.Post();
    Sound::Play("level");
    std::vector<Cards::Card> cards = Cards::Deal(int(items.size()));
    offered.clear();
    for (size_t i = 0; i < items.size(); i++) {
        bool hasCard = i < cards.size();
        items[i]->Owner().SetActive(hasCard);
        if (hasCard) {
            items[i]->Set(cards[i], audience == Audience::PaysDiamonds);
            offered.push_back(items[i]);
        }
    }
    ultimateAbilityManager->Show();
    txtCollectDiamond->SetText(MathExtension::Show(double(Tuning().CollectAll)));
    objTxtAbility->Get<Text>()->SetTerm("Choose an ability");
    ShowBranches(false);
    for (Object* button : {objBtnContinue, objBtnCollect, objTap2Continue}) button->SetActive(false);
}

void UISelectAbilityBase::Hide() {
    UIView::Hide();
    taking.Kill();
    showingContinueButton.Kill();
    On::ResumeAudioGame.Post();
}

bool UISelectAbilityBase::HasTaken() const {
    bool hasAny = std::ranges::count(offered, AbilityItemStatus::Bought, &UIAbilityItem::GetStatus) > 0;
    return !taking.IsRunning() && (hasAny || HasCollectedAll());
}

Routine UISelectAbilityBase::WaitForContinue() {
    Run(showingContinueButton, ShowContinueButton(), {}, Segment::Real);  // real time, because the game may be paused
    co_await Until([this] { return !IsActive(); });
}

Routine UISelectAbilityBase::ShowContinueButton() {
    co_await Seconds(Tuning().DelayContinueAbility);
    objBtnContinue->SetActive(!CanCollectAll());
    objBtnCollect->SetActive(CanCollectAll());
    co_await Seconds(1);
    objTap2Continue->SetActive(CanCollectAll());
}

void UISelectAbilityBase::OnContinue() {
    if (!taking.IsRunning()) Hide();
}

void UISelectAbilityBase::StartTaking(Routine take) {
    if (!taking.IsRunning()) Run(taking, std::move(take));
}

Routine UISelectAbilityBase::TakeFree(UIAbilityItem* card) {
    if (card->GetStatus() != AbilityItemStatus::Free) co_return;
    bool offersSecond = !timeLeft && HasSecondCard();
    for (UIAbilityItem* other : offered) other->Set(offersSecond ? AbilityItemStatus::Ads : AbilityItemStatus::None);
    co_await Take(card);
}

Routine UISelectAbilityBase::TakeSecond(UIAbilityItem* card) {
    if (card->GetStatus() != AbilityItemStatus::Ads) co_return;
    if (audience == Audience::PaysDiamonds) {
        if (!RunPicks::PayForCards(Tuning().CollectAbility)) co_return;
    } else {
        auto isEarned = std::make_shared<std::optional<bool>>();  // shared, because the panel may close during the ad
        AdsManager::ShowRewardedAd([isEarned](bool result) { *isEarned = result; }, "R_Ability");
        co_await Until([isEarned] { return isEarned->has_value(); });
        if (!isEarned->value()) co_return ShowToast("Ads unavailable");
    }
    for (UIAbilityItem* other : offered)
        if (other->GetStatus() != AbilityItemStatus::Bought) other->Set(AbilityItemStatus::None);
    co_await Take(card);
}

// Takes all remaining cards for diamonds and closes the panel. If no useful card is left, only closes the panel.
Routine UISelectAbilityBase::TakeAll() {
    bool isAnyLeft = std::ranges::any_of(offered, [](auto* card) { return IsStillUseful(*card); });
    if (isAnyLeft && !RunPicks::PayForCards(Tuning().CollectAll)) co_return;
    for (UIAbilityItem* card : offered)
        if (IsStillUseful(*card)) co_await Take(card);
    Hide();
}

Routine UISelectAbilityBase::Take(UIAbilityItem* card) {
    card->Set(AbilityItemStatus::Bought);
    const AbilityEntity* ability = card->Offer.Ability;
    if (Cards::IsUltimateDue(*ability)) Sound::Play("merge");
    branch.reset();
    if (Cards::IsBranchDue(*ability)) co_await ChooseBranch(ability);
    Cards::Take(card->Offer, branch);
    UpdateCards();
}

// Shows the branches of the ability until the player has chosen one or the time is up.
Routine UISelectAbilityBase::ChooseBranch(const AbilityEntity* ability) {
    ShowBranches(true);
    imgEvolving->SetPicture(AbilityLook::GetIcon(*ability));
    txtEvolving->SetTerm(AbilityLook::GetNameKey(*ability));
    int branchIndex = 0;
    for (auto* item : objEvolution->FindAllInChildren<UIEvolutionItem>()) {
        item->Set(*ability, branchIndex);
        branchIndex++;
    }
    co_await Until([this] { return branch || IsTimeUp(); });
    ShowBranches(false);
}

// Shows the branches of an ability if `visible` is true. Shows the cards otherwise.
void UISelectAbilityBase::ShowBranches(bool visible) {
    for (Object* part : {objAbility, objTxtAbility, objButtons, &ultimateAbilityManager->Owner()})
        part->SetActive(!visible);
    objEvolution->SetActive(visible);
}

// Updates all cards and labels after the player has taken a card.
void UISelectAbilityBase::UpdateCards() {
    for (UIAbilityItem* card : offered) {
        if (card->GetStatus() == AbilityItemStatus::Bought) card->ShowLevel();
        else if (!Cards::CanTake(card->Offer)) card->Set(AbilityItemStatus::None);
    }
    ultimateAbilityManager->Show();
    bool offersSecond = std::ranges::count(offered, AbilityItemStatus::Ads, &UIAbilityItem::GetStatus) > 0;
    objTxtAbility->Get<Text>()->SetTerm(offersSecond ? "Pick one more or continue" : "Good choice!");
}
