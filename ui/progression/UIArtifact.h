#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// An artifact on its card; a question mark until the player has it.
class ArtifactItem : public Component {
public:
    Image *frame = nullptr, *icon = nullptr;
    Object *questionMark = nullptr, *pick = nullptr;  // the latter: lit
    Text* txtLevel = nullptr;
    FIELDS(frame, icon, questionMark, pick, txtLevel)
    ACTIONS(OnClick)

    void Set(int artifact);
    void Pick(bool lit) { pick->SetActive(lit); }
    void OnClick();

private:
    int id = 0;
};

// All artifacts. A roll raises one of them by a level: chance says which.
class UIArtifact : public UIBackableView {
public:
    Object* cards = nullptr;
    const Template* artifactItemPrb = nullptr;
    Text *txtName = nullptr, *txtInfo = nullptr;  // of the one that was tapped or raised last
    Text *txtDesRoll = nullptr, *txtCost = nullptr, *txtRune = nullptr;
    Object* btnBack = nullptr;  // hidden while a roll runs
    FIELDS_AFTER(UIBackableView, cards, artifactItemPrb, txtName, txtInfo, txtDesRoll, txtCost, txtRune, btnBack)
    ACTIONS(OnClickRoll)

    void Show() override;
    // Not while a roll runs.
    bool AndroidBackClick() override;
    void OnClickRoll();
    // Says what an artifact does.
    void Describe(int artifact);

private:
    Routine Roll(int chosen);
    void Refresh();
};
