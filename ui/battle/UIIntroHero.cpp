#include "ui/battle/UIIntroHero.h"

#include "battle/fight/BattleRules.h"
#include "engine/sound/Sound.h"

void UIIntroHero::OnWake() { Listen(On::ShowIntroHero, &UIIntroHero::OnHeroIntroductionRequested); }

void UIIntroHero::OnHeroIntroductionRequested(HeroType hero) {
    Hide();
    Run(introducing, PlayHeroIntroduction(hero), {}, Segment::Real);
}

Routine UIIntroHero::PlayHeroIntroduction(HeroType hero) {
    std::string id = std::to_string(int(hero));
    Hold gamePause = BattleRules::GetCurrent().PauseGameTime();
    txtNameHero->SetTerm("Hero_Name/" + id);
    txtDescHero->SetTerm("Hero_Desc/" + id);
    txtNameSkill->SetTerm("Skill_Name/" + id);
    txtDescSkill->SetTerm("Skill_Desc/" + id);
    imgIconSkill->SetPicture("Skill/" + id);
    gaHero->puppet = Figure::Find("Hero/" + id);
    content->SetActive(true);
    Sound::Play("UICommon/eff_congrat");
    co_await gaHero->Play("Appear");
    gaHero->PlayLooping("Idle");
    co_await Seconds(Duration);
    content->SetActive(false);
}

void UIIntroHero::Hide() {
    introducing.Kill();
    content->SetActive(false);
}

COMPONENT(UIIntroHero)
