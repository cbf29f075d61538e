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

    std::optional<std::string> Chosen;  // an empty name means that the player cancelled

    void Choose(const std::string& name) { Chosen = name; }
    void Cancel() { Chosen = ""; }
};
COMPONENT(TestPersonChooser)
}  // namespace

Task<AuthResult> PromptForTestUser(AuthProvider provider) {
    Ref<TestPersonChooser> chooser =
        Template::Find("TestPersonChooser")->Instantiate(World::GetScene()).GetComponent<TestPersonChooser>();
    chooser->txtProvider->SetTerm("Sign in with {0}", {GetEnumName(provider)});
    co_await WaitUntil{[chooser] { return !chooser || chooser->Chosen; }};
    if (!chooser) co_return {};
    std::string name = *chooser->Chosen;
    chooser->Owner().Destroy();
    if (name.empty()) co_return {};
    std::string id = "test-" + name;
    co_return {.UserId = id, .DisplayName = name, .IdToken = MakeTestUserToken(provider, id)};
}
