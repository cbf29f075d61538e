#include "battle/fighters/Hero.h"
#include "engine/screen/Box.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "panels/UIView.h"

namespace {
// A band slides in, names the new titan, and slides out.
class UITitanShowTextHUD : public UIView {
public:
    Text* txtTitan = nullptr;
    FIELDS_AFTER(UIView, txtTitan)

private:
    void OnWake() override { Listen(On::TitanShowTextBecomeTitan, &UITitanShowTextHUD::OnNewTitan); }

    void OnNewTitan(Hero& titan) {
        if (titan.IsPlayer) txtTitan->SetTerm("Titan/UI_Battle_Show_Boss_Mine");
        else txtTitan->SetTerm("Titan/UI_Battle_Show_Boss", {titan.Name});
        sliding.Kill();
        sliding = Run(Slide());
    }

    Routine Slide() {
        constexpr float offScreen = 1200;
        StopTweens(*content);
        Show();
        co_await Move(-offScreen, 0, Ease::OutCubic);
        co_await Seconds(1.5);
        co_await Move(0, offScreen, Ease::InBack);
        Hide();
    }

    Tween Move(float from, float to, Ease curve) {
        auto place = [box = content->Get<Box>(), from, to](float part) { box->X = std::lerp(from, to, part); };
        return Animate(*content, {.Seconds = 1, .Curve = curve}, place);
    }

    RoutineHandle sliding;
};
COMPONENT(UITitanShowTextHUD, UIView)
}  // namespace
