#include "engine/base/Format.h"
#include "engine/screen/Motion.h"
#include "save/run/Zone.h"

namespace {
// Shows how many event tokens the player has collected in this run.
template <int ZoneModel::*Count>
class UITokenCounter : public Component {
public:
    Object* content = nullptr;
    Text* tmpAmount = nullptr;
    FIELDS(content, tmpAmount)

private:
    void OnEnable() override { Show(Live::Zone.*Count); }
    void LateUpdate() override {
        if (Live::Zone.*Count <= shown)
            return;  // keeps the final number visible after the data of the run has been cleared
        Show(Live::Zone.*Count);
        pulse.Stop();
        pulse = Pulse(*content, .15f);
    }
    void Show(int count) {
        shown = count;
        tmpAmount->SetText(Format("x{0}", count));
    }

    int shown = 0;
    Tween pulse;
};

using UIHalloweenMode = UITokenCounter<&ZoneData::Pumpkin>;
using UIChristmasMode = UITokenCounter<&ZoneData::ChristmasBox>;
using UINewHeroModeGameplayHUD = UITokenCounter<&ZoneData::HeroMedal>;
COMPONENT(UIHalloweenMode)
COMPONENT(UIChristmasMode)
COMPONENT(UINewHeroModeGameplayHUD)
}  // namespace
