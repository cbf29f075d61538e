#include "modes/shared/freeforall/FreeForAll.h"

#include "framework/Constant.h"
#include "framework/Draws.h"
#include "modes/shared/freeforall/Lobby.h"
#include "save/events/Tournament.h"

FreeForAll* FreeForAll::S() { return dynamic_cast<FreeForAll*>(SideBattle::S()); }

void FreeForAll::Init(GameMode mode, AbilityTable& abilities) {
    SideBattle::Init(mode, abilities);
    ShowsNames = true;
    UsesEquipmentSets = AllowsSummoning = PauseStopsBattle = AllowsFreezing = false;
}

std::vector<HeroPvpData> FreeForAll::CompleteOpponents(std::vector<HeroPvpData> opponents) const {
    auto wanted = size_t(GetStartPositionCount() - 1);
    while (opponents.size() < wanted) opponents.push_back(Lobby::GetHeroData(Save::Tournament.Point, opponents));
    opponents.resize(wanted);
    return opponents;
}

void FreeForAll::AddHero(Hero& hero) {
    hero.Picks.SetAbility(Constant::HeroAbilityMin + hero.Skin, 1);
    heroes.push_back(&hero);
    CalculateRank();
}

Color FreeForAll::GetMarkerColor(const Hero& hero) { return Constant::NameColors[size_t(hero.NameColor)]; }

Point FreeForAll::GetRandomStartPosition() const {
    return GetStartPosition(MathExtension::Random(0, GetStartPositionCount() - 1));
}

std::vector<Hero*> FreeForAll::GetRanking() const {
    std::vector<Hero*> ranking = heroes;
    std::ranges::stable_sort(ranking, std::greater(), &Hero::Points);
    return ranking;
}

void FreeForAll::CalculateRank() {
    int place = 0;
    for (Hero* hero : GetRanking()) {
        bool hasMoved = hero->Top != place;
        hero->Top = place;
        if (hasMoved) OnRankChanged(*hero);
        place++;
    }
}

// Revives the hero after the respawn time. Pauses with the battle, so nobody respawns after its end.
Routine FreeForAll::RespawnLater(Ref<Hero> hero) {
    for (int left = GetRespawnTime(); left > 0; left--) {
        if (hero->IsPlayer) secondsToRespawn = left;
        co_await Seconds(1);
    }
    if (hero->IsPlayer) secondsToRespawn = 0;
    if (!IsOver()) hero->Revive(0, 1);
}

void FreeForAll::OnHeroReviving(Hero& hero) {
    hero.Owner().SetWorldPosition(GetRespawnPosition(hero));
    if (auto* bot = dynamic_cast<Bot*>(&hero)) bot->RestartThinking();
}
