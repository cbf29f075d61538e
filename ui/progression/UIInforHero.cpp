#include "ui/progression/UIInforHero.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "save/Search.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/Strength.h"

namespace {
// Formats a health or damage value. Writes large values in full, because MathExtension::Show() would shorten them to a
// text such as "1.2k".
std::string FormatStrength(float value) {
    constexpr float minLargeValue = 1000;
    return value < minLargeValue ? MathExtension::Show(value) : std::to_string(int(value));
}

std::string FormatPercentage(float percentage) { return Format("{0:0.##}%", percentage); }
std::string FormatSpeed(float speed) { return Format("{0:0.##}m/s", speed); }
}  // namespace

void UIInforHero::Redraw() {
    ShowWornEquipment();
    const SkinSave* selectedHero = Save::Skin.FindHero(Save::Hero.SelectedHero());
    txtLevel->SetTerm("Lv.{0}", {selectedHero ? selectedHero->Level : 0});
    txtPower->SetText(Tr("Power") + ": " + std::to_string(Save::Hero.Power));
    txtHp->SetText(MathExtension::Show(DamageUtils::GetMaxHpHero()));
    txtDmg->SetText(MathExtension::Show(DamageUtils::GetDamageHero()));
}

void UIInforHero::ShowWornEquipment() {
    for (size_t slot = 0; slot < items.size(); slot++) {
        const int* equipmentId = FindValue(Save::Hero.Equipments, EquipmentType(slot));
        items[slot]->Set(equipmentId ? *equipmentId : UIEquipmentHero::NoEquipment);
    }
}

void UIInforHero::ShowInfor() { GetPanel<UIInforStatHero>().Show(); }

void HeroStats::Redraw() {
    const DamageUtils::HeroStats stats = DamageUtils::GetHeroBattleStats(Base::Hero[Save::Hero.SelectedHero()]);
    if (txtDmg) txtDmg->SetText(FormatStrength(stats.Dmg));
    if (txtHp) txtHp->SetText(FormatStrength(stats.MaxHp));
    txtRateCrit->SetText(FormatPercentage(stats.RateCrit));
    txtDmgCrit->SetText(FormatPercentage(stats.DmgCrit));
    txtSpeedRotate->SetText(FormatSpeed(stats.RotateSpeed));
    txtSpeedMove->SetText(FormatSpeed(stats.SpeedMove));
    txtDmgNegate->SetText(FormatPercentage(stats.DmgNegate));
    txtLuck->SetText(FormatPercentage(stats.Luck));
}

COMPONENT(UIInforHero);
COMPONENT(HeroStats);
COMPONENT(UIInforStatHero, UIBackableView);
