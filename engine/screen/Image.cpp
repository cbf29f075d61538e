#include "engine/screen/Image.h"

COMPONENT(Image)
static const bool isOpen = OpenToStyles<Image>(ComponentType::Open::Makes);

namespace {
// As big as the area allows without losing its proportions.
Rect Inside(const Rect& area, Vec size) {
    if (size.X <= 0 || size.Y <= 0) return area;
    return Rect::Around(area.Center(), size * std::min(area.W / size.X, area.H / size.Y));
}
}  // namespace

bool Image::Set(std::string_view picture) {
    Picture found = Picture::Find(picture);
    if (found) Pic = found;
    return bool(found);
}

Vec Image::Wants(float room) {
    Vec size = Pic ? Pic.Size() : Vec{};
    return size.X > room && room > 0 ? size * (room / size.X) : size;
}

void Image::Draw(const Rect& area, bool grey) {
    grey |= Grey;
    float amount = std::clamp(Amount, 0.f, 1.f);
    if (IsVisible() && amount > 0) {
        FrameStyle frame = *this;
        if (grey) {
            frame.Fill = Greyed(Fill);
            frame.Edge.Tint = Greyed(Edge.Tint);
        }
        Rect part = area;  // a frame gets shorter and keeps its round ends
        if (Way == Filling::Right) part.W = std::max(area.W * amount, std::min(2 * R, area.H));
        if (Way == Filling::Up) {
            part.H *= amount;
            part.Y = area.Bottom() - part.H;
        }
        frame.Draw(part, Tint);
    }
    if (Pic) {
        Look look(Tint);
        look.Flash = Flash;
        look.Grey = grey;
        look.Amount = amount;
        look.Filling = Look::Way(Way);
        Box* box = Get<Box>();
        Rect room = box ? box->Pad.Inside(area) : area;
        Pic.Draw(Stretch ? room : Inside(room, Pic.Size()), look);
    }
}
