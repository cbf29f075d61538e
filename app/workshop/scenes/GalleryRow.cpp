// A row of the long list in the scene Gallery.
#include "engine/screen/RowList.h"
#include "engine/screen/Text.h"

namespace {
class GalleryRow : public Component, public ListRow {
public:
    Text* txtName = nullptr;
    FIELDS(txtName)
    ACTIONS(Claim)

    // Called by the list. It reuses the visible rows for other entries while the player scrolls.
    void onUpdateItem(int newIndex) override {
        index = newIndex;
        txtName->SetTerm("Row {0}", {index + 1});
    }
    void Claim() { txtName->SetTerm("Row {0} was taken", {index + 1}); }

private:
    int index = 0;
};
COMPONENT(GalleryRow);
}  // namespace
