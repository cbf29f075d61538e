// How heroes in the arena win and lose points and levels. Points are also the experience towards the next level, which
// `Hero::Progress` counts. Each level makes a hero larger. Each new highest level also teaches the hero a random
// ability, so a level that is lost and reached again gives no second one.
#include "modes/arena/Contender.h"

#include "content/battle/LevelUp.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "ui/battle/hud/UIAbilityHud.h"

COMPONENT(Contender);

// Raises the hero by at most one level. If the points are enough for more, the next call raises the next level.
void Contender::IncreasePoint(int points) {
    Hero& hero = GetHero();
    hero.Points += points;
    hero.Progress += points;
    const bool hasMaxLevel = hero.Level + 1 >= int(Base::LevelUp.size());
    if (!hasMaxLevel && hero.Progress >= Base::LevelUp[hero.Level].Exp) RaiseLevelByOne();
}

void Contender::DecreasePoint(int points) {
    Hero& hero = GetHero();
    hero.Points -= points;
    hero.Progress -= points;
    if (hero.Progress < 0 && hero.Level > 0) LowerLevelByOne();
}

void Contender::RaiseLevelByOne() {
    Hero& hero = GetHero();
    hero.Progress -= Base::LevelUp[hero.Level].Exp;
    hero.Level++;
    highestLevel = std::max(highestLevel, hero.Level);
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
    Run(LearnAbilityForEachNewLevel(&abilityHud), TimingTag::Update);
}

// Teaches the abilities one after the other, also if the hero reaches several levels quickly.
Routine Contender::LearnAbilityForEachNewLevel(UIAbilityHud* abilityHud) {
    for (int rewardedLevel = 1;; rewardedLevel++) {
        co_await Until([this, rewardedLevel] { return highestLevel >= rewardedLevel; });
        co_await LearnRandomAbility(abilityHud);
    }
}

// Teaches an ability when the roulette has stopped, so that the player sees where it comes from. Meanwhile, the hero
// may have reached or lost other levels. The list of the current level counts.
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
