#pragma once
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// Shows the level, strength and equipment of the selected hero.
class UIInforHero : public RecordView<> {
public:
    std::vector<UIEquipmentHero*> items;  // one for each equipment slot, in the order of the slots
    Text *txtPower = nullptr, *txtLevel = nullptr, *txtHp = nullptr, *txtDmg = nullptr;
    FIELDS(items, txtPower, txtLevel, txtHp, txtDmg)
    ACTIONS(ShowInfor)

    // Opens the list of all stats.
    void ShowInfor();

protected:
    void Redraw() override;

private:
    void ShowWornEquipment();
};

// Lists all stats that the selected hero has in battle.
class HeroStats : public RecordView<> {
public:
    Text *txtDmg = nullptr, *txtHp = nullptr, *txtRateCrit = nullptr, *txtDmgCrit = nullptr;
    Text *txtSpeedRotate = nullptr, *txtSpeedMove = nullptr, *txtDmgNegate = nullptr, *txtLuck = nullptr;
    FIELDS(txtDmg, txtHp, txtRateCrit, txtDmgCrit, txtSpeedRotate, txtSpeedMove, txtDmgNegate, txtLuck)

protected:
    void Redraw() override;
};

// The panel with all stats of the selected hero.
class UIInforStatHero : public UIBackableView {};
