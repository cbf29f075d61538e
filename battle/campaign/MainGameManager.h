#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/battle/Hero.h"
#include "framework/Events.h"

// One battle of the campaign: from the first step to the win, the loss or the way out. Events that are played level by
// level build on it.
class MainGameManager : public BattleRules {
public:
    Player* player = nullptr;
    FIELDS(player)

    // The one of this battle; nothing elsewhere.
    static MainGameManager* S();

    // Tells the quests that the level that is on has been passed.
    void CheckPassLevel();
    // Won, lost or left.
    bool IsOver() const { return over; }

    float DamageTaken(const Hero& hero, const DamageData& damage) override;
    int PlayerSkin() override;
    void FreezeEnemies(const IceData& ice) override;
    void HitByNuclear(DamageData damage) override;
    void Drop(const LootData& loot, Point where, float seconds) override;
    void Toss(const LootData& loot, Point from, const Hop& hop) override;
    void Looted(Player& player, const LootData& loot) override;

protected:
    void OnWake() override;
    void OnStart() override;
    void OnDestroy() override;
    // The hero whom this run lends to the player in place of his own, if any.
    virtual std::optional<HeroType> LentHero() const;
    // Makes the player ready for the first step.
    virtual void SetUpPlayer();

private:
    void OnDieHero(const HeroDieData& death);
    void OnAcceptRevive();
    void OnSkipRevive();
    void OnLevelUp(bool);
    void OnAcceptAbility(ShowAbilityType why);
    void OnRunGame();
    Routine Introduce(HeroType hero);
    void GiveUp();
    void Lose();
    void Win();
    // Nothing is fought any more.
    void End();
    void AddStartLevels();
    // Forgets the run: its levels, gains and abilities.
    void Clear();

    bool over = false, askedForRevival = false;
    // Why the battle stands still, if it does.
    Hold starting, choosing, dying, ended;
};
