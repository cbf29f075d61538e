#include "engine/screen/Text.h"
#include "services/account/Account.h"

namespace {
// Displays the ID of the signed-in account in the Text of the same object. The text is empty if the player is signed
// out.
class UserIdText : public Component {
    void Update() override {
        if (shown == Account::GetId()) return;
        shown = Account::GetId();
        Owner().GetComponent<Text>()->SetText(shown);
    }

    std::string shown;
};
COMPONENT(UserIdText);
}  // namespace
