#include "ui/battle/hud/UIAlert.h"

#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"

namespace {
void PlayBossSound() { Sound::Play("SFX/Ellite hoặc boss xuất hiện"); }
}  // namespace

void UIAlert::OnWake() {
    content->SetActive(false);
    Listen(On::ShowAlert, &UIAlert::OnBossAlert);
}

void UIAlert::OnBossAlert(Enemy& boss) {
    const std::string bossId = std::to_string(boss.Entity->Id);
    ShowBossNameAndDescription(bossId);
    ShowBossPicture(bossId);
    PlayBossSound();
    Run(ShowBossIntroduction(&boss));
}

void UIAlert::ShowBossNameAndDescription(const std::string& bossId) {
    const std::string descriptionKey = "Enemy_Desc/" + bossId;
    txtNameEnemy->SetTerm("Enemy_Name/" + bossId);
    txtDescEnemy->SetTerm(descriptionKey);
    txtDescEnemy->Owner().SetActive(Language::HasTranslation(descriptionKey));
}

void UIAlert::ShowBossPicture(const std::string& bossId) {
    const bool hasPicture = posBos->SetPicture("AvatarEnemy/" + bossId);
    posBos->Owner().SetActive(hasPicture);
}

Routine UIAlert::ShowBossIntroduction(Ref<Enemy> boss) {
    content->SetActive(true);
    co_await Seconds(Duration);
    content->SetActive(false);
    if (boss) On::HideAlert.Post(*boss);
}

COMPONENT(UIAlert);
