// The panel of the artifacts. The player cannot choose which artifact to upgrade: they pay for a roll, which upgrades a
// random one. RollAnimation.cpp reveals which one it is.
#include "ui/progression/artifacts/UIArtifact.h"

#include "content/progression/Artifact.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/User.h"

namespace {
bool IsOwnedOrObtainable(const ArtifactEntity& artifact) {
    return Save::Artifact.GetLevel(artifact.Id) > 0 || Save::Artifact.CheckUpLevel(artifact.Id);
}

// The panel shows the artifacts in three rows. Artifacts with consecutive IDs are in different rows, so that each row
// contains several rarities.
int GetRow(int artifactId) {
    constexpr int rowCount = 3;
    return artifactId % rowCount;
}

// Returns the IDs of the shown artifacts in the order of their cards: row by row, and within a row by rarity.
std::vector<int> GetSortedArtifactIds() {
    std::vector<int> artifactIds;
    for (const ArtifactEntity& artifact : Base::Artifact)
        if (IsOwnedOrObtainable(artifact)) artifactIds.push_back(artifact.Id);
    auto getRowAndRarity = [](int id) { return std::pair(GetRow(id), Base::Artifact[id].Rarity); };
    std::ranges::stable_sort(artifactIds, {}, getRowAndRarity);
    return artifactIds;
}

bool CanUpgradeEpicArtifact() {
    return std::ranges::any_of(Base::Artifact, [](const ArtifactEntity& artifact) {
        return artifact.Rarity == RarityEquipment::Epic && Save::Artifact.CheckUpLevel(artifact.Id);
    });
}
}  // namespace

void UIArtifact::Show() {
    Refresh();
    UIBackableView::Show();
}

void UIArtifact::Refresh() {
    FillRows(CardList(), CardTemplate(), GetSortedArtifactIds(),
             [](ArtifactItem& card, int artifactId) { card.Set(artifactId); });
    GuaranteeHint().Owner().SetActive(CanUpgradeEpicArtifact());
    GuaranteeHint().SetText(Tr("ArtifactRoll", Save::Artifact.GetRollsUntilGuaranteedEpic()));
    PriceArea().SetActive(Save::Artifact.CanUpgradeAnyArtifact());
    ShowRollPrice();
}

void UIArtifact::Redraw() {
    if (!rolling.IsRunning()) ShowRollPrice();
}

void UIArtifact::ShowRollPrice() {
    const uint64_t coinPrice = Save::Artifact.GetRollPriceInCoins().Value;
    const uint64_t runePrice = Save::Artifact.GetRollPriceInRunes().Value;
    const uint64_t ownedRunes = Save::User.Currency[CurrencyType::Rune];
    Template::ApplyStyle(*btnRoll, Save::Artifact.CanRollArtifact() ? "yellow" : "gray");
    CoinPrice().SetText(MathExtension::Show(double(coinPrice)));
    RunePrice().SetText(MathExtension::Show(double(ownedRunes)) + "/" + MathExtension::Show(double(runePrice)));
}

void UIArtifact::OnClickRoll() {
    if (rolling.IsRunning()) {
        ShowToast("Waiting a moment");
    } else if (Save::Artifact.CanUpgradeAnyArtifact()) {
        BuyRoll();
    } else {
        ShowToast("Everything is at its best");
    }
}

void UIArtifact::BuyRoll() {
    const CurrencyData coinPrice = Save::Artifact.GetRollPriceInCoins();
    const CurrencyData runePrice = Save::Artifact.GetRollPriceInRunes();
    if (!CanPay(coinPrice) || !CanPay(runePrice)) return;  // CanPay() has told the player what is missing
    Pay(coinPrice);
    Pay(runePrice);
    Run(rolling, PlayRollAnimation(Save::Artifact.RollArtifact().value()));
}

bool UIArtifact::AndroidBackClick() { return !rolling.IsRunning() && UIBackableView::AndroidBackClick(); }

COMPONENT(UIArtifact, UIBackableView);
