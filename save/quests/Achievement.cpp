#include "save/quests/Achievement.h"

#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Skins.h"

AchievementSave Save::Achievement;

void AchievementSave::Accept(AchievementType type) {
    DicDataAchievement[type].Index++;
    DicDataAchievement[type].IsLoot = false;
}

void AchievementSave::UseCurrency(CurrencyType type, uint64_t amount) {
    if (type == CurrencyType::Coin) Add(AchievementType::UseCoin, amount);
    if (type == CurrencyType::Diamond) Add(AchievementType::UseDiamond, amount);
}

void AchievementSave::Fix() {
    for (AchievementType type : AllOf<AchievementType>()) DicDataAchievement.try_emplace(type);
    DicDataAchievement[AchievementType::OwnEquipment].Current = Save::Equipment.Dictionary.size();
    DicDataAchievement[AchievementType::OwnHero].Current = Save::Skin.Dictionary.size();
    DicDataAchievement[AchievementType::WatchAds].Current = Save::General.NumAdsReward;
}
