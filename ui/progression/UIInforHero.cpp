#include "ui/progression/UIInforHero.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "save/Search.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/Strength.h"

void UIInforHero::Redraw() {
    for (size_t slot = 0; slot < items.size(); slot++) {
        int* equippedId = FindValue(Save::Hero.Equipments, EquipmentType(slot));
        items[slot]->Set(equippedId ? *equippedId : -1);
    }
    auto* hero = Save::Skin.FindHero(Save::Hero.Skin);
    txtLevel->SetTerm("Lv.{0}", {hero ? hero->Level : 0});
    txtPower->SetText(Tr("Power") + ": " + std::to_string(Save::Hero.Power));
    txtHp->SetText(MathExtension::Show(DamageUtils::GetMaxHpHero()));
    txtDmg->SetText(MathExtension::Show(DamageUtils::GetDamageHero()));
}

void UIInforHero::ShowInfor() { GetPanel<UIInforStatHero>().Show(); }

void UIInforStatHero::Show() {
    auto stats = DamageUtils::GetHeroBattleStats(Base::Hero[Save::Hero.Skin]);
    auto formatStat = [](float value) {
        return value < 1000 ? MathExtension::Show(value) : std::to_string(int(value));
    };
    txtDmg->SetText(formatStat(stats.Dmg));
    txtHp->SetText(formatStat(stats.MaxHp));
    txtRateCrit->SetText(Format("{0:0.##}%", stats.RateCrit));
    txtDmgCrit->SetText(Format("{0:0.##}%", stats.DmgCrit));
    txtSpeedRotate->SetText(Format("{0:0.##}m/s", stats.RotateSpeed));
    txtSpeedMove->SetText(Format("{0:0.##}m/s", stats.SpeedMove));
    txtDmgNegate->SetText(Format("{0:0.##}%", stats.DmgNegate));
    txtLuck->SetText(Format("{0:0.##}%", stats.Luck));
    UIBackableView::Show();
}

COMPONENT(UIInforHero)
COMPONENT(UIInforStatHero, UIBackableView)
