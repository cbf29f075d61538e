#include "save/quests/Achievement.h"

#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Skins.h"

AchievementSave Save::Achievement;

void AchievementSave::Accept(AchievementType claimedAchievement) {
    DicDataAchievement[claimedAchievement].Index++;
    DicDataAchievement[claimedAchievement].IsLoot = false;
}

void AchievementSave::UseCurrency(CurrencyType currency, int64_t spentAmount) {
    auto count = [&](AchievementType achievement) {
        uint64_t& spent = DicDataAchievement[achievement].Current;
        spent = uint64_t(std::max<int64_t>(int64_t(spent) + spentAmount, 0));
    };
    if (currency == CurrencyType::Coin) count(AchievementType::UseCoin);
    if (currency == CurrencyType::Diamond) count(AchievementType::UseDiamond);
}

void AchievementSave::UpdateOwnedHeroCount() {
    DicDataAchievement[AchievementType::OwnHero].Current = Save::Skin.Dictionary.size();
}

void AchievementSave::Fix() {
    for (AchievementType type : GetEnumValues<AchievementType>()) DicDataAchievement.try_emplace(type);
    UpdateOwnedHeroCount();
    // Achievements never lose progress, even if the player owns fewer items now.
    auto setMinimum = [this](AchievementType type, uint64_t amount) {
        uint64_t& counted = DicDataAchievement[type].Current;
        counted = std::max(counted, amount);
    };
    setMinimum(AchievementType::OwnEquipment, Save::Equipment.Dictionary.size());
    setMinimum(AchievementType::WatchAds, Save::General.NumAdsReward);
    // Counts the first login. NextDay() counts all others.
    setMinimum(AchievementType::Login, 1);
}
