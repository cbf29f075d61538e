#include "engine/screen/Text.h"
#include "services/account/Account.h"

namespace {
// Lets the text of its object show the id of whoever is signed in, and nothing while nobody is.
class UserIdText : public Component {
    void Update() override {
        if (shown == Account::GetId()) return;
        shown = Account::GetId();
        Owner().Get<Text>()->SetText(shown);
    }

    std::string shown;
};
COMPONENT(UserIdText)
}  // namespace
