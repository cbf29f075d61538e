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
    void OnEnable() override { ShowCount(Live::Zone.*Count); }
    void LateUpdate() override {
        constexpr float growth = .15f;  // fraction of the normal size
        const int currentCount = Live::Zone.*Count;
        // Ignores a decrease, because the end of the run resets the count while the counter is still visible.
        const bool hasIncreased = currentCount > shownCount;
        if (!hasIncreased) return;
        ShowCount(currentCount);
        pulse.Stop();
        pulse = Pulse(*content, growth);
    }
    void ShowCount(int count) {
        shownCount = count;
        tmpAmount->SetText(Format("x{0}", count));
    }

    int shownCount = 0;
    Tween pulse;
};

using UIHalloweenMode = UITokenCounter<&ZoneData::Pumpkin>;
using UIChristmasMode = UITokenCounter<&ZoneData::ChristmasBox>;
using UINewHeroModeGameplayHUD = UITokenCounter<&ZoneData::HeroMedal>;
COMPONENT(UIHalloweenMode);
COMPONENT(UIChristmasMode);
COMPONENT(UINewHeroModeGameplayHUD);
}  // namespace
