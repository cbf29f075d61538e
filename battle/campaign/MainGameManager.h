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

    float DamageTaken(const Hero& hero, const DamageData& damage) override;
    int PlayerSkin() override;
    void HitByNuclear(DamageData damage) override;
    void Looted(Player& player, const LootData& loot) override;

    // The run is won, wherever it stands.
    void Win();

protected:
    void OnWake() override;
    void OnStart() override;
    void OnDestroy() override;
    // The hero whom this run lends to the player in place of his own, if any.
    virtual std::optional<HeroType> LentHero() const;
    // Makes the player ready for the first step.
    virtual void SetUpPlayer();
    // A run has been won.
    virtual void NoteWin() {}

private:
    // The run on this map, level after level. It ends with the last one, with the way to another map, or when the hero
    // is lost or leaves.
    Routine Course();
    Routine Announce();
    Routine Fight();
    // The battle goes on until that is so, and stops for whatever the player has to answer meanwhile.
    Routine PlayUntil(std::function<bool()> isReached);
    // The same for so long, and until nothing is left to answer.
    Routine PlayOn(float seconds);
    bool HasToAnswer() const { return player->IsDead() || player->GetRemainingLevelUp() > 0; }
    // All that he has to answer by now: whether he stands up again, and the cards of his new levels.
    Routine Answer();
    Routine ChooseCards();
    Routine AskToRevive();
    Routine Introduce();
    Routine WayOut();
    Routine Spin();
    Routine Travel();
    // Nobody is left to fight.
    void ClearField();
    // The prizes are his. Levels among them come once he has seen them.
    void Bank(const std::vector<LootData>& prizes);
    // Writes the run as it will go on: at that level, with the hero as he is.
    void Keep(int level);
    // Tells the quests how far he has come.
    void NotePassed(int levels);

    void GiveUp();
    void BeginAnew();
    void Lose();
    // Nothing is fought any more, and nothing counts. Returns what the run has come to, and forgets it: its levels,
    // gains and abilities.
    ZoneData End();
    void Clear();

    CampaignScreens* screens = nullptr;
    RoutineHandle course;
    bool isLent = false;  // the hero of this run
    bool over = false;
    int wonLevels = 0;  // of the hero, that the wheel has brought and he has not been given yet
};
