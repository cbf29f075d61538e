#pragma once
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "ui/progression/artifacts/ArtifactItem.h"

// All artifacts. A roll raises one of them by a level: chance says which.
class UIArtifact : public RecordView<UIBackableView> {
public:
    Object* artifactItemParent = nullptr;
    const Template* artifactItemPrb = nullptr;
    Text *txtDesRoll = nullptr, *txtCost = nullptr, *txtRune = nullptr;
    Object *btnRoll = nullptr, *price = nullptr;
    Object* btnBack = nullptr;  // hidden while a roll runs
    Object* btnSkip = nullptr;  // over everything once the light has stopped
    FIELDS_AFTER(UIBackableView, artifactItemParent, artifactItemPrb, txtDesRoll, txtCost, txtRune, btnRoll, price,
                 btnBack, btnSkip)
    ACTIONS(OnClickRoll, Skip)

    void Show() override;
    // Not while a roll runs.
    bool AndroidBackClick() override;
    void OnClickRoll();
    // On to what the roll has raised.
    void Skip() { btnSkip->SetActive(false); }

private:
    Routine PlayRoll(int artifactId);
    Routine BlinkCard(Ref<ArtifactItem> card);
    void Refresh();
    void Redraw() override { ShowPrice(); }  // what a roll has raised is shown by its light
    void ShowPrice();

    RoutineHandle rolling;
};
