#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "framework/Texts.h"
#include "services/account/RankedSeason.h"

namespace {
// Shows the time until the end of the season. Hidden if no season is running.
class UISeasonTime : public Component {
public:
    Object* content = nullptr;
    Text* txtSeasonTime = nullptr;
    FIELDS(content, txtSeasonTime)

private:
    void OnEnable() override { Update(); }
    void Update() override {
        const bool isRunning = RankedSeason::IsRunning();
        content->SetActive(isRunning);
        if (!isRunning) return;
        const std::string timeLeft = MathExtension::Show(*RankedSeason::GetTimeLeft());
        txtSeasonTime->SetText(Tr("End of next season") + ": <color=green>" + timeLeft + "</color>");
    }
};
COMPONENT(UISeasonTime);
}  // namespace
