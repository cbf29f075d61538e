#include "engine/screen/Scroll.h"

namespace {
// An arrow at each end of a row that has more to show there; a tap turns to that. A short row stands in the middle.
class ScrollArrows : public Component {
public:
    Scroll* view = nullptr;
    Object *before = nullptr, *after = nullptr;
    float Page = 0;  // pixels that a tap moves
    FIELDS(view, before, after, Page)
    ACTIONS(Turn)

    void Turn(int pages) { view->GlideTo(view->Offset() + float(pages) * Page); }

private:
    void Update() override {
        view->Get<Box>()->Align = view->End() > 0 ? Side::Left : Side::Center;
        before->SetActive(view->Offset() > Slack);
        after->SetActive(view->Offset() < view->End() - Slack);
    }
    static constexpr float Slack = 8;
};
COMPONENT(ScrollArrows)
}  // namespace
