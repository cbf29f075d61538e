#pragma once
#include "modes/arena/ArenaReward.h"
#include "modes/shared/freeforall/FreeForAll.h"

struct EnemyDieData;

// The arena, in which the player and several bots fight each other and waves of monsters. Heroes earn points for kills
// and lose points when they die. When the time is up, the player receives rewards and a ranked result. If the player
// leaves earlier, the menu applies a penalty.
class PvpGameManager : public FreeForAll {
public:
    const Template* txtExp = nullptr;  // animated text with the points that the player earns
    FIELDS_AFTER(SideBattle, txtExp)

    // Returns nullptr outside of the arena.
    static PvpGameManager* GetCurrent();
    static PvpGameManager* S() { return GetCurrent(); }

    // Returns the rewards of the match. Valid only after the time is up.
    const ArenaReward& GetReward() const { return reward; }

    float GetDamageTaken(const Hero& hero, const DamageData& damage) override;
    void DropLoot(const LootData& loot, Point origin, const DropMotion& motion) override;
    void OnHeroKilled(Hero& killer, const HeroDieData& death) override;
    void OnHeroReviving(Hero& hero) override;
    void OnStarCollected(Hero& hero, int points) override { AddAndShowPoints(hero, points, hero.Position()); }
    void OnLootCollected(Player& player, const LootData& loot) override;
    void OnPointsEarned(Bot& bot, int points) override { AddPoints(bot, points); }

protected:
    void OnWake() override;
    Routine PlayBattle() override;
    void OnCardPicked() override;
    void OnRankChanged(Hero& hero) override;
    int GetRespawnDelay() const override;
    Point GetRespawnPosition(const Hero& hero) const override;

private:
    // Saves that a match is running. If the game closes during the match, the menu finds this mark at the next start
    // and applies a penalty.
    void MarkMatchAsStarted();
    void MarkMatchAsCompleted();
    void SpawnHeroes();
    // Spawn a hero at one of the start positions, which also determines the color of the hero's name.
    void SpawnPlayerHero(int startPositionIndex);
    void SpawnOpponent(const HeroPvpData& opponent, int startPositionIndex);
    std::vector<int> GetShuffledPositionIndices() const;
    Routine OfferStartAbilities();
    void StartFight();
    Routine SimulateBotFights();
    void SimulateOffScreenBotFight();
    Point GetStartPositionFarthestFrom(Point origin) const;
    void OnEnemyKilled(const EnemyDieData& death);
    void DropHealthPickup(Point position);
    void AddPoints(Hero& hero, int points);
    // Adds points to a hero. If the hero is the player, shows the number of points at `textPosition`.
    void AddAndShowPoints(Hero& hero, int points, Point textPosition);
    void DropStars(Point position, int totalPoints);
    void OnTimeUp();
    void EndCDTime() { OnTimeUp(); }
    void RemoveMonsters();
    void GrantRewards(int playerRank);
    void PostResultEvents(int playerRank);
    Routine ShowTimeUp(int playerRank);

    ArenaReward reward;
};
