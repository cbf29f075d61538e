// The panel that offers ability cards after a level-up. This happens in three steps, which derived classes start:
// 1. Show() opens the panel. No button closes it yet, because the player has to take a free card first.
// 2. The player takes a card, see TakingCards.cpp. From then on, HasTakenCard() returns true.
// 3. LetPlayerContinue() shows the button that closes the panel. Until then, the player can get more cards.
#include "ui/battle/choice/UISelectAbilityBase.h"

#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/UIEvolutionItem.h"

COMPONENT(UISelectAbilityBase, UIView);

// An A/B test compares the offers. Players who do not take part in the test can watch an ad for a second card.
UISelectAbilityBase::ExtraCardOffer UISelectAbilityBase::GetExtraCardOffer() {
    constexpr int groupWithAllForDiamonds = 1, groupWithSecondForDiamonds = 3;
    const int testGroup = Save::RemoteConfig.GetNumber("ab_audience_ability");
    if (testGroup == groupWithAllForDiamonds) return ExtraCardOffer::AllForDiamonds;
    if (testGroup == groupWithSecondForDiamonds) return ExtraCardOffer::SecondForDiamonds;
    return ExtraCardOffer::SecondForAd;
}

void UISelectAbilityBase::Show() {
    // Resets the cards before the panel opens, because visible check marks would play their sound again.
    for (UIAbilityItem* cardView : GetCardViews()) cardView->SetStatus(CardStatus::Free);
    UIView::Show();
    On::PauseAudioGame.Post();
    Sound::Play("level");
    extraCardOffer = GetExtraCardOffer();
    OfferRandomCards();
    ultimateAbilityManager->ShowLearntAbilities();
    Instruction().SetTerm("Choose an ability");
    BuyAllPrice().SetText(MathExtension::Show(double(Tuning().CollectAll)));
    ShowCards();
    HideButtonsThatClosePanel();
}

// Shows a random card in each view. If the player has fewer abilities left to learn, hides the remaining views.
void UISelectAbilityBase::OfferRandomCards() {
    const std::vector<UIAbilityItem*> cardViews = GetCardViews();
    const std::vector<Cards::Card> cards = Cards::DrawRandomCards(int(cardViews.size()));
    offered.clear();
    for (size_t i = 0; i < cardViews.size(); i++) {
        const bool hasCard = i < cards.size();
        cardViews[i]->Owner().SetActive(hasCard);
        if (!hasCard) continue;
        cardViews[i]->ShowCard(cards[i], GetSecondCardPrice());
        offered.push_back(cardViews[i]);
    }
}

void UISelectAbilityBase::HideButtonsThatClosePanel() {
    for (Object* button : {&ContinueButton(), &BuyAllButton(), &CloseWithoutBuyingText()}) button->SetActive(false);
}

void UISelectAbilityBase::ShowCards() { SetCardsVisible(true); }

void UISelectAbilityBase::ShowBranches(const AbilityEntity& ability) {
    SetCardsVisible(false);
    imgEvolving->SetPicture(AbilityDisplay::GetIconName(ability));
    txtEvolving->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
    int branchIndex = 0;
    for (auto* branchView : BranchChoice().FindComponentsInChildren<UIEvolutionItem>()) {
        branchView->ShowBranch(ability, branchIndex);
        branchIndex++;
    }
}

void UISelectAbilityBase::SetCardsVisible(bool areCardsVisible) {
    for (Object* part : {&CardList(), &Instruction().Owner(), objButtons, &ultimateAbilityManager->Owner()})
        part->SetActive(areCardsVisible);
    BranchChoice().SetActive(!areCardsVisible);
}

bool UISelectAbilityBase::HasTakenCard() const {
    if (takingCard.IsRunning()) return false;  // the player is still choosing the branch of the card's ability
    return HasCardWithStatus(CardStatus::Taken) || HasBoughtRemainingCards();
}

bool UISelectAbilityBase::HasCardWithStatus(CardStatus status) const {
    return std::ranges::count(offered, status, &UIAbilityItem::GetStatus) > 0;
}

Routine UISelectAbilityBase::LetPlayerContinue() {
    Run(showingContinueButton, ShowContinueButton(), Segment::Real);  // real time, because the game may be paused
    co_await Until([this] { return !IsActive(); });
}

// Shows the button that continues the battle. If the panel sells all remaining cards, shows the button that buys them
// instead, and after a moment a text that closes the panel without buying.
Routine UISelectAbilityBase::ShowContinueButton() {
    constexpr float delayOfCloseText = 1;  // seconds
    co_await Seconds(Tuning().DelayContinueAbility);
    if (SellsRemainingCards()) {
        BuyAllButton().SetActive(true);
        co_await Seconds(delayOfCloseText);
        CloseWithoutBuyingText().SetActive(true);
    } else {
        ContinueButton().SetActive(true);
    }
}

void UISelectAbilityBase::OnContinue() {
    if (!takingCard.IsRunning()) Hide();
}

void UISelectAbilityBase::Hide() {
    UIView::Hide();
    takingCard.Kill();
    showingContinueButton.Kill();
    On::ResumeAudioGame.Post();
}
