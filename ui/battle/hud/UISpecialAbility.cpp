#include "battle/items/SpecialAbilityZB.h"
#include "framework/Events.h"

// The bar of special items. Players who have them see it while a level runs.
class UISpecialAbility : public Component {
public:
    Object* content = nullptr;
    FIELDS(content)

protected:
    void OnWake() override {
        Listen(On::RunGame, &UISpecialAbility::Show);
        Listen(On::ClearWave, &UISpecialAbility::Hide);
        Listen(On::BonusStage, &UISpecialAbility::Hide);
        Listen(On::OpenTeleport, &UISpecialAbility::Hide);
    }

private:
    void Show() { content->SetActive(SpecialAbilityZB::AreEnabled()); }
    void Hide() { content->SetActive(false); }
};
COMPONENT(UISpecialAbility)
