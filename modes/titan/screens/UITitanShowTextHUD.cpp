#include "battle/fighters/Hero.h"
#include "framework/Events.h"
#include "modes/shared/hud/SlidingBand.h"

namespace {
// Names the new titan.
class UITitanShowTextHUD : public SlidingBand {
public:
    Text* txtTitan = nullptr;
    FIELDS_AFTER(SlidingBand, txtTitan)

private:
    void OnWake() override { Listen(On::TitanShowTextBecomeTitan, &UITitanShowTextHUD::OnNewTitan); }

    void OnNewTitan(Hero& titan) {
        if (titan.IsPlayer) txtTitan->SetTerm("Titan/UI_Battle_Show_Boss_Mine");
        else txtTitan->SetTerm("Titan/UI_Battle_Show_Boss", {titan.Name});
        Pass();
    }
};
COMPONENT(UITitanShowTextHUD, SlidingBand)
}  // namespace
