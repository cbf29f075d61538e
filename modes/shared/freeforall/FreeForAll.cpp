#include "modes/shared/freeforall/FreeForAll.h"

#include "framework/Constant.h"
#include "framework/Draws.h"
#include "modes/shared/freeforall/Lobby.h"
#include "save/events/Tournament.h"

FreeForAll* FreeForAll::S() { return dynamic_cast<FreeForAll*>(SideBattle::S()); }

void FreeForAll::Wake(GameMode mode, AbilityTable& abilities) {
    SideBattle::Wake(mode, abilities);
    ShowsNames = true;
    SetsCount = EnemiesCallOthers = PauseStopsBattle = FrostHolds = false;
}

std::vector<HeroPvpData> FreeForAll::Rivals(std::vector<HeroPvpData> found) const {
    auto wanted = size_t(Places() - 1);
    while (found.size() < wanted) found.push_back(Lobby::GetHeroData(Save::Tournament.Point, found));
    found.resize(wanted);
    return found;
}

void FreeForAll::Enter(Hero& hero) {
    hero.Picks.SetAbility(Constant::HeroAbilityMin + hero.Skin, 1);
    heroes.push_back(&hero);
    CalculateRank();
}

Color FreeForAll::OwnColorOf(const Hero& hero) { return Constant::NameColors[size_t(hero.NameColor)]; }

Point FreeForAll::AnyPlace() const { return PlaceOf(MathExtension::Random(0, Places() - 1)); }

std::vector<Hero*> FreeForAll::Ranking() const {
    std::vector<Hero*> ranking = heroes;
    std::ranges::stable_sort(ranking, std::greater(), &Hero::Points);
    return ranking;
}

void FreeForAll::CalculateRank() {
    int place = 0;
    for (Hero* hero : Ranking()) {
        bool hasMoved = hero->Top != place;
        hero->Top = place;
        if (hasMoved) OnNewPlace(*hero);
        place++;
    }
}

// It stands still with the battle, so nobody comes back after the end.
Routine FreeForAll::Absence(Ref<Hero> hero) {
    for (int left = RespawnTime(); left > 0; left--) {
        if (hero->IsPlayer) secondsToReturn = left;
        co_await Seconds(1);
    }
    if (hero->IsPlayer) secondsToReturn = 0;
    if (!IsOver()) hero->Revive(0, 1);
}

void FreeForAll::HeroReturns(Hero& hero) {
    hero.Owner().SetWorldPosition(PlaceOfReturn(hero));
    if (auto* bot = dynamic_cast<Bot*>(&hero)) bot->Rethink();
}
