#include "engine/screen/Scroll.h"

namespace {
// Shows an arrow at each end of a row of buttons if the row can be scrolled in that direction. A tap on an arrow
// scrolls by one page. The row is centered and shows only whole buttons.
class ScrollArrows : public Component {
public:
    Scroll* view = nullptr;
    Object *before = nullptr, *after = nullptr;
    float Stride = 1;  // pixels from one button to the next
    float Beside = 0;  // minimum free space on each side, in pixels
    FIELDS(view, before, after, Stride, Beside)
    ACTIONS(Turn)

    void Turn(int pages) {
        view->ScrollTo(view->GetOffset() + float(pages) * (view->GetComponent<Box>()->GetLayoutSize().X + Gap));
    }

private:
    void Update() override {
        Box& frame = *GetComponent<Box>();
        Box& row = *view->GetComponent<Box>();
        float arrowWidth = frame.GetLayoutSize().X - row.GetLayoutSize().X;
        float availableWidth = Owner().Parent()->GetComponent<Box>()->GetLayoutSize().X - arrowWidth;
        float maxWidth = Stride * std::floor((availableWidth - 2 * Beside + Gap) / Stride) - Gap;
        float sideMargin = (availableWidth - std::min(row.GetContentSize().X, maxWidth)) / 2;
        frame.Left = sideMargin;
        frame.Right = sideMargin;
        row.Align = view->GetMaxOffset() > 0 ? Side::Left : Side::Center;
        before->SetActive(view->GetOffset() > EndTolerance);
        after->SetActive(view->GetOffset() < view->GetMaxOffset() - EndTolerance);
    }
    static constexpr float Gap = 6;           // pixels between two buttons
    static constexpr float EndTolerance = 8;  // pixels at each end of the row
};
COMPONENT(ScrollArrows)
}  // namespace
