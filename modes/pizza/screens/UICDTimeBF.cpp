#include "modes/pizza/screens/UICDTimeBF.h"

#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "modes/pizza/ZoneBFData.h"
#include "save/Tuning.h"

COMPONENT(UICDTimeBF, UICDTimeHud)

void UICDTimeBF::OnWake() {
    FinalSeconds = Tuning().FinalTimeBF;
    Listen(On::RunGame, &UICDTimeBF::OnRunGame);
}

void UICDTimeBF::OnRunGame() {
    constexpr float timeToRead = 6;
    txtGoal->SetTerm("Pizza/Goal", {Live::ZoneBF.PizzaFor(0)});
    Run(Flash(objGoal, timeToRead));
}

void UICDTimeBF::Announce(const std::string& text) {
    announcing.Kill();
    txtStart->SetText(text);
    Sound::Play("YouDie Loop mỗi giây");
    Run(announcing, Flash(&txtStart->Owner(), 1));
}

Routine UICDTimeBF::Flash(Ref<Object> what, float seconds) {
    what->SetActive(false);  // so that it pops in anew
    what->SetActive(true);
    co_await Seconds(seconds);
    what->SetActive(false);
}
