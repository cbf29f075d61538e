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
// Row by row, each from its plainest artifact to its finest.
std::vector<int> InOrderOfCards() {
    constexpr int rows = 3;
    std::vector<int> ids;
    for (auto& row : Base::Artifact)
        if (Save::Artifact.GetLevel(row.Id) > 0 || Save::Artifact.CheckUpLevel(row.Id)) ids.push_back(row.Id);
    std::ranges::stable_sort(ids, {}, [](int id) { return std::pair(id % rows, Base::Artifact[id].Rarity); });
    return ids;
}

bool CanAnEpicOneRise() {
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
    FillRows(*artifactItemParent, *artifactItemPrb, InOrderOfCards(), [](ArtifactItem& card, int id) { card.Set(id); });
    txtDesRoll->Owner().SetActive(CanAnEpicOneRise());
    txtDesRoll->SetText(Tr("ArtifactRoll", Save::Artifact.GetRollsUntilEpic()));
    price->SetActive(Save::Artifact.CanUpgradeAny());
    ShowPrice();
}

void UIArtifact::ShowPrice() {
    Template::ApplyStyle(*btnRoll, Save::Artifact.CanRoll() ? "yellow" : "gray");
    txtCost->SetText(MathExtension::Show(double(Save::Artifact.GetCoinPrice().Value)));
    txtRune->SetText(MathExtension::Show(double(Save::User.Currency[CurrencyType::Rune])) + "/" +
                     MathExtension::Show(double(Save::Artifact.GetRunePrice().Value)));
}

void UIArtifact::OnClickRoll() {
    if (rolling.IsRunning()) return ShowToast("Waiting a moment");
    if (!Save::Artifact.CanUpgradeAny()) return ShowToast("Everything is at its best");  // whatever he has or lacks
    CurrencyData coins = Save::Artifact.GetCoinPrice(), runes = Save::Artifact.GetRunePrice();
    if (!CanPay(coins) || !CanPay(runes)) return;
    int chosen = Save::Artifact.Roll();
    Pay(coins);
    Pay(runes);
    Run(rolling, PlayRoll(chosen));
}

// A light runs over the cards, slows down, and stays on the chosen one. It is the player's already.
Routine UIArtifact::PlayRoll(int artifactId) {
    constexpr int fastHops = 15, slowHops = 7;
    constexpr float fast = .05f, slow = .2f;  // seconds on each card
    btnBack->SetActive(false);
    auto all = artifactItemParent->FindAllInChildren<ArtifactItem>();
    for (int hop = 0; hop < fastHops + slowHops; hop++) {
        ArtifactItem* lit = MathExtension::Random(all);
        lit->Pick(true);
        Sound::Play("UICommon/reward_item");
        co_await Seconds(hop < fastHops ? fast : slow);
        lit->Pick(false);
    }
    ArtifactItem* card = *std::ranges::find(all, artifactId, &ArtifactItem::GetId);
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

// Ends by itself, or when a tap has had enough of it.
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
