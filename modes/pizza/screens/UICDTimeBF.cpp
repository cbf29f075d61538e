#include "modes/pizza/screens/UICDTimeBF.h"

#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "modes/pizza/ZoneBFData.h"
#include "save/Tuning.h"

COMPONENT(UICDTimeBF, UICDTimeHud)

void UICDTimeBF::OnWake() {
    FinalSeconds = Tuning().FinalTimeBF;
    Listen(On::RunGame, &UICDTimeBF::ShowGoal);
}

void UICDTimeBF::ShowGoal() {
    constexpr float timeToRead = 6;
    txtGoal->SetTerm("Pizza/Goal", {Live::ZoneBF.GetPizzasRequiredForStar(0)});
    Run(ShowTemporarily(objGoal, timeToRead));
}

void UICDTimeBF::ShowMessage(const std::string& text) {
    announcing.Kill();
    txtStart->SetText(text);
    Sound::Play("YouDie Loop mỗi giây");
    Run(announcing, ShowTemporarily(&txtStart->Owner(), 1));
}

Routine UICDTimeBF::ShowTemporarily(Ref<Object> label, float duration) {
    label->SetActive(false);  // restarts the label's animation
    label->SetActive(true);
    co_await Seconds(duration);
    label->SetActive(false);
}
