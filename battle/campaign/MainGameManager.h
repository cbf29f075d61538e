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

    // Everything in the battle stands still until the hold is given back; with `time`, so does the clock of the game.
    Hold Freeze(bool time);
    // Lets the cleared level run on, so that levels won after it can be chosen.
    void GoOn() { cleared.Release(); }
    // The level is done for good: whatever happens, the run goes on with the next one, and he still has so many
    // level-ups to come.
    void KeepRun(int levelUps);
    // Won, lost or left.
    bool IsOver() const { return over; }

    float DamageTaken(const Hero& hero, const DamageData& damage) override;
    int PlayerSkin() override;
    void FreezeEnemies(const IceData& ice) override;
    void HitByNuclear(DamageData damage) override;
    void Drop(const LootData& loot, Point where, float seconds) override;
    void Looted(Player& player, const LootData& loot) override;

protected:
    void OnWake() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    void OnDieHero(const HeroDieData& death);
    void OnAcceptRevive();
    void OnSkipRevive();
    void OnSpawnBoss(Enemy&);
    void OnHideAlert(Enemy&);
    void OnLevelUp(bool);
    void OnAcceptAbility(ShowAbilityType why);
    void OnClearWave();
    void OnRunGame();
    void OnBonusStage(bool);
    void OnOpenTeleport(bool);
    void OnShowWinGame(const ZoneData&);
    Routine Introduce(HeroType hero);
    void GiveUp();
    void Lose();
    void AddStartLevels();
    // Forgets the run: its levels, gains and abilities.
    void Clear();

    bool over = false, askedForRevival = false;
    // Why the battle stands still, if it does.
    Hold starting, choosing, alert, cleared, dying, ended;
    Hold unharmed;  // the player, during an alert and after a level
};
