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

void AchievementSave::CountHeroes() {
    DicDataAchievement[AchievementType::OwnHero].Current = Save::Skin.Dictionary.size();
}

void AchievementSave::Fix() {
    for (AchievementType type : AllOf<AchievementType>()) DicDataAchievement.try_emplace(type);
    CountHeroes();
    // What was reached stays reached, whatever has become of it since.
    auto raise = [this](AchievementType type, uint64_t held) {
        uint64_t& counted = DicDataAchievement[type].Current;
        counted = std::max(counted, held);
    };
    raise(AchievementType::OwnEquipment, Save::Equipment.Dictionary.size());
    raise(AchievementType::WatchAds, Save::General.NumAdsReward);
    raise(AchievementType::Login, 1);  // his first day; each that begins counts one more
}
