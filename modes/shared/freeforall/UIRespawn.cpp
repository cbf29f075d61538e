#include "engine/screen/Motion.h"
#include "modes/shared/freeforall/FreeForAll.h"

namespace {
// Counts the seconds until the fallen player is back.
class UIRespawn : public Component {
public:
    Object* content = nullptr;
    Text* txtFinal = nullptr;
    FIELDS(content, txtFinal)

private:
    void LateUpdate() override {
        int left = FreeForAll::S()->SecondsToReturn();
        if (std::exchange(shown, left) == left) return;
        content->SetActive(left > 0);
        txtFinal->Set(std::to_string(left));
        if (left > 0) Swell(txtFinal->Owner());
    }

    int shown = 0;
};
COMPONENT(UIRespawn)
}  // namespace
