#pragma once
#include "modes/arena/ArenaPay.h"
#include "modes/shared/freeforall/FreeForAll.h"

struct EnemyDieData;

// The arena: all against all among waves of monsters. Monsters and heroes bring points, and a beaten hero loses a part
// of his own. When the time is up the place is paid and booked as a ranked battle; whoever leaves before that is marked
// for the menu's penalty.
class PvpGameManager : public FreeForAll {
public:
    const Template* txtExp = nullptr;  // the number that rises where the player has gained points
    FIELDS_AFTER(SideBattle, txtExp)

    // The one of this battle; nothing elsewhere.
    static PvpGameManager* S();

    // What the match has brought, once the time is up.
    const ArenaPay& Pay() const { return pay; }

    float DamageTaken(const Hero& hero, const DamageData& damage) override;
    void Drop(const LootData& loot, Point from, const Hop& hop) override;
    void HeroKilled(Hero& killer, const HeroDieData& death) override;
    void HeroReturns(Hero& hero) override;
    void StarTaken(Hero& hero, int points) override { Award(hero, points, hero.Position()); }
    void Looted(Player& player, const LootData& loot) override;
    void Earned(Bot& bot, int points) override { Award(bot, points); }

protected:
    void OnWake() override;
    Routine Course() override;
    void OnPicked() override;
    void OnNewPlace(Hero& hero) override;
    int RespawnTime() const override;
    Point PlaceOfReturn(const Hero& hero) const override;

private:
    void BringHeroes();
    Routine AutoKillBots();
    void SettleUnseenFight();
    void OnKillEnemy(const EnemyDieData& death);
    // Where it is given, the player sees the number there.
    void Award(Hero& hero, int points, std::optional<Point> where = {});
    void DropStar(Point where, int points);
    void EndCDTime();
    Routine ShowTimeUp();

    ArenaPay pay;
};
