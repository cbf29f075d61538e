#include "ui/battle/UIIntroHero.h"

#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "ui/battle/BattleScene.h"

void UIIntroHero::OnWake() { Listen(On::ShowIntroHero, &UIIntroHero::OnHeroIntroductionRequested); }

void UIIntroHero::OnHeroIntroductionRequested(HeroType hero) {
    Run(introducing, PlayHeroIntroduction(hero), Segment::Real);
}

Routine UIIntroHero::PlayHeroIntroduction(HeroType hero) {
    ScopedHold gamePause = BattleRules::GetCurrent().PauseGameTime();
    ShowHero(hero);
    content->SetActive(true);
    Sound::Play("UICommon/eff_congrat");
    co_await gaHero->Play("Appear");
    gaHero->PlayLooping("Idle");
    co_await WaitWhileUncovered(Duration);
    content->SetActive(false);
    co_await BattleRules::GetCurrent().WaitForPlayer();
}

// Waits for `duration` seconds. Does not count the time while another panel, such as the pause panel, is open.
Routine UIIntroHero::WaitWhileUncovered(float duration) {
    for (float remaining = duration; remaining > 0; remaining -= Time::Step) {
        co_await NextStep();
        co_await Until([] { return BattleScene::GetCurrent()->IsTopmostScreen(); });
    }
}

void UIIntroHero::ShowHero(HeroType hero) {
    const std::string heroId = std::to_string(int(hero));
    gaHero->puppet = Figure::Find("Hero/" + heroId);
    txtNameHero->SetTerm("Hero_Name/" + heroId);
    txtDescHero->SetTerm("Hero_Desc/" + heroId);
    imgIconSkill->SetPicture("Skill/" + heroId);
    txtNameSkill->SetTerm("Skill_Name/" + heroId);
    txtDescSkill->SetTerm("Skill_Desc/" + heroId);
}

void UIIntroHero::Hide() {
    Run(BattleRules::GetCurrent().WaitForPlayer());
    introducing.Kill();
    content->SetActive(false);
}

COMPONENT(UIIntroHero);
