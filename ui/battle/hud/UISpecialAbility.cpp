#include "battle/items/SpecialAbilityZB.h"
#include "framework/Events.h"

// The bar of special items. It is visible while a level is running, if special items are enabled.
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
    void Show() { content->SetActive(SpecialAbilityZB::AreSpecialItemsEnabled()); }
    void Hide() { content->SetActive(false); }
};
COMPONENT(UISpecialAbility);
