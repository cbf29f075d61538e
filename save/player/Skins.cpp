// The heroes that the player owns. In stored data, an owned hero is called a skin. HeroUpgrades.cpp contains the levels
// and stars of each hero.
#include "save/player/Skins.h"

#include "content/battle/Hero.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/player/Hero.h"

SkinsSave Save::Skin;

SkinSave& SkinsSave::AddHero(int heroId) {
    SkinSave& ownedHero = Heroes()[heroId];
    ownedHero.Id = heroId;
    ownedHero.AddCopy();
    MissionManager::UpdateHeroCollectionMissions();
    On::OpenSkin.Post(heroId);
    return ownedHero;
}

SkinSave& SkinsSave::AddHeroForLaterSelection(int heroId) {
    const bool isNewHero = !FindHero(heroId);
    if (isNewHero) Newcomer = heroId;
    return AddHero(heroId);
}

void SkinsSave::SwitchFromStarterToNewHero() {
    if (Newcomer == NoNewcomer) return;
    constexpr int starterHero = 0;
    const int newHero = std::exchange(Newcomer, NoNewcomer);
    const bool usesStarterWithoutUpgrades =
        Save::Hero.SelectedHero() == starterHero && Heroes()[starterHero].Level == 0;
    if (!usesStarterWithoutUpgrades) return;
    Save::Hero.SelectHero(newHero);
    Save::Hero.ScheduleWrite();
}

SkinSave* SkinsSave::FindHero(int heroId) { return FindValue(Heroes(), heroId); }

std::vector<int> SkinsSave::GetOwnedHeroIds() const { return GetKeysFoundInTable(Heroes(), Base::Hero); }

void SkinsSave::BringUpToDate() {
    for (auto& [id, ownedHero] : Heroes()) ownedHero.RepairNumbers();
}
