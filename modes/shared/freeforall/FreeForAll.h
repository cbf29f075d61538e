#pragma once
#include "framework/TimingTag.h"
#include "modes/shared/SideBattle.h"

// A battle of the player and the lobby's bots against the clock: whoever falls comes back, and all are ranked by their
// points. The arena and the titan battle say where the points come from.
class FreeForAll : public SideBattle {
public:
    // The one of this battle; nothing elsewhere.
    static FreeForAll* S();

    // The player first, then the bots as the lobby showed them.
    const std::vector<Hero*>& GetHeroes() const { return heroes; }
    // The leader first. Of two with equal points, the one who comes first in Heroes is ahead.
    std::vector<Hero*> GetRanking() const;
    // Whole seconds until the fallen player is back; 0 while nobody waits for that.
    int GetSecondsToRespawn() const { return IsOver() ? 0 : secondsToRespawn; }

    // Whether a marker shows the player the way to that bot.
    virtual bool HasMarker(const Hero& bot) const { return true; }
    // Each hero has one of his own: that of his marker.
    static Color GetMarkerColor(const Hero& hero);
    // Of his name in the ranking; by default his own.
    virtual Color GetNameColor(const Hero& hero) const { return GetMarkerColor(hero); }

    void OnHeroDeathPlayed(Hero& hero) override { Run(RespawnLater(&hero), TimingTag::Update); }
    void OnHeroReviving(Hero& hero) override;

protected:
    // As SideBattle's, with the rules that both battles have.
    void Init(GameMode mode, AbilityTable& abilities);
    // One for each bot's place: those whom the lobby has found, and as many more as are missing.
    std::vector<HeroPvpData> CompleteOpponents(std::vector<HeroPvpData> opponents) const;
    // From now on he is ranked. Whatever his stars, his own ability begins at level 1; its head start stays.
    void AddHero(Hero& hero);
    int GetStartPositionCount() const { return int(posHeroes->Children().size()); }
    Point GetRandomStartPosition() const;
    // Gives everybody the place that his points deserve.
    void CalculateRank();

    virtual void OnRankChanged(Hero& hero) {}
    // How many seconds the fallen stay away, and where they come back.
    virtual int GetRespawnTime() const = 0;
    virtual Point GetRespawnPosition(const Hero& hero) const = 0;

private:
    Routine RespawnLater(Ref<Hero> hero);

    std::vector<Hero*> heroes;
    int secondsToRespawn = 0;
};
