#include "ui/battle/end/UILose.h"

#include "battle/fighters/Player.h"
#include "content/battle/Zone.h"
#include "engine/sound/Sound.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RunLoot.h"
#include "save/quests/Achievement.h"
#include "save/run/Zone.h"
#include "save/store/PiggyBank.h"
#include "ui/battle/MainGameScene.h"

namespace {
bool IsFalling(const Player& hero) { return hero.IsDead() && hero.content->IsOn(); }
}  // namespace

void UILose::OnWake() { Listen(On::LoseGame, &UILose::OnLoseGame); }

void UILose::OnLoseGame(const ZoneData& run) {
    std::vector<LootData> rewards;  // whoever falls in the first level has won nothing
    if (run.Level > 0) rewards = Utils::RunLoot(run, run.Level);
    Utils::Loot(rewards, "");
    Save::Achievement.Add(AchievementType::Lose);
    Save::Achievement.Save();
    MissionManager::SaveDefeatEnemyMission();
    if (!Constant::IsEventZone(run.Zone)) Save::PiggyBank.PlusDiamondLose();

    txtZone->Set(MainGameScene::NameOfZone(run.Zone));
    txtLevel->Set(std::to_string(run.Level) + "/" + std::to_string(Base::Zone[run.Zone].Level.size()));
    Show();
    Run(Reveal(rewards));
}

Routine UILose::Reveal(std::vector<LootData> rewards) {
    content->SetActive(false);
    co_await Until([] { return !IsFalling(*Player::S()); });  // so that he is seen going down
    content->SetActive(true);
    Sound::Play("Lose");
    advice->SetActive(rewards.empty());
    tap2ContinueBtn->SetActive(rewards.empty());
    co_await lootContent->Show(rewards);
    tap2ContinueBtn->SetActive(true);
}

void UILose::Hide() {
    if (!IsActive) return;
    UIBackableView::Hide();
    MainGameScene::S()->Leave(GameStatus::Lose);
}

COMPONENT(UILose, UIBackableView)
