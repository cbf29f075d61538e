#include "ui/progression/gear/UIStatItem.h"

#include "engine/device/Language.h"

void UIStatItem::Set(const StatData& stat) {
    bool isWhole = stat.Type == Stat::Hp || stat.Type == Stat::Dmg;
    imgIcon->SetPicture("IconStat/" + GetEnumName(stat.Type));
    txtValue->SetText(Tr("Stat_Desc/" + GetEnumName(stat.Type),
                         isWhole ? std::to_string(int(stat.Value)) : FormatNumber(stat.Value, "0.##")));
    SetUnlocked(true);
}

void UIStatItem::SetUnlocked(bool isUnlocked) {
    objContent->SetActive(isUnlocked);
    objLock->SetActive(!isUnlocked);
}

COMPONENT(UIStatItem)
