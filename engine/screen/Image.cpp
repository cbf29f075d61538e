#include "engine/screen/Image.h"

COMPONENT(Image);
STYLE_ACCESS(Image, AddsComponent);

namespace {
// Returns the largest centered rectangle inside `area` that has the proportions of `size`.
Rect FitInside(const Rect& area, Vec size) {
    if (size.X <= 0 || size.Y <= 0) return area;
    return Rect::FromCenter(area.Center(), size * std::min(area.W / size.X, area.H / size.Y));
}
}  // namespace

bool Image::SetPicture(std::string_view pictureName) {
    Picture found = Picture::Find(pictureName);
    if (found) Pic = found;
    return bool(found);
}

Vec Image::GetPreferredSize(float availableWidth) {
    Vec size = Pic ? Pic.Size() : Vec{};
    return size.X > availableWidth && availableWidth > 0 ? size * (availableWidth / size.X) : size;
}

// Returns the part of `area` that a progress bar covers if it is filled to `fraction`, from 0 to 1. A bar that grows to
// the right is never narrower than its two round ends.
Rect Image::GetFilledArea(const Rect& area, float fraction) const {
    Rect filledArea = area;
    if (Way == Filling::Right) filledArea.W = std::max(area.W * fraction, std::min(2 * R, area.H));
    if (Way == Filling::Up) {
        filledArea.H *= fraction;
        filledArea.Y = area.MaxY() - filledArea.H;
    }
    return filledArea;
}

void Image::DrawBackgroundFrame(const Rect& area, bool isGrey) const {
    FrameStyle frame = *this;
    if (isGrey) {
        frame.Fill = ToGrey(Fill);
        frame.Edge.Tint = ToGrey(Edge.Tint);
    }
    frame.Draw(area, Tint);
}

Rect Image::GetPictureArea(const Rect& availableArea) const {
    const Box* box = GetComponent<Box>();
    const Rect innerArea = box ? box->Pad.GetInnerArea(availableArea) : availableArea;
    return Stretch ? innerArea : FitInside(innerArea, Pic.Size());
}

void Image::DrawPicture(const Rect& area, float visibleFraction, bool isGrey) const {
    DrawOptions options(Tint);
    options.Flash = Flash;
    options.Grey = isGrey;
    options.Amount = visibleFraction;
    options.Filling = DrawOptions::FillDirection(Way);
    Pic.Draw(GetPictureArea(area), options);
}

void Image::Draw(const Rect& area, bool isBoxGrey) {
    const bool isGrey = Grey || isBoxGrey;
    const float visibleFraction = std::clamp(Amount, 0.f, 1.f);
    const bool hasVisibleFrame = IsVisible() && visibleFraction > 0;
    if (hasVisibleFrame) DrawBackgroundFrame(GetFilledArea(area, visibleFraction), isGrey);
    if (Pic) DrawPicture(area, visibleFraction, isGrey);
}
