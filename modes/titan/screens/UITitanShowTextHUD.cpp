#include "battle/fighters/Hero.h"
#include "framework/Events.h"
#include "modes/shared/hud/SlidingBanner.h"

namespace {
// Shows a message when a hero becomes the titan.
class UITitanShowTextHUD : public SlidingBanner {
public:
    Text* txtTitan = nullptr;
    FIELDS_AFTER(SlidingBanner, txtTitan)

private:
    void OnWake() override {
        Listen(On::TitanShowTextBecomeTitan, &UITitanShowTextHUD::OnNewTitan);
        Listen(On::TitanTimeOut, &UITitanShowTextHUD::OnEnd);
        Listen(On::TitanShowEndGameHUD, &UITitanShowTextHUD::OnEnd);
    }

    void OnEnd() { Hide(); }

    void OnNewTitan(Hero& titan) {
        if (titan.IsPlayer) txtTitan->SetTerm("Titan/UI_Battle_Show_Boss_Mine");
        else txtTitan->SetTerm("Titan/UI_Battle_Show_Boss", {titan.Name});
        PlaySlideAnimation();
    }
};
COMPONENT(UITitanShowTextHUD, SlidingBanner);
}  // namespace
