#pragma once
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "ui/progression/artifacts/ArtifactItem.h"

// Lists all artifacts. A roll raises a random artifact by one level.
class UIArtifact : public RecordView<UIBackableView> {
public:
    Object* artifactItemParent = nullptr;
    const Template* artifactItemPrb = nullptr;
    Text *txtDesRoll = nullptr, *txtCost = nullptr, *txtRune = nullptr;
    Object *btnRoll = nullptr, *price = nullptr;
    Object* btnBack = nullptr;  // hidden during a roll
    Object* btnSkip = nullptr;  // covers the screen after the roll; a tap ends the animation
    FIELDS_AFTER(UIBackableView, artifactItemParent, artifactItemPrb, txtDesRoll, txtCost, txtRune, btnRoll, price,
                 btnBack, btnSkip)
    ACTIONS(OnClickRoll, Skip)

    void Show() override;
    // Ignores the back key during a roll.
    bool AndroidBackClick() override;
    void OnClickRoll();
    // Ends the animation and shows the upgraded artifact.
    void Skip() { FinishReveal(); }

private:
    Object& CardList() const { return *artifactItemParent; }
    const Template& CardTemplate() const { return *artifactItemPrb; }
    Text& GuaranteeHint() const { return *txtDesRoll; }  // rolls until a guaranteed epic artifact
    Object& PriceArea() const { return *price; }
    Text& CoinPrice() const { return *txtCost; }
    Text& RunePrice() const { return *txtRune; }

    void BuyRoll();
    Routine PlayRollAnimation(int upgradedArtifactId);
    Routine HighlightRandomCards();
    Routine HighlightUpgradedCard(int artifactId);
    ArtifactItem& GetCard(int artifactId) const;
    // The upgraded card blinks until the reveal is finished. The player can finish it earlier with the skip button.
    void FinishReveal() { btnSkip->SetActive(false); }
    bool IsRevealFinished() const { return !btnSkip->IsSelfActive(); }
    Routine BlinkCard(ArtifactItem* card);
    void Refresh();
    // Updates only the price. During a roll, the old price stays until the animation has revealed the result.
    void Redraw() override;
    void ShowRollPrice();

    RoutineHandle rolling;
};
