#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/battle/Hero.h"
#include "framework/Events.h"
#include "save/run/Zone.h"

class CampaignScreens;

// One battle of the campaign: from the first step to the win, the loss or the way out. Events that are played level by
// level build on it. Course.cpp tells what happens from top to bottom; the rest stands in MainGameManager.cpp.
class MainGameManager : public BattleRules {
public:
    Player* player = nullptr;
    FIELDS(player)

    float GetDamageTaken(const Hero& hero, const DamageData& damage) override;
    int GetPlayerSkin() override;
    void ApplyNuclearHit(DamageData damage) override;
    void OnLootCollected(Player& player, const LootData& loot) override;

    // The run is won, wherever it stands.
    void WinRun();

protected:
    void OnWake() override;
    void OnStart() override;
    void OnDestroy() override;
    // The hero whom this run lends to the player in place of his own, if any.
    virtual std::optional<HeroType> FindLentHero() const;
    // Makes the player ready for the first step.
    virtual void SetUpPlayer();
    // A run has been won.
    virtual void OnRunWon() {}

private:
    // The run on this map, level after level. It ends with the last one, with the way to another map, or when the hero
    // is lost or leaves.
    Routine PlayRun();
    Routine AnnounceLevel();
    Routine PlayLevel();
    // The battle goes on until that is so, and stops for whatever the player has to answer meanwhile.
    Routine PlayUntil(std::function<bool()> condition);
    // The same for so long, and until nothing is left to answer.
    Routine PlayFor(float duration);
    bool HasPendingChoice() const { return player->IsDead() || player->GetRemainingLevelUp() > 0; }
    // All that he has to answer by now: whether he stands up again, and the cards of his new levels.
    Routine OfferPendingChoices();
    Routine ChooseCards();
    Routine OfferRevival();
    Routine IntroduceLentHero();
    Routine LeaveZone();
    Routine SpinWheel();
    Routine ChangeMap();
    // Nobody is left to fight.
    void RemoveEnemiesAndLoot();
    // The prizes are his. Levels among them come once he has seen them.
    void GrantPrizes(const std::vector<LootData>& prizes);
    // Writes the run as it will go on: at that level, with the hero as he is.
    void SaveRun(int level);
    // Tells the quests how far he has come.
    void CountPassedLevels(int levels);

    void AbandonRun();
    void RestartRun();
    void LoseRun();
    // Nothing is fought any more, and nothing counts. Returns what the run has come to, and forgets it: its levels,
    // gains and abilities.
    ZoneData EndRun();
    void ClearRun();

    CampaignScreens* screens = nullptr;
    RoutineHandle runRoutine;
    bool isLent = false;  // the hero of this run
    bool isOver = false;
    int pendingHeroLevels = 0;  // of the hero, that the wheel has brought and he has not been given yet
};
