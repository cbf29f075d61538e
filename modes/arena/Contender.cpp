// How heroes in the arena win and lose points and levels. Each level makes a hero larger, and teaches the hero a random
// ability. If a level is lost and reached again, the hero gets no second ability.
#include "modes/arena/Contender.h"

#include "content/battle/LevelUp.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "ui/battle/hud/UIAbilityHud.h"

COMPONENT(Contender);

void Contender::IncreasePoint(int points) {
    ChangePointsAndExperience(points);
    const Hero& hero = GetHero();
    const bool hasMaxLevel = hero.Level + 1 >= int(Base::LevelUp.size());
    const bool hasReachedNextLevel = !hasMaxLevel && hero.Progress >= Base::LevelUp[hero.Level].Exp;
    if (hasReachedNextLevel) RaiseLevelByOne();  // surplus points count for the next call
}

void Contender::DecreasePoint(int points) {
    ChangePointsAndExperience(-points);
    const Hero& hero = GetHero();
    if (hero.Progress < 0 && hero.Level > 0) LowerLevelByOne();
}

void Contender::ChangePointsAndExperience(int amount) {
    GetHero().Points += amount;
    GetHero().Progress += amount;
}

void Contender::RaiseLevelByOne() {
    Hero& hero = GetHero();
    hero.Progress -= Base::LevelUp[hero.Level].Exp;
    hero.Level++;
    earnedAbilityCount = std::max(earnedAbilityCount, hero.Level);
    UpdateSizeAndRotation();
    OnLevelUp();
}

void Contender::LowerLevelByOne() {
    Hero& hero = GetHero();
    hero.Level--;
    hero.Progress += Base::LevelUp[hero.Level].Exp;
    UpdateSizeAndRotation();
}

void Contender::StartLearningAbilities(UIAbilityHud& abilityHud) {
    Run(LearnAbilityOnEachLevelUp(&abilityHud), TimingTag::Update);
}

Routine Contender::LearnAbilityOnEachLevelUp(UIAbilityHud* abilityHud) {
    int learntAbilityCount = 0;
    while (true) {
        co_await Until([this, learntAbilityCount] { return learntAbilityCount < earnedAbilityCount; });
        co_await LearnRandomAbility(abilityHud);
        learntAbilityCount++;
    }
}

Routine Contender::LearnRandomAbility(UIAbilityHud* abilityHud) {
    co_await abilityHud->SpinRoulette();
    const std::vector<int>& abilitiesForCurrentLevel = Base::LevelUp[GetHero().Level].Ability;
    const int abilityIndex = MathExtension::Random(abilitiesForCurrentLevel);
    GetHero().LearntAbilities.AcceptAbility(abilityIndex);
    co_await abilityHud->ShowLearntAbility(abilityIndex);
    On::LevelUpComplete.Post();
}

// Applies the size of the hero's level, and the speed of the rotating blades.
void Contender::UpdateSizeAndRotation() {
    Hero& hero = GetHero();
    const float level = float(hero.Level);
    const float sizeIncrease = Tuning().ScaleGiantPvp * level;
    const float rotationSpeedIncrease = hero.RotateSpeed.Base * Tuning().RotateSpeedGiantPvp * level;
    sizeBoost = hero.AddSizeBonus(sizeIncrease);
    rotationBoost = hero.RotateSpeed.AddTemporarily(rotationSpeedIncrease);
}

const TopPvPEntity& Contender::GetRankBonuses() const {
    static const TopPvPEntity noBonus;
    const TopPvPEntity* bonus = Base::TopPvP.Find(GetHero().Top);
    return bonus ? *bonus : noBonus;
}

void Contender::UpdateSpeedBonus() {
    MoveSpeed& speed = GetHero().SpeedMove;
    speedBoost = speed.AddTemporarily(speed.Base * GetRankBonuses().BonusSpeed);
}
