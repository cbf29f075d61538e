// The stars of a hero. Each star has a bonus, such as more damage. The page shows all stars as a row of icons, and as a
// list with their bonuses.
#include "content/battle/Hero.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "ui/progression/heroes/UISkin.h"

namespace {
const char* GetStarPicture(bool isReached) { return isReached ? "Star/on" : "Star/empty"; }

std::string FormatStarBonus(const StarData& star) {
    const bool isCount = star.Type == StarType::LevelMainSkill || star.Type == StarType::StartLevel;
    const float percentageFactor = isCount ? 1 : 100;
    return FormatNumber(star.Value * percentageFactor, "#.##");
}

// A star of a hero with its bonus.
struct HeroStar {
    StarData Bonus;
    bool IsReached = false;
};

std::vector<HeroStar> GetStars(const HeroEntity& hero, int reachedStarCount) {
    std::vector<HeroStar> stars;
    for (const StarData& bonus : hero.Stars) {
        const bool isReached = int(stars.size()) < reachedStarCount;
        stars.push_back({bonus, isReached});
    }
    return stars;
}
}  // namespace

std::string UIStarItem::GetBonusText(const StarData& star) {
    return Tr("Star_Desc/" + GetEnumName(star.Type), FormatStarBonus(star));
}

void UIStarItem::Set(const StarData& star, bool isReached) {
    imgIcon->SetPicture(GetStarPicture(isReached));
    txtStat->SetText(GetBonusText(star));
}

void HeroPage::ShowStars(int reachedStarCount) {
    const std::vector<HeroStar> stars = GetStars(Base::Hero[displayedId], reachedStarCount);
    FillRows(StarList(), *starPrb, stars,
             [](UIStarItem& row, const HeroStar& star) { row.Set(star.Bonus, star.IsReached); });
    FillRows(StarIcons(), *starPrefab, stars,
             [](Image& icon, const HeroStar& star) { icon.SetPicture(GetStarPicture(star.IsReached)); });
}

COMPONENT(UIStarItem);
