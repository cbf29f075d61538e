#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "framework/Events.h"

// One battle of the campaign, or of an event that is played on its maps: from the first step to the win, the loss or
// the way out.
class MainGameManager : public BattleRules {
public:
    Player* player = nullptr;
    FIELDS(player)

    // The one of this battle; nothing elsewhere.
    static MainGameManager* S();

    // Tells the quests that the level that is on has been passed; the levels of events do not count.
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
