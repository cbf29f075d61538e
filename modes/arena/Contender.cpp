#include "modes/arena/Contender.h"

#include "content/battle/LevelUp.h"
#include "save/Tuning.h"

COMPONENT(Contender)

void Contender::IncreasePoint(int points) {
    Hero& hero = Who();
    hero.Points += points;
    hero.Progress += points;
    int needed = Base::LevelUp[hero.Level].Exp;
    if (hero.Progress < needed || hero.Level + 1 >= int(Base::LevelUp.size())) return;
    hero.Progress -= needed;
    hero.Level++;
    UpdateGiantPvp();
    LevelledUp();
}

void Contender::DecreasePoint(int points) {
    Hero& hero = Who();
    hero.Points -= points;
    hero.Progress -= points;
    if (hero.Progress >= 0 || hero.Level == 0) return;
    hero.Level--;
    hero.Progress += Base::LevelUp[hero.Level].Exp;
    UpdateGiantPvp();
}

void Contender::UpdateGiantPvp() {
    Hero& hero = Who();
    auto level = float(hero.Level);
    bigger = hero.Grow(Tuning().ScaleGiantPvp * level);
    whirling = hero.RotateSpeed.Add(hero.RotateSpeed.Base * Tuning().RotateSpeedGiantPvp * level);
}

const TopPvPEntity& Contender::Bonus() const {
    static const TopPvPEntity none;
    const TopPvPEntity* place = Base::TopPvP.Find(Who().Top);
    return place ? *place : none;
}

void Contender::UpdateSpeed() { faster = Who().SpeedMove.Boost(Who().SpeedMove.Base * Bonus().BonusSpeed); }
