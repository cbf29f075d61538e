#include "engine/screen/Image.h"
#include "engine/screen/Scroll.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
// Shows an arrow at each end of a row of buttons if the row can be scrolled in that direction. A tap on an arrow
// scrolls by one page. An arrow has a dot if a button that it hides has one. The row is centered and shows only whole
// buttons.
class ScrollArrows : public Component {
public:
    Scroll* view = nullptr;
    Object *before = nullptr, *after = nullptr;
    Image *dotBefore = nullptr, *dotAfter = nullptr;
    float Stride = 1;  // pixels from one button to the next
    float Beside = 0;  // minimum free space on each side, in pixels
    FIELDS(view, before, after, dotBefore, dotAfter, Stride, Beside)
    ACTIONS(Turn)

    void Turn(int pages) {
        const float pageWidth = view->GetComponent<Box>()->GetLayoutSize().X + Gap;
        view->ScrollTo(view->GetOffset() + float(pages) * pageWidth);
    }

private:
    void Update() override {
        ShrinkAndCenterFrame();
        AlignButtons();
        ShowArrows();
    }
    // The frame contains the row of buttons and both arrows. Shrinks the frame so that the row shows only whole
    // buttons, and centers the frame in its parent.
    void ShrinkAndCenterFrame() {
        Box& frame = *GetComponent<Box>();
        Box& row = *view->GetComponent<Box>();
        const float parentWidth = Owner().Parent()->GetComponent<Box>()->GetLayoutSize().X;
        const float widthOfArrows = frame.GetLayoutSize().X - row.GetLayoutSize().X;
        const float availableWidth = parentWidth - widthOfArrows;
        const float widthOfAllButtons = row.GetContentSize().X;
        const float newRowWidth = std::min(widthOfAllButtons, GetWidthOfFittingButtons(availableWidth));
        const float sideMargin = (availableWidth - newRowWidth) / 2;
        frame.Left = sideMargin;
        frame.Right = sideMargin;
    }
    void AlignButtons() {
        const bool canScroll = view->GetMaxOffset() > 0;
        view->GetComponent<Box>()->Align = canScroll ? Side::Left : Side::Center;
    }
    void ShowArrows() {
        before->SetActive(view->GetOffset() > EndTolerance);
        after->SetActive(view->GetOffset() < view->GetMaxOffset() - EndTolerance);
        constexpr float left = -1, right = 1;
        ShowDot(*dotBefore, FindHiddenDots(left));
        ShowDot(*dotAfter, FindHiddenDots(right));
    }
    // Returns the dots of the buttons that are hidden on one side of the row: -1 = left, 1 = right.
    std::vector<const Image*> FindHiddenDots(float side) const {
        const float rowWidth = view->GetComponent<Box>()->GetLayoutSize().X;
        std::vector<const Image*> dots;
        for (const auto* button : view->Owner().FindComponentsInChildren<UIBaseButtonMainMenu>()) {
            const Vec offset = button->Owner().WorldPosition() - view->Owner().WorldPosition();
            const bool isHidden = offset.X * PixelsPerUnit * side > rowWidth / 2;
            if (isHidden && button->content->IsActive()) dots.push_back(button->content->GetComponent<Image>());
        }
        return dots;
    }
    // Shows a red dot if one of the hidden dots is red.
    static void ShowDot(Image& dot, const std::vector<const Image*>& hiddenDots) {
        constexpr const char *red = "Dot", *quiet = "Event/QuietDot";
        const bool isAnyRed = std::ranges::any_of(hiddenDots, [](auto* hidden) { return hidden->Pic.Name() == red; });
        dot.SetPicture(isAnyRed ? red : quiet);
        dot.Owner().SetActive(!hiddenDots.empty());
    }
    // Returns the width of all buttons that fit completely into the available width.
    float GetWidthOfFittingButtons(float availableWidth) const {
        const float buttonCount = std::floor((availableWidth - 2 * Beside + Gap) / Stride);
        return Stride * buttonCount - Gap;
    }
    static constexpr float Gap = 6;           // pixels between two buttons
    static constexpr float EndTolerance = 8;  // pixels; an arrow is hidden if the row is this close to its end
};
COMPONENT(ScrollArrows);
}  // namespace
