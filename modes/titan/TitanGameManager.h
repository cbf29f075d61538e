#pragma once
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/titan/TitanDataHeroBattle.h"

// A battle in which one hero is a giant titan and fights against all others. The hero that kills the titan becomes the
// next titan. The titan scores by killing heroes, and the other heroes score by killing the titan.
class TitanGameManager : public FreeForAll {
public:
    // Returns nullptr outside of titan battles.
    static TitanGameManager* GetCurrent();
    static TitanGameManager* S() { return GetCurrent(); }

    // Returns nullptr before the first titan has been chosen and while all heroes are dead.
    Hero* GetTitan() const;
    const TitanDataHeroBattle& GetDataTitan(const Hero& hero) const { return records.at(&hero); }
    // Returns the rank for which the player was rewarded, counted from 0. Valid only after the battle.
    int GetPlayerFinalRank() const { return rewardedRank; }
    // Ends a running battle. The player gets the last rank.
    void Surrender();

    // Whether the player sees a marker for this bot. If the player is the titan, all bots have a marker. Otherwise,
    // only the titan has a marker.
    bool ShouldShowMarker(const Hero& bot) const override { return bot.IsTitan || GetPlayer()->IsTitan; }
    Color GetNameColor(const Hero& hero) const override;
    float GetDamageTaken(const Hero& hero, const DamageData& damage) override;
    void ApplyNuclearExplosion(DamageData damage) override;
    void OnHeroDying(Hero& hero, Human* source) override;
    void OnHeroKilled(Hero& killer, const HeroDieData& death) override;

    bool CanSeeTarget(const Bot& bot) override;
    Point GetAttackPosition(const Bot& bot) override;
    bool CanCounterattack() override { return false; }

protected:
    void OnWake() override;
    Routine PlayBattle() override;
    int GetRespawnDelay() const override { return Base::TitanConfig().ReviveTime; }
    Point GetRespawnPosition(const Hero& hero) const override;

private:
    // Lets the player pick abilities and introduces the first titan. Nobody can move during this time.
    Routine PrepareBattle();
    void SpawnHeroes();
    void SpawnPlayerHero();
    void SpawnOpponents();
    void SpawnOpponent(const HeroPvpData& opponent, int startPositionIndex);
    void PickRandomAbilities(Bot& bot);
    Routine FocusCameraOnTitan(Ref<Hero> titan);
    Routine OfferAbilitiesToPlayer();
    // Shows sometimes that the other players are still choosing, if the player has picked quickly.
    Routine SimulateSlowerOpponents();
    Routine IntroduceFirstTitan();
    void SetTitan(Hero& hero);
    // Shows the player's enemies in red.
    void ColorNamesAboveHeroes(const Hero& titan);
    // Protects all living heroes from damage for a few seconds.
    void ProtectLivingHeroes();
    Hero* PickRandomLivingHero() const;
    Hero* GetHeroIsAlive() const { return PickRandomLivingHero(); }
    void OnTitanKilled(Hero& titan, Hero* killer);
    void CountKilledTitan(Hero& killer);
    void OnOrdinaryHeroKilled(Hero* killer);
    void CountKillByTitan(Hero& titan);
    void ChooseRoamPosition();
    void UpdatePoints(Hero& hero);
    void OnHeroRevived(Hero& hero);
    void OnClockTick(int secondsLeft) { On::TitanUpdateTimerBattle.Post(secondsLeft); }
    void OnTimeUp();
    void EndBattle(int playerRank);

    std::map<const Hero*, TitanDataHeroBattle> records;
    int rewardedRank = 0;
    Point roamPosition;      // destination of a bot titan
    double roamEndTime = 0;  // time at which a bot titan chooses a new destination
};
