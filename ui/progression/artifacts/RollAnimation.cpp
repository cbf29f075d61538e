// Reveals which artifact a roll has upgraded. The upgrade itself is already saved. First, the highlight jumps between
// random cards, and then the upgraded card blinks.
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "ui/progression/artifacts/UIArtifact.h"

Routine UIArtifact::PlayRollAnimation(int upgradedArtifactId) {
    btnBack->SetActive(false);
    co_await HighlightRandomCards();
    co_await HighlightUpgradedCard(upgradedArtifactId);
    Refresh();
    btnBack->SetActive(true);
    On::EndRollArtifact.Post(upgradedArtifactId);
}

// Highlights random cards, first quickly and then slowly.
Routine UIArtifact::HighlightRandomCards() {
    constexpr int fastStepCount = 15, slowStepCount = 7;
    constexpr float fastInterval = .05f, slowInterval = .2f;  // seconds on each card
    const auto cards = artifactItemParent->FindComponentsInChildren<ArtifactItem>();
    for (int step = 0; step < fastStepCount + slowStepCount; step++) {
        ArtifactItem* randomCard = MathExtension::Random(cards);
        randomCard->Highlight();
        Sound::Play("UICommon/reward_item");
        co_await Seconds(step < fastStepCount ? fastInterval : slowInterval);
        randomCard->RemoveHighlight();
    }
}

// Highlights the card until the player taps the screen or the card has stopped blinking.
Routine UIArtifact::HighlightUpgradedCard(int artifactId) {
    ArtifactItem& upgradedCard = GetCard(artifactId);
    btnSkip->SetActive(true);  // until FinishReveal()
    RoutineHandle blinking;
    Run(blinking, BlinkCard(&upgradedCard));
    co_await Until([this] { return IsRevealFinished(); });
    blinking.Kill();
    upgradedCard.RemoveHighlight();
}

ArtifactItem& UIArtifact::GetCard(int artifactId) const {
    const std::vector<ArtifactItem*> cards = artifactItemParent->FindComponentsInChildren<ArtifactItem>();
    const auto cardIndex = std::ranges::find(cards, artifactId, &ArtifactItem::GetId) - cards.begin();
    return *cards.at(size_t(cardIndex));
}

Routine UIArtifact::BlinkCard(ArtifactItem* card) {
    constexpr int blinkCount = 5;
    constexpr double highlightDuration = .3, pauseDuration = .3;  // seconds
    for (int blink = 0; blink < blinkCount; blink++) {
        card->Highlight();
        Sound::Play("Artifact/Wakes" + std::to_string(blink));
        co_await Seconds(highlightDuration);
        card->RemoveHighlight();
        co_await Seconds(pauseDuration);
    }
    FinishReveal();
}
