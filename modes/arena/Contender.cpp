#include "modes/arena/Contender.h"

#include "content/battle/LevelUp.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "ui/battle/hud/UIAbilityHud.h"

COMPONENT(Contender)

void Contender::IncreasePoint(int points) {
    Hero& hero = GetHero();
    hero.Points += points;
    hero.Progress += points;
    int needed = Base::LevelUp[hero.Level].Exp;
    if (hero.Progress < needed || hero.Level + 1 >= int(Base::LevelUp.size())) return;
    hero.Progress -= needed;
    hero.Level++;
    highestLevel = std::max(highestLevel, hero.Level);
    UpdateGiantPvp();
    LevelledUp();
}

void Contender::DecreasePoint(int points) {
    Hero& hero = GetHero();
    hero.Points -= points;
    hero.Progress -= points;
    if (hero.Progress >= 0 || hero.Level == 0) return;
    hero.Level--;
    hero.Progress += Base::LevelUp[hero.Level].Exp;
    UpdateGiantPvp();
}

void Contender::StartLearningAbilities(UIAbilityHud& abilityHud) {
    Run(LearnAbilitiesOnLevelUp(&abilityHud), TimingTag::Update);
}

Routine Contender::LearnAbilitiesOnLevelUp(UIAbilityHud* abilityHud) {
    for (int learntCount = 0;; learntCount++) {
        co_await Until([this, learntCount] { return highestLevel > learntCount; });
        co_await abilityHud->SpinRoulette();
        int ability = MathExtension::Random(Base::LevelUp[GetHero().Level].Ability);
        GetHero().Picks.AcceptAbility(ability);
        co_await abilityHud->ShowLearntAbility(ability);
        On::LevelUpComplete.Post();
    }
}

// Updates the size and the blade speed of the hero for the current level.
void Contender::UpdateGiantPvp() {
    Hero& hero = GetHero();
    auto level = float(hero.Level);
    sizeBoost = hero.IncreaseSize(Tuning().ScaleGiantPvp * level);
    rotationBoost = hero.RotateSpeed.AddTemporarily(hero.RotateSpeed.Base * Tuning().RotateSpeedGiantPvp * level);
}

const TopPvPEntity& Contender::GetRankBonus() const {
    static const TopPvPEntity none;
    const TopPvPEntity* bonus = Base::TopPvP.Find(GetHero().Top);
    return bonus ? *bonus : none;
}

void Contender::UpdateSpeedBonus() {
    MoveSpeed& speed = GetHero().SpeedMove;
    speedBoost = speed.AddBoost(speed.Base * GetRankBonus().BonusSpeed);
}
