#include "ui/battle/end/Advice.h"

#include "battle/campaign/RunRewards.h"
#include "battle/items/SpecialAbilityZB.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"

namespace {
Advice GetSteeringAdvice() {
    return {.Picture = "Item/Exp10",
            .Text = "Keep moving and gather crystals: they make you stronger!",
            .IsForNextBattle = true};
}

bool CanUpgradeSelectedHero() {
    const int selectedHeroId = Save::Hero.Skin;
    const SkinSave& selectedHero = *Save::Skin.FindHero(selectedHeroId);
    return selectedHero.CanUpgradeLevel() || selectedHero.CanUpgradeStar();
}

// Returns advice for a battle with a lent hero. The player's upgrades do not change the strength of this hero.
Advice ChooseAdviceForTrialHero(Difficulty difficulty) {
    const bool canChooseEasierBattle = difficulty > Difficulty::Easy;
    if (canChooseEasierBattle) return {.Picture = "Rookie/Sprout", .Text = "Too tough? Try Easy first!"};
    return GetSteeringAdvice();
}

Advice ChooseAdviceForOwnHero() {
    if (CanUpgradeSelectedHero())
        return {.Picture = "Icon/Coin",
                .Text = "Your coins can make your hero stronger!",
                .Screen = MenuScreen::HeroUpgrade};
    if (Save::Artifact.CanRollArtifact())
        return {.Picture = "Icon/Rune",
                .Text = "Your crystal balls can win you an artifact!",
                .Screen = MenuScreen::Artifacts};
    if (SpecialAbilityZB::AreSpecialItemsEnabled())
        return {.Picture = "Special/Nuclear",
                .Text = "Use an item before it is too late! Without any, an ad brings one.",
                .IsForNextBattle = true};
    return GetSteeringAdvice();
}
}  // namespace

Advice Advice::Choose(const RunResult& result) {
    return result.UsedTrialHero ? ChooseAdviceForTrialHero(result.Run.Difficulty) : ChooseAdviceForOwnHero();
}
