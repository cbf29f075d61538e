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
    const std::vector<Hero*>& Heroes() const { return heroes; }
    // The leader first. Of two with equal points, the one who comes first in Heroes is ahead.
    std::vector<Hero*> Ranking() const;
    // Whole seconds until the fallen player is back; 0 while nobody waits for that.
    int SecondsToReturn() const { return IsOver() ? 0 : secondsToReturn; }

    // Whether a marker shows the player the way to that bot.
    virtual bool IsMarked(const Hero& bot) const { return true; }
    // Each hero has one of his own: that of his marker.
    static Color OwnColorOf(const Hero& hero);
    // Of his name in the ranking; by default his own.
    virtual Color ColorOf(const Hero& hero) const { return OwnColorOf(hero); }

    void HeroVanished(Hero& hero) override { Run(Absence(&hero), TimingTag::Update); }
    void HeroReturns(Hero& hero) override;

protected:
    // As SideBattle's, with the rules that both battles have.
    void Wake(GameMode mode, AbilityTable& abilities);
    // One for each bot's place: those whom the lobby has found, and as many more as are missing.
    std::vector<HeroPvpData> Rivals(std::vector<HeroPvpData> found) const;
    // From now on he is ranked. Whatever his stars, his own ability begins at level 1; its head start stays.
    void Enter(Hero& hero);
    int Places() const { return int(posHeroes->Children().size()); }
    Point AnyPlace() const;
    // Gives everybody the place that his points deserve.
    void CalculateRank();

    virtual void OnNewPlace(Hero& hero) {}
    // How many seconds the fallen stay away, and where they come back.
    virtual int RespawnTime() const = 0;
    virtual Point PlaceOfReturn(const Hero& hero) const = 0;

private:
    Routine Absence(Ref<Hero> hero);

    std::vector<Hero*> heroes;
    int secondsToReturn = 0;
};
