#pragma once
#include "panels/UIView.h"
#include "ui/progression/artifacts/ArtifactItem.h"

// All artifacts. A roll raises one of them by a level: chance says which.
class UIArtifact : public UIBackableView {
public:
    Object* artifactItemParent = nullptr;
    const Template* artifactItemPrb = nullptr;
    Text *txtDesRoll = nullptr, *txtCost = nullptr, *txtRune = nullptr;
    Object* btnBack = nullptr;  // hidden while a roll runs
    FIELDS_AFTER(UIBackableView, artifactItemParent, artifactItemPrb, txtDesRoll, txtCost, txtRune, btnBack)
    ACTIONS(OnClickRoll)

    void Show() override;
    // Not while a roll runs.
    bool AndroidBackClick() override;
    void OnClickRoll();

private:
    Routine Roll(int chosen);
    void Refresh();
};
