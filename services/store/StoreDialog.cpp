/*
 * Shows the simulated store's payment dialog and waits until a button has recorded an answer or
 * the dialog has disappeared. One shared reference tracks the open dialog.
 */
#include "services/store/StoreDialog.h"

#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
class StoreDialog : public Component {
public:
    Text* txtPrice = nullptr;
    FIELDS(txtPrice)
    ACTIONS(Pay, Cancel)

    std::optional<SimulatedStoreResult> Answer;

    void Pay() { Answer = SimulatedStoreResult::Buy; }
    void Cancel() { Answer = SimulatedStoreResult::Cancel; }
};
COMPONENT(StoreDialog);

Ref<StoreDialog> dialog;  // null if it is not open
}  // namespace

bool IsStoreDialogOpen() { return dialog; }

Task<SimulatedStoreResult> AskPlayerToPay(std::string price) {
    dialog = Template::Find("StoreDialog")->Instantiate(World::GetScene()).GetComponent<StoreDialog>();
    dialog->txtPrice->SetText(price);
    co_await WaitUntil{[] { return !dialog || dialog->Answer; }};
    // Without a dialog there is no answer to read, so its disappearance counts as a cancellation.
    if (!dialog) co_return SimulatedStoreResult::Cancel;
    // Copied first, because the answer belongs to the dialog that is destroyed next.
    const SimulatedStoreResult answer = *dialog->Answer;
    dialog->Owner().Destroy();
    co_return answer;
}
