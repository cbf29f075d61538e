/*
 * Fills a stat's row with its icon and translated text, and shows either this content or the lock.
 */
#include "ui/progression/gear/UIStatItem.h"

#include "engine/device/Language.h"

namespace {
std::string FormatStatValue(const StatData& stat) {
    // The cast cuts off the fraction of these two stats, so 12.9 becomes 12, while 1.5 of another
    // stat stays 1.5.
    const bool isWholeNumber = stat.Type == Stat::Hp || stat.Type == Stat::Dmg;
    return isWholeNumber ? std::to_string(int(stat.Value)) : FormatNumber(stat.Value, "0.##");
}
}  // namespace

void UIStatItem::Set(const StatData& stat) {
    imgIcon->SetPicture("IconStat/" + GetEnumName(stat.Type));
    txtValue->SetText(Tr("Stat_Desc/" + GetEnumName(stat.Type), FormatStatValue(stat)));
    SetUnlocked(true);
}

void UIStatItem::SetUnlocked(bool isUnlocked) {
    objContent->SetActive(isUnlocked);
    objLock->SetActive(!isUnlocked);
}

COMPONENT(UIStatItem);
