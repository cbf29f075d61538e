#include "ui/battle/end/UILose.h"

#include "battle/campaign/RunRewards.h"
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "content/battle/Zone.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "ui/battle/MainGameScene.h"

namespace {
// A hint about how to make the hero stronger.
struct Advice {
    std::string Picture, Text;
    bool IsImmediate = true;  // whether the player can follow the advice immediately
};
Advice FindAdvice() {
    const SkinSave& hero = *Save::Skin.FindHero(Save::Hero.Skin);
    if (hero.CanUpgradeLevel() || hero.CanUpgradeStar())
        return {"Icon/Coin", "Your coins can make your hero stronger!"};
    if (Save::Artifact.CanRollArtifact()) return {"Icon/Rune", "Your crystal balls can win you an artifact!"};
    if (SpecialAbilityZB::AreItemsEnabled())
        return {"Special/Nuclear", "Use an item before it is too late! Without any, an ad brings one.", false};
    return {"Item/Exp10", "Keep moving and gather crystals: they make you stronger!", false};
}
}  // namespace

void UILose::OnWake() { Listen(On::LoseGame, &UILose::OnLoseGame); }

void UILose::OnLoseGame(const RunResult& result) {
    txtZone->SetText(MainGameScene::GetZoneName(result.Run.Zone));
    txtLevel->SetText(std::to_string(result.Run.Level) + "/" +
                      std::to_string(Base::Zone[result.Run.Zone].Level.size()));
    Show();
    RunWhileOpen(RevealRewards(result.Rewards));
}

Routine UILose::RevealRewards(std::vector<LootData> rewards) {
    content->SetActive(false);
    tap2ContinueBtn->SetActive(false);
    Hold backButtonHold = AndroidBackButton->Disable();
    co_await Player::S()->GetDeathRoutine();
    backButtonHold.Release();
    content->SetActive(true);
    Sound::Play("Lose");
    Advice hint = FindAdvice();
    imgAdvice->SetPicture(hint.Picture);
    txtAdvice->SetTerm(hint.Text);
    advice->SetActive(hint.IsImmediate || rewards.empty());
    tap2ContinueBtn->SetActive(rewards.empty());
    co_await lootContent->ShowRewards(rewards);
    tap2ContinueBtn->SetActive(true);
}

void UILose::Hide() {
    if (!IsActive()) return;
    UIBackableView::Hide();
    MainGameScene::GetCurrent()->GoToMenu(1);
}

COMPONENT(UILose, UIBackableView)
