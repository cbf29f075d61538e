// The panel that offers ability cards after a level-up. The player takes one card for free. Then the panel may offer
// more cards for diamonds or for watching an ad. TakingCards.cpp contains what happens when the player takes a card.
#include "ui/battle/choice/UISelectAbilityBase.h"

#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

COMPONENT(UISelectAbilityBase, UIView);

UISelectAbilityBase::ExtraCardOffer UISelectAbilityBase::GetExtraCardOffer() {
    const int testGroup = Save::RemoteConfig.GetNumber("ab_audience_ability");
    if (testGroup == 1) return ExtraCardOffer::AllForDiamonds;
    if (testGroup == 3) return ExtraCardOffer::SecondForDiamonds;
    return ExtraCardOffer::SecondForAd;
}

void UISelectAbilityBase::Show() {
    const auto cardViews = objAbility->FindComponentsInChildren<UIAbilityItem>();
    // Resets the cards before the panel opens, because visible check marks would play their sound again.
    for (UIAbilityItem* cardView : cardViews) cardView->SetStatus(AbilityItemStatus::Free);
    UIView::Show();
    On::PauseAudioGame.Post();
    Sound::Play("level");

    extraCardOffer = GetExtraCardOffer();
    OfferRandomCards(cardViews);
    ultimateAbilityManager->ShowLearntAbilities();
    ShowInstruction("Choose an ability");
    txtCollectDiamond->SetText(MathExtension::Show(double(Tuning().CollectAll)));
    ShowCards();
    // These buttons close the panel. They appear after the player has taken a card.
    for (Object* button : {objBtnContinue, objBtnCollect, objTap2Continue}) button->SetActive(false);
}

void UISelectAbilityBase::ShowInstruction(const std::string& translationKey) {
    objTxtAbility->GetComponent<Text>()->SetTerm(translationKey);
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
    return !takingCard.IsRunning() && (HasCardWithStatus(AbilityItemStatus::Bought) || HasBoughtRemainingCards());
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
    objBtnContinue->SetActive(!SellsRemainingCards());
    objBtnCollect->SetActive(SellsRemainingCards());
    co_await Seconds(closeHintDelay);
    objTap2Continue->SetActive(SellsRemainingCards());  // closes the panel without buying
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
