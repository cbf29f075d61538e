/*
 * Shows a dialog made from a template and waits until its component reports a choice. The
 * component only records the result, and the waiting coroutine reads it, destroys the dialog and
 * builds the identity.
 */
#include "services/account/TestUsers.h"

#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
class TestPersonChooser : public Component {
public:
    Text* txtProvider = nullptr;
    FIELDS(txtProvider)
    ACTIONS(Choose, Cancel)

    bool IsFinished = false;
    std::string ChosenName;  // empty if the player has cancelled

    void Choose(const std::string& name) {
        ChosenName = name;
        IsFinished = true;
    }
    void Cancel() {
        ChosenName.clear();
        IsFinished = true;
    }
};
COMPONENT(TestPersonChooser);
}  // namespace

Task<AuthResult> PromptForTestUser(AuthProvider provider) {
    Ref<TestPersonChooser> chooser =
        Template::Find("TestPersonChooser")->Instantiate(World::GetScene()).GetComponent<TestPersonChooser>();
    chooser->txtProvider->SetTerm("Sign in with {0}", {GetEnumName(provider)});
    // The wait also ends if the dialog is destroyed from elsewhere, which counts as cancelled.
    co_await WaitUntil{[chooser] { return !chooser || chooser->IsFinished; }};
    const AuthResult cancelled;
    if (!chooser) co_return cancelled;
    // Copied first, because the component is destroyed together with its owner.
    const std::string userName = chooser->ChosenName;
    chooser->Owner().Destroy();
    if (userName.empty()) co_return cancelled;
    // The name "Anna" gives the ID "test-Anna", and the token is made for the same ID.
    const std::string userId = "test-" + userName;
    co_return {.UserId = userId, .DisplayName = userName, .IdToken = MakeTestUserToken(provider, userId)};
}
