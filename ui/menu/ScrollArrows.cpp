#include "engine/screen/Scroll.h"

namespace {
// An arrow at each end of a row that has more to show there; a tap turns to that. It shows whole buttons, in the
// middle.
class ScrollArrows : public Component {
public:
    Scroll* view = nullptr;
    Object *before = nullptr, *after = nullptr;
    float Stride = 1;  // pixels from one button to the next
    float Beside = 0;  // at least so many stay free on either side
    FIELDS(view, before, after, Stride, Beside)
    ACTIONS(Turn)

    void Turn(int pages) {
        view->ScrollTo(view->GetOffset() + float(pages) * (view->Get<Box>()->GetLayoutSize().X + Gap));
    }

private:
    void Update() override {
        Box &plate = *Get<Box>(), &row = *view->Get<Box>();
        float arrows = plate.GetLayoutSize().X - row.GetLayoutSize().X;
        float room = Owner().Parent()->Get<Box>()->GetLayoutSize().X - arrows;
        float most = Stride * std::floor((room - 2 * Beside + Gap) / Stride) - Gap;
        plate.Left = plate.Right = (room - std::min(row.GetContentSize().X, most)) / 2;
        row.Align = view->GetMaxOffset() > 0 ? Side::Left : Side::Center;
        before->SetActive(view->GetOffset() > Slack);
        after->SetActive(view->GetOffset() < view->GetMaxOffset() - Slack);
    }
    static constexpr float Gap = 6;    // between two buttons
    static constexpr float Slack = 8;  // pixels by which the row may miss its end
};
COMPONENT(ScrollArrows)
}  // namespace
