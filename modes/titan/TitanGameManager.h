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
    int PaidPlace() const { return paidPlace; }
    // Ends an undecided battle with the player in the last place.
    void GiveUp();

    // The titan sees all his hunters; they see only him.
    bool IsMarked(const Hero& bot) const override { return bot.IsTitan || Player::S()->IsTitan; }
    Color ColorOf(const Hero& hero) const override;
    float DamageTaken(const Hero& hero, const DamageData& damage) override;
    void HitByNuclear(DamageData damage) override;
    void HeroFalls(Hero& hero, Human* source) override;
    void HeroKilled(Hero& killer, const HeroDieData& death) override;

    bool Sees(const Bot& bot) override;
    Point AttackGoal(const Bot& bot) override;
    bool TurnsRound() override { return false; }

protected:
    void OnWake() override;
    Routine Course() override;
    int RespawnTime() const override { return Base::TitanConfig().ReviveTime; }
    Point PlaceOfReturn(const Hero& hero) const override;

private:
    void BringHeroes();
    void PickFor(Bot& bot);
    Routine Present(Ref<Hero> titan);
    Routine PickAbilities();
    void SetTitan(Hero& hero);
    void ProtectAll();
    void ColorNames();
    Hero* GetHeroIsAlive() const;
    void TitanFalls(Hero& titan, Hero* killer);
    void HunterFalls(Hero* killer);
    void Score(Hero& hero);
    void OnRevived(Hero& hero);
    void OnTick(int seconds) { On::TitanUpdateTimerBattle.Post(seconds); }
    void OnTimeOut();
    void Pay(int place);

    std::map<const Hero*, TitanDataHeroBattle> records;
    int paidPlace = 0;
    Point stroll;          // where a bot who is the titan is bound for
    double strollEnd = 0;  // and until when
};
