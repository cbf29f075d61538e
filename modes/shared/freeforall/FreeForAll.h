#pragma once
#include "framework/TimingTag.h"
#include "modes/shared/SideBattle.h"

// A timed battle between the player and several bots. Dead heroes respawn, and all heroes are ranked by points. Derived
// classes define how heroes earn points.
class FreeForAll : public SideBattle {
public:
    // Returns nullptr outside of free-for-all battles.
    static FreeForAll* GetCurrent();

    // Returns the player, followed by the bots in the order of the lobby.
    const std::vector<Hero*>& GetHeroes() const { return heroes; }
    // Returns the heroes sorted by points, highest first. Heroes with equal points keep the order of GetHeroes().
    std::vector<Hero*> GetRanking() const;
    // Returns the seconds until the player respawns, or 0 if the player is alive or the battle is over.
    int GetSecondsUntilPlayerRespawn() const { return IsOver() ? 0 : secondsToRespawn; }

    // Whether a marker at the edge of the screen points to this bot.
    virtual bool ShouldShowMarker(const Hero& bot) const { return true; }
    // Returns the color of a hero's marker. Each hero has a different color.
    static Color GetMarkerColor(const Hero& hero);
    // Returns the color of a hero's name in the ranking. By default, this is the color of the marker.
    virtual Color GetNameColor(const Hero& hero) const { return GetMarkerColor(hero); }

    void OnHeroDeathAnimationEnded(Hero& hero) override { Run(RespawnAfterDelay(&hero), TimingTag::Update); }
    void OnHeroReviving(Hero& hero) override;

protected:
    // Calls SideBattle::InitBattle() and sets the rules that all free-for-all battles share.
    void InitBattle(GameMode mode, AbilityTable& abilityTable);
    // Returns one opponent for each start position except the player's. Generates opponents if `opponents` has too few.
    std::vector<HeroPvpData> FillMissingOpponents(std::vector<HeroPvpData> opponents) const;
    void AddHeroToRanking(Hero& hero);
    int GetStartPositionCount() const { return int(posHeroes->Children().size()); }
    Point GetRandomStartPosition() const;
    // Updates the rank of all heroes.
    void CalculateRank();

    virtual void OnRankChanged(Hero& hero) {}
    // Returns the seconds until a dead hero respawns.
    virtual int GetRespawnDelay() const = 0;
    virtual Point GetRespawnPosition(const Hero& hero) const = 0;

private:
    Routine RespawnAfterDelay(Ref<Hero> hero);

    std::vector<Hero*> heroes;
    int secondsToRespawn = 0;
};
