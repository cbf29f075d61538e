#include "modes/arena/Contender.h"

#include "content/battle/LevelUp.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "ui/battle/hud/UIAbilityHud.h"

COMPONENT(Contender);

void Contender::IncreasePoint(int points) {
    Hero& hero = GetHero();
    hero.Points += points;
    hero.Progress += points;
    const int requiredProgress = Base::LevelUp[hero.Level].Exp;
    const bool hasMaxLevel = hero.Level + 1 >= int(Base::LevelUp.size());
    if (hasMaxLevel || hero.Progress < requiredProgress) return;
    hero.Progress -= requiredProgress;
    hero.Level++;
    highestLevel = std::max(highestLevel, hero.Level);
    UpdateGiantPvp();
    LevelledUp();
}

void Contender::DecreasePoint(int points) {
    Hero& hero = GetHero();
    hero.Points -= points;
    hero.Progress -= points;
    const bool losesLevel = hero.Progress < 0 && hero.Level > 0;
    if (!losesLevel) return;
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
        const int abilityIndex = MathExtension::Random(Base::LevelUp[GetHero().Level].Ability);
        GetHero().LearntAbilities.AcceptAbility(abilityIndex);
        co_await abilityHud->ShowLearntAbility(abilityIndex);
        On::LevelUpComplete.Post();
    }
}

// Updates the size and the blade speed of the hero for the current level.
void Contender::UpdateGiantPvp() {
    Hero& hero = GetHero();
    const float level = float(hero.Level);
    const float sizeIncrease = Tuning().ScaleGiantPvp * level;
    const float rotationSpeedIncrease = hero.RotateSpeed.Base * Tuning().RotateSpeedGiantPvp * level;
    sizeBoost = hero.IncreaseSize(sizeIncrease);
    rotationBoost = hero.RotateSpeed.AddTemporarily(rotationSpeedIncrease);
}

const TopPvPEntity& Contender::GetRankBonus() const {
    static const TopPvPEntity noBonus;
    const TopPvPEntity* bonus = Base::TopPvP.Find(GetHero().Top);
    return bonus ? *bonus : noBonus;
}

void Contender::UpdateSpeedBonus() {
    MoveSpeed& speed = GetHero().SpeedMove;
    speedBoost = speed.AddBoost(speed.Base * GetRankBonus().BonusSpeed);
}
