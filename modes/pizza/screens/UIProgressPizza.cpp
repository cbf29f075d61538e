#include "engine/base/Format.h"
#include "engine/screen/Box.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "modes/pizza/ZoneBFData.h"
#include "save/Tuning.h"

namespace {
// Shows the collected pizzas on a progress bar with a star at each milestone.
class UIProgressPizza : public Component {
public:
    ProgressBar* pgPizza = nullptr;
    Text* txtPizza = nullptr;
    // Contains one object for each star. The first child of each object is the lit star.
    Object* starLights = nullptr;
    FIELDS(pgPizza, txtPizza, starLights)

private:
    void OnWake() override { PlaceStarsAtMilestones(); }

    void PlaceStarsAtMilestones() {
        const float barWidth = starLights->GetComponent<Box>()->W;
        const auto& stars = starLights->Children();
        for (size_t i = 0; i < stars.size(); i++) {
            const float offsetFromCenter = Tuning().Milestones.at(i) - .5f;  // fraction of the bar's width
            stars[i]->GetComponent<Box>()->X = offsetFromCenter * barWidth;
        }
    }

    void LateUpdate() override {
        const int pizzaCount = Live::ZoneBF.Pizza;
        if (shownPizzaCount != pizzaCount) ShowPizzas(pizzaCount);
    }

    void ShowPizzas(int pizzaCount) {
        const int pizzasForAllStars = Live::ZoneBF.GetDifficultyConfig().Pizza;
        shownPizzaCount = pizzaCount;
        txtPizza->SetText(Format("{0}/{1}", pizzaCount, pizzasForAllStars));
        pgPizza->SetValue(float(pizzaCount), float(pizzasForAllStars));
        LightEarnedStars();
    }

    void LightEarnedStars() {
        const size_t earnedStarCount = size_t(Live::ZoneBF.GetEarnedStarCount());
        const auto& stars = starLights->Children();
        for (size_t i = 0; i < stars.size(); i++) {
            Object& litStar = *stars[i]->Children().front();
            litStar.SetActive(i < earnedStarCount);
        }
    }

    int shownPizzaCount = -1;
};
COMPONENT(UIProgressPizza);
}  // namespace
