#pragma once
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/titan/TitanDataHeroBattle.h"

// The titan battle: one hero is a giant against all others, and whoever fells him takes his place. The titan scores by
// beating heroes, the others by felling him. It ends once, by the clock or by giving up, and the place is paid then.
class TitanGameManager : public FreeForAll {
public:
    // The one of this battle; nothing elsewhere.
    static TitanGameManager* S();

    // Nothing before the first is drawn, and while nobody is alive.
    Hero* GetTitan() const;
    const TitanDataHeroBattle& GetDataTitan(const Hero& hero) const { return records.at(&hero); }
    // The place that was paid, from 0, once the battle is over.
    int GetPaidRank() const { return paidRank; }
    // Ends an undecided battle with the player in the last place.
    void Surrender();

    // The titan sees all his hunters; they see only him.
    bool HasMarker(const Hero& bot) const override { return bot.IsTitan || Player::S()->IsTitan; }
    Color GetNameColor(const Hero& hero) const override;
    float GetDamageTaken(const Hero& hero, const DamageData& damage) override;
    void ApplyNuclearHit(DamageData damage) override;
    void OnHeroDying(Hero& hero, Human* source) override;
    void OnHeroKilled(Hero& killer, const HeroDieData& death) override;

    bool CanSeeTarget(const Bot& bot) override;
    Point GetAttackPosition(const Bot& bot) override;
    bool CanCounterattack() override { return false; }

protected:
    void OnWake() override;
    Routine PlayBattle() override;
    int GetRespawnTime() const override { return Base::TitanConfig().ReviveTime; }
    Point GetRespawnPosition(const Hero& hero) const override;

private:
    void SpawnHeroes();
    void PickAbilitiesFor(Bot& bot);
    Routine PresentTitan(Ref<Hero> titan);
    Routine PickAbilities();
    void SetTitan(Hero& hero);
    void ProtectAll();
    void UpdateNameColors();
    Hero* GetHeroIsAlive() const;
    void OnTitanKilled(Hero& titan, Hero* killer);
    void OnHunterKilled(Hero* killer);
    void UpdatePoints(Hero& hero);
    void OnRevived(Hero& hero);
    void OnTick(int seconds) { On::TitanUpdateTimerBattle.Post(seconds); }
    void OnTimeOut();
    void GrantRewards(int rank);

    std::map<const Hero*, TitanDataHeroBattle> records;
    int paidRank = 0;
    Point roamPosition;      // where a bot who is the titan is bound for
    double roamEndTime = 0;  // and until when
};
