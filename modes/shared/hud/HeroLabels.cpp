// Keeps the health bar, the name and the medal of a hero above the head or, if the template has placed them there,
// below the feet.
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/screen/Box.h"
#include "engine/view/Puppet.h"
#include "modes/shared/hud/LabelHeight.h"

namespace {
class HeroLabels : public Component {
public:
    Object *bar = nullptr, *label = nullptr;
    Object* place = nullptr;  // the medal beside the health bar; optional
    FIELDS(bar, label, place)

private:
    void OnWake() override {
        hero = GetComponent<Hero>();
        normalBarSize = GetBarBox().Size;
        for (Object* object : {bar, label, place})
            if (object) normalHeights.emplace_back(object, object->Position.Y);
    }

    void LateUpdate() override {
        constexpr Vec titanBarSize{300, 32};  // pixels
        GetBarBox().Size = hero->IsTitan ? titanBarSize : normalBarSize;
        UpdateHopHeight();
        for (const auto& [object, normalHeight] : normalHeights) {
            const bool isAboveHead = normalHeight > 0;
            object->Position.Y = GetLabelHeight(normalHeight, *hero) + (isAboveHead ? hopHeight : 0);
        }
    }

    // Some heroes hop instead of walking. Their labels stay above the highest point of a series of hops.
    void UpdateHopHeight() {
        constexpr float sinkingSpeed = .4f;  // units per second
        Puppet& figure = *hero->GetFigure();
        const Rect figureArea = Rect::FromCenter({}, figure.GetPreferredSize(/*availableWidth=*/0));
        const std::optional<Transform> pose = figure.GetChildTransform(figureArea);
        const float currentHeight = pose ? -pose->Apply(Point()).Y / PixelsPerUnit * figure.Owner().WorldScale().Y : 0;
        hopHeight = std::max(currentHeight, hopHeight - sinkingSpeed * Time::Delta());
    }

    Box& GetBarBox() const { return *hero->objHp->GetComponent<Box>(); }

    Hero* hero = nullptr;
    Vec normalBarSize;
    std::vector<std::pair<Object*, float>> normalHeights;  // as set by the template; negative = below the feet
    float hopHeight = 0;
};
COMPONENT(HeroLabels);
}  // namespace
