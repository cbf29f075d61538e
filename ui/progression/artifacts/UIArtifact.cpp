#include "ui/progression/artifacts/UIArtifact.h"

#include "content/progression/Artifact.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/User.h"

namespace {
// Returns the IDs of the artifacts in the order of their cards. Each row is sorted by rarity.
std::vector<int> GetSortedIds() {
    constexpr int rows = 3;
    std::vector<int> ids;
    for (auto& row : Base::Artifact)
        if (Save::Artifact.GetLevel(row.Id) > 0 || Save::Artifact.CheckUpLevel(row.Id)) ids.push_back(row.Id);
    std::ranges::stable_sort(ids, {}, [](int id) { return std::pair(id % rows, Base::Artifact[id].Rarity); });
    return ids;
}

bool CanUpgradeEpicArtifact() {
    return std::ranges::any_of(Base::Artifact, [](const ArtifactEntity& row) {
        return row.Rarity == RarityEquipment::Epic && Save::Artifact.CheckUpLevel(row.Id);
    });
}
}  // namespace

void UIArtifact::Show() {
    Refresh();
    UIBackableView::Show();
}

void UIArtifact::Refresh() {
    FillRows(*artifactItemParent, *artifactItemPrb, GetSortedIds(), [](ArtifactItem& card, int id) { card.Set(id); });
    txtDesRoll->Owner().SetActive(CanUpgradeEpicArtifact());
    txtDesRoll->SetText(Tr("ArtifactRoll", Save::Artifact.GetRollsUntilGuaranteedEpic()));
    price->SetActive(Save::Artifact.CanUpgradeAnyArtifact());
    ShowRollPrice();
}

void UIArtifact::ShowRollPrice() {
    Template::ApplyStyle(*btnRoll, Save::Artifact.CanRollArtifact() ? "yellow" : "gray");
    txtCost->SetText(MathExtension::Show(double(Save::Artifact.GetRollCoinPrice().Value)));
    txtRune->SetText(MathExtension::Show(double(Save::User.Currency[CurrencyType::Rune])) + "/" +
                     MathExtension::Show(double(Save::Artifact.GetRollRunePrice().Value)));
}

void UIArtifact::OnClickRoll() {
    if (rolling.IsRunning()) return ShowToast("Waiting a moment");
    // Checks this before the price, which does not matter if all artifacts have the maximum level.
    if (!Save::Artifact.CanUpgradeAnyArtifact()) return ShowToast("Everything is at its best");
    CurrencyData coins = Save::Artifact.GetRollCoinPrice(), runes = Save::Artifact.GetRollRunePrice();
    if (!CanPay(coins) || !CanPay(runes)) return;
    int upgradedId = Save::Artifact.RollArtifact();
    Pay(coins);
    Pay(runes);
    Run(rolling, PlayRollAnimation(upgradedId));
}

// Highlights random cards, first quickly and then slowly. Stops at the upgraded artifact. The upgrade itself is already
// stored.
Routine UIArtifact::PlayRollAnimation(int artifactId) {
    constexpr int fastSteps = 15, slowSteps = 7;
    constexpr float fastInterval = .05f, slowInterval = .2f;  // seconds on each card
    btnBack->SetActive(false);
    auto cards = artifactItemParent->FindComponentsInChildren<ArtifactItem>();
    for (int step = 0; step < fastSteps + slowSteps; step++) {
        ArtifactItem* randomCard = MathExtension::Random(cards);
        randomCard->Pick(true);
        Sound::Play("UICommon/reward_item");
        co_await Seconds(step < fastSteps ? fastInterval : slowInterval);
        randomCard->Pick(false);
    }
    ArtifactItem* card = *std::ranges::find(cards, artifactId, &ArtifactItem::GetId);
    btnSkip->SetActive(true);
    RoutineHandle blinking;
    Run(blinking, BlinkCard(*card));
    co_await Until([this] { return !btnSkip->IsSelfActive(); });
    blinking.Kill();
    card->Pick(false);
    Refresh();
    btnBack->SetActive(true);
    On::EndRollArtifact.Post(artifactId);
}

// Makes the upgraded card blink. The animation ends early if the player taps the screen.
Routine UIArtifact::BlinkCard(Ref<ArtifactItem> card) {
    constexpr int blinks = 5;
    for (int blink = 0; blink < blinks; blink++) {
        card->Pick(true);
        Sound::Play("Artifact/Wakes" + std::to_string(blink));
        co_await Seconds(.3);
        card->Pick(false);
        co_await Seconds(.3);
    }
    Skip();
}

bool UIArtifact::AndroidBackClick() { return !rolling.IsRunning() && UIBackableView::AndroidBackClick(); }

COMPONENT(UIArtifact, UIBackableView)
