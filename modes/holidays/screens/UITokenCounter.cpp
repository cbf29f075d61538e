#include "engine/base/Format.h"
#include "engine/screen/Motion.h"
#include "save/run/Zone.h"

namespace {
// How many of an event's tokens the run has brought so far.
template <int ZoneModel::*Count, std::function<void(int)> ZoneData::*Changed>
class UITokenCounter : public Component {
public:
    Object* content = nullptr;
    Text* tmpAmount = nullptr;
    FIELDS(content, tmpAmount)

private:
    void OnEnable() override {
        Show(Live::Zone.*Count);
        Live::Zone.*Changed = [this](int count) {
            Show(count);
            swelling.Stop();
            swelling = Swell(*content, .15f);
        };
    }
    void OnDisable() override { Live::Zone.*Changed = nullptr; }
    void Show(int count) { tmpAmount->Set(Format("x{0}", count)); }

    Tween swelling;
};

using UIHalloweenMode = UITokenCounter<&ZoneData::Pumpkin, &ZoneData::OnPumpkinChangeValue>;
using UIChristmasMode = UITokenCounter<&ZoneData::ChristmasBox, &ZoneData::OnChristmasBoxChangeValue>;
using UINewHeroModeGameplayHUD = UITokenCounter<&ZoneData::HeroMedal, &ZoneData::OnHeroMedalChangeValue>;
COMPONENT(UIHalloweenMode)
COMPONENT(UIChristmasMode)
COMPONENT(UINewHeroModeGameplayHUD)
}  // namespace
