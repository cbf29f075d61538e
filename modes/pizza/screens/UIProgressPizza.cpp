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
    void OnWake() override {
        float width = starLights->GetComponent<Box>()->W;
        auto& stars = starLights->Children();
        for (size_t i = 0; i < stars.size(); i++)
            stars[i]->GetComponent<Box>()->X = (Tuning().Milestones.at(i) - .5f) * width;
    }

    void LateUpdate() override {
        const ZoneBFData& run = Live::ZoneBF;
        if (shownCount == run.Pizza) return;
        shownCount = run.Pizza;
        txtPizza->SetText(Format("{0}/{1}", run.Pizza, run.GetEntity().Pizza));
        pgPizza->SetValue(float(run.Pizza), float(run.GetEntity().Pizza));
        auto& stars = starLights->Children();
        for (size_t i = 0; i < stars.size(); i++) stars[i]->Children()[0]->SetActive(int(i) < run.GetEarnedStarCount());
    }

    int shownCount = -1;
};
COMPONENT(UIProgressPizza)
}  // namespace
