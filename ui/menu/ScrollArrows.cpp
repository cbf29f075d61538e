#include "engine/screen/Scroll.h"

namespace {
// An arrow at each end of a row that has more to show there; a tap turns to that. A short row stands in the middle.
class ScrollArrows : public Component {
public:
    Scroll* view = nullptr;
    Object *before = nullptr, *after = nullptr;
    float Page = 0;    // pixels that a tap moves
    float Beside = 0;  // so many stay free on either side, and more if the row needs less
    FIELDS(view, before, after, Page, Beside)
    ACTIONS(Turn)

    void Turn(int pages) { view->GlideTo(view->Offset() + float(pages) * Page); }

private:
    void Update() override {
        Box &plate = *Get<Box>(), &row = *view->Get<Box>();
        float room = Owner().Parent()->Get<Box>()->Extent().X, arrows = plate.Extent().X - row.Extent().X;
        plate.Left = plate.Right = std::max(Beside, (room - row.Content().X - arrows) / 2);
        row.Align = view->End() > 0 ? Side::Left : Side::Center;
        before->SetActive(view->Offset() > Slack);
        after->SetActive(view->Offset() < view->End() - Slack);
    }
    static constexpr float Slack = 8;
};
COMPONENT(ScrollArrows)
}  // namespace
