// The panel that offers ability cards after a level-up. TakingCards.cpp contains what happens when the player takes
// a card.
#include "ui/battle/choice/UISelectAbilityBase.h"

#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

COMPONENT(UISelectAbilityBase, UIView);

namespace {
void MakeCardsAvailable(const std::vector<UIAbilityItem*>& cardViews) {
    for (UIAbilityItem* cardView : cardViews) cardView->Set(AbilityItemStatus::Free);
}
}  // namespace

UISelectAbilityBase::ExtraCardOffer UISelectAbilityBase::GetExtraCardOffer() {
    using enum ExtraCardOffer;
    const auto configuredOffer = ExtraCardOffer(Save::RemoteConfig.GetNumber("ab_audience_ability"));
    const bool isKnownOffer = configuredOffer == AllForDiamonds || configuredOffer == SecondForDiamonds;
    return isKnownOffer ? configuredOffer : SecondForAd;
}

void UISelectAbilityBase::Show() {
    const auto cardViews = objAbility->FindComponentsInChildren<UIAbilityItem>();
    MakeCardsAvailable(cardViews);  // before the panel opens, because visible check marks would play their sound again
    UIView::Show();
    On::PauseAudioGame.Post();
    Sound::Play("level");
    extraCardOffer = GetExtraCardOffer();
    OfferRandomCards(cardViews);
    ultimateAbilityManager->ShowLearntAbilities();
    ShowInstruction("Choose an ability");
    ShowPriceOfRemainingCards();
    ShowCards();
    HideContinueButtons();
}

void UISelectAbilityBase::ShowInstruction(const std::string& translationKey) {
    objTxtAbility->GetComponent<Text>()->SetTerm(translationKey);
}

void UISelectAbilityBase::ShowPriceOfRemainingCards() {
    txtCollectDiamond->SetText(MathExtension::Show(double(Tuning().CollectAll)));
}

// Hides the buttons that close the panel or buy all remaining cards. They appear after the player has taken a card.
void UISelectAbilityBase::HideContinueButtons() {
    for (Object* button : {objBtnContinue, objBtnCollect, objTap2Continue}) button->SetActive(false);
}

// Shows a random card in each view. If the player has fewer abilities left to learn, hides the remaining views.
void UISelectAbilityBase::OfferRandomCards(const std::vector<UIAbilityItem*>& cardViews) {
    const std::vector<Cards::Card> cards = Cards::DrawRandomCards(int(cardViews.size()));
    offered.clear();
    for (size_t i = 0; i < cardViews.size(); i++) {
        const bool hasCard = i < cards.size();
        cardViews[i]->Owner().SetActive(hasCard);
        if (hasCard) {
            cardViews[i]->ShowCard(cards[i], extraCardOffer == ExtraCardOffer::SecondForDiamonds);
            offered.push_back(cardViews[i]);
        }
    }
}

void UISelectAbilityBase::Hide() {
    UIView::Hide();
    takingCard.Kill();
    showingContinueButton.Kill();
    On::ResumeAudioGame.Post();
}

bool UISelectAbilityBase::HasTakenCard() const {
    return !takingCard.IsRunning() && (HasCardWithStatus(AbilityItemStatus::Bought) || HasCollectedAllCards());
}

bool UISelectAbilityBase::HasCardWithStatus(AbilityItemStatus status) const {
    return std::ranges::count(offered, status, &UIAbilityItem::GetStatus) > 0;
}

Routine UISelectAbilityBase::WaitUntilPanelCloses() {
    Run(showingContinueButton, ShowContinueButton(), Segment::Real);  // real time, because the game may be paused
    co_await Until([this] { return !IsActive(); });
}

Routine UISelectAbilityBase::ShowContinueButton() {
    constexpr float closeHintDelay = 1;  // seconds
    co_await Seconds(Tuning().DelayContinueAbility);
    objBtnContinue->SetActive(!CanCollectAllCards());
    objBtnCollect->SetActive(CanCollectAllCards());
    co_await Seconds(closeHintDelay);
    objTap2Continue->SetActive(CanCollectAllCards());
}

void UISelectAbilityBase::OnContinue() {
    if (!takingCard.IsRunning()) Hide();
}

void UISelectAbilityBase::ShowCards() {
    SetCardsVisible(true);
    objEvolution->SetActive(false);
}

void UISelectAbilityBase::SetCardsVisible(bool isVisible) {
    for (Object* part : {objAbility, objTxtAbility, objButtons, &ultimateAbilityManager->Owner()})
        part->SetActive(isVisible);
}
