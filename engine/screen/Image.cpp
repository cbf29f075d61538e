#include "engine/screen/Image.h"

COMPONENT(Image)
static const bool isOpen = AllowStyles<Image>(ComponentType::StyleAccess::AddsComponent);

namespace {
// As big as the area allows without losing its proportions.
Rect Inside(const Rect& area, Vec size) {
    if (size.X <= 0 || size.Y <= 0) return area;
    return Rect::FromCenter(area.Center(), size * std::min(area.W / size.X, area.H / size.Y));
}
}  // namespace

bool Image::SetPicture(std::string_view name) {
    Picture found = Picture::Find(name);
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
        Rect part = area;  // a frame gets shorter and keeps its round ends
        if (Way == Filling::Right) part.W = std::max(area.W * amount, std::min(2 * R, area.H));
        if (Way == Filling::Up) {
            part.H *= amount;
            part.Y = area.MaxY() - part.H;
        }
        frame.Draw(part, Tint);
    }
    if (Pic) {
        DrawOptions look(Tint);
        look.Flash = Flash;
        look.Grey = isGrey;
        look.Amount = amount;
        look.Filling = DrawOptions::FillDirection(Way);
        Box* box = Get<Box>();
        Rect room = box ? box->Pad.GetInnerArea(area) : area;
        Pic.Draw(Stretch ? room : Inside(room, Pic.Size()), look);
    }
}
