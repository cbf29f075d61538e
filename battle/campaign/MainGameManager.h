#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/battle/Hero.h"
#include "framework/Events.h"
#include "save/run/Zone.h"

class CampaignScreens;

// Controls a campaign battle from start to end. The modes of seasonal events that have levels derive from this class.
// Course.cpp contains the routines of the run, RunEnd.cpp its end, and CollectedLoot.cpp what collected items do.
class MainGameManager : public BattleRules {
public:
    Player* player = nullptr;
    FIELDS(player)

    float GetDamageTaken(const Hero& hero, const DamageData& damage) override;
    int GetPlayerSkin() override;
    void ApplyNuclearExplosion(DamageData damage) override;
    void OnLootCollected(Player& player, const LootData& loot) override;

    // Ends the run as won, regardless of the current level.
    void WinRun();

protected:
    void OnWake() override;
    void OnStart() override;
    void OnDestroy() override;
    // Returns the hero that this run lends to the player, or nullopt.
    virtual std::optional<HeroType> FindTrialHero() const;
    // Prepares the player's hero for the battle.
    virtual void SetUpPlayer();
    // Called when the run has been won.
    virtual void OnRunWon() {}

private:
    void RestoreOrLearnAbilities();
    void OnWaveStarted();
    // Plays the levels on this map until the run is won. A defeat or a change of the map stops this routine.
    Routine PlayLevelsUntilVictory();
    // Rewards the player for the completed level. Loads another map if the next level needs one.
    Routine MoveToNextLevel();
    Routine PrepareLevel();
    Routine PrepareFirstLevel();
    Routine PrepareLevelAfterFirst();
    Routine OfferFirstCards();
    Routine PlayLevel();
    Routine ReviveHeroAfterMission();
    Routine CollectEliteLootAndOfferCards();
    Routine OfferLastCardsOfLevel();
    // Continues the battle until `condition` is true. Pauses it whenever the player has to make a choice.
    Routine ContinueBattleUntil(std::function<bool()> condition);
    // Continues the battle for `duration` seconds. Waits longer if the player still has to make choices.
    Routine ContinueBattleFor(float duration);
    bool HasPendingChoice() const { return player->IsDead() || player->GetRemainingLevelUp() > 0; }
    // Offers a revival if the hero is dead, and cards for all pending level-ups.
    Routine OfferRevivalAndCards();
    // Celebrates the level-up, and then offers the cards of all pending level-ups.
    Routine OfferLevelUpCards();
    Routine CelebrateLevelUp();
    Routine ReviveHeroOrLoseRun();
    bool HasFreeRevival() const;
    Routine ReviveForFree();
    Routine OfferRevivalForAd();
    Routine ReviveForAd();
    // Revives the hero and waits until the hero is alive again.
    Routine ReviveHero(float delay, float healthFraction);
    Routine IntroduceTrialHero();
    // Updates the quests. If the last level has a boss, also waits until the player leaves through the portal.
    Routine CompleteFinalLevel();
    void SaveVictory();
    Routine LeaveThroughPortal();
    Routine OpenEventPortalAndWait();
    Routine RunBonusStage();
    Routine OfferLuckyWheel();
    void GrantAndSavePrizesBeforeSpin(const std::vector<LootData>& prizes);
    Routine CollectRemainingLoot();
    Routine LoadNextMap();
    Routine WaitUntilSceneIsReplaced();
    // Removes all enemies and their loot.
    void RemoveEnemiesAndLoot();
    // Grants the prizes of the wheel. Hero levels among them are applied after the animation.
    void GrantWheelPrizes(const std::vector<LootData>& prizes);
    // Saves the run with `nextLevel` as the next level to play, and the current state of the hero. Also updates the
    // quests.
    void SaveRunAndQuests(int nextLevel);
    // Updates the quests with the number of completed levels.
    void UpdateLevelQuests(int completedLevelCount);

    void AbandonRun();
    void LoseRun();
    // Stops the battle and the routine of the run permanently. Returns the data of the run and clears it.
    ZoneData EndRun();
    // Clears the data of the run. If this is a campaign run, also clears the saved run.
    void DeleteRunData();

    CampaignScreens* screens = nullptr;
    RoutineHandle runRoutine;
    // The hero that this run lends to the player. Stored, because FindTrialHero() changes when the zone is completed.
    std::optional<HeroType> trialHero;
    bool isOver = false;
    int pendingHeroLevels = 0;  // hero levels won at the wheel but not yet applied
};
