// The panel that offers ability cards after a level-up. It has two states:
// 1. The player has to take a free card. There is no other button. TakingCards.cpp contains what the cards do.
// 2. The player has taken a card, and can get more cards for diamonds or for watching an ad. ShowContinueButton() shows
//    the buttons that close the panel.
#include "ui/battle/choice/UISelectAbilityBase.h"

#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

COMPONENT(UISelectAbilityBase, UIView);

// An A/B test compares three offers. The remote configuration contains the number of the player's group.
UISelectAbilityBase::ExtraCardOffer UISelectAbilityBase::GetExtraCardOffer() {
    const int testGroup = Save::RemoteConfig.GetNumber("ab_audience_ability");
    switch (testGroup) {
        case 1:
            return ExtraCardOffer::AllForDiamonds;
        case 3:
            return ExtraCardOffer::SecondForDiamonds;
        default:
            return ExtraCardOffer::SecondForAd;
    }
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
    for (Object* closeButton : {objBtnContinue, objBtnCollect, objTap2Continue}) closeButton->SetActive(false);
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
    const bool isStillChoosingBranch = takingCard.IsRunning();
    if (isStillChoosingBranch) return false;
    return HasCardWithStatus(AbilityItemStatus::Bought) || HasBoughtRemainingCards();
}

bool UISelectAbilityBase::HasCardWithStatus(AbilityItemStatus status) const {
    return std::ranges::count(offered, status, &UIAbilityItem::GetStatus) > 0;
}

Routine UISelectAbilityBase::WaitUntilPanelCloses() {
    Run(showingContinueButton, ShowContinueButton(), Segment::Real);  // real time, because the game may be paused
    co_await Until([this] { return !IsActive(); });
}

// Shows the button that continues the battle. If the panel sells all remaining cards, shows the button that buys them
// instead, and after a moment a text that closes the panel without buying.
Routine UISelectAbilityBase::ShowContinueButton() {
    constexpr float delayOfCloseText = 1;  // seconds
    co_await Seconds(Tuning().DelayContinueAbility);
    if (SellsRemainingCards()) {
        objBtnCollect->SetActive(true);
        co_await Seconds(delayOfCloseText);
        objTap2Continue->SetActive(true);
    } else {
        objBtnContinue->SetActive(true);
    }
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
