#pragma once
#include "modes/arena/ArenaReward.h"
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
    const ArenaReward& GetReward() const { return reward; }

    float GetDamageTaken(const Hero& hero, const DamageData& damage) override;
    void DropLoot(const LootData& loot, Point origin, const DropMotion& motion) override;
    void OnHeroKilled(Hero& killer, const HeroDieData& death) override;
    void OnHeroReviving(Hero& hero) override;
    void OnStarCollected(Hero& hero, int points) override { AddPoints(hero, points, hero.Position()); }
    void OnLootCollected(Player& player, const LootData& loot) override;
    void OnPointsEarned(Bot& bot, int points) override { AddPoints(bot, points); }

protected:
    void OnWake() override;
    Routine PlayBattle() override;
    void OnCardPicked() override;
    void OnRankChanged(Hero& hero) override;
    int GetRespawnTime() const override;
    Point GetRespawnPosition(const Hero& hero) const override;

private:
    void SpawnHeroes();
    Routine AutoKillBots();
    void DecideUnseenFight();
    void OnKillEnemy(const EnemyDieData& death);
    // Where it is given, the player sees the number there.
    void AddPoints(Hero& hero, int points, std::optional<Point> position = {});
    void DropStars(Point position, int points);
    void EndCDTime();
    Routine ShowTimeUp();

    ArenaReward reward;
};
