#include "engine/screen/Image.h"

COMPONENT(Image)
static const bool allowsStyles = SetStyleAccess<Image>(ComponentType::StyleAccess::AddsComponent);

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

void Image::Draw(const Rect& area, bool isGrey) {
    isGrey |= Grey;
    float amount = std::clamp(Amount, 0.f, 1.f);
    if (IsVisible() && amount > 0) {
        FrameStyle frame = *this;
        if (isGrey) {
            frame.Fill = ToGrey(Fill);
            frame.Edge.Tint = ToGrey(Edge.Tint);
        }
        // Keep the round ends of the frame when it gets narrower.
        Rect part = area;
        if (Way == Filling::Right) part.W = std::max(area.W * amount, std::min(2 * R, area.H));
        if (Way == Filling::Up) {
            part.H *= amount;
            part.Y = area.MaxY() - part.H;
        }
        frame.Draw(part, Tint);
    }
    if (Pic) {
        DrawOptions options(Tint);
        options.Flash = Flash;
        options.Grey = isGrey;
        options.Amount = amount;
        options.Filling = DrawOptions::FillDirection(Way);
        Box* box = GetComponent<Box>();
        Rect innerArea = box ? box->Pad.GetInnerArea(area) : area;
        Pic.Draw(Stretch ? innerArea : FitInside(innerArea, Pic.Size()), options);
    }
}
