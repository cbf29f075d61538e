#include "engine/pictures/TextBlock.h"

#include <cmath>
#include <unordered_map>

// A sign on the textures, ready for one letter size and one outline.
struct DrawnSign {
    std::string Text;
    Face Font;
    int Px;
    float Outline;
    bool IsEmoji;
    Patch Body, Line;
    Vec BodyAt, LineAt;  // from where the sign begins on its line, in real pixels

    void Bake() {
        Bitmap bitmap = Letters::Draw(Font, Text, float(Px), BodyAt = {});
        Body = Draw::Keep(bitmap);
        if (Outline <= 0) return;
        int room = int(std::ceil(Outline)) + 2;
        Bitmap line = bitmap.Padded(room);
        auto away = line.Distances();
        for (size_t i = 0; i < away.size(); i++) line.Pixels[i] = std::clamp(Outline + .5f - away[i], 0.f, 1.f);
        Line = Draw::Keep(line);
        LineAt = BodyAt - Vec{float(room), float(room)};
    }
};

namespace {
DrawnSign* FindSign(std::string_view sign, const TextStyle& style, float letterSize, float zoom) {
    static std::unordered_map<std::string, DrawnSign> signs;
    Face font = style.Font;
    int px = std::max(1, int(letterSize * zoom + .5f)), quarters = int(style.Outline.Width * zoom * 4 + .5f);
    std::string key(sign);
    for (int part : {int(font), px & 0xFF, px >> 8, quarters}) key += char(part);
    auto [found, fresh] = signs.try_emplace(std::move(key));
    if (fresh) found->second = {std::string(sign), font, px, quarters / 4.f, Letters::IsEmoji(sign), {}, {}, {}, {}};
    return &found->second;
}

bool ReadColor(std::string_view name, Color& to) {
    static const std::map<std::string_view, const char*> names = {
        {"red", "#FF4A3A"},   {"green", "#5EE04A"}, {"blue", "#4AA8FF"},   {"yellow", "#FFE14A"},
        {"white", "#FFFFFF"}, {"black", "#000000"}, {"orange", "#FF9A2A"}, {"purple", "#C07AFF"},
        {"grey", "#A0A0B0"},  {"gray", "#A0A0B0"},  {"cyan", "#5AE8F0"},   {"magenta", "#FF6AE0"}};
    auto found = names.find(name);
    return FromText(found == names.end() ? name : found->second, to);
}

// What letters are coloured with while the game runs must stand out from a dark outline, in which pure red would drown.
Color StandingOut(const Color& color, const Edge& outline) {
    constexpr float dark = .25f, enough = .58f;
    float light = color.Light();
    if (outline.Width <= 0 || outline.Tint.Light() > dark || light >= enough) return color;
    return Lerp(color, Color{1, 1, 1, color.A}, (enough - light) / (1 - light));
}

// A text with its tags taken out: the signs, and how each of them looks.
class TagReader {
public:
    struct Piece {
        std::string_view Sign;
        float Px;
        Ink Colors;
    };

    TagReader(std::string_view text, const TextStyle& style, bool plain)
        : px(style.Px), colors(style.Color), outline(style.Outline) {
        size_t from = 0;
        for (size_t at = 0; at < text.size() && !plain; at++) {
            size_t end = text[at] == '<' ? text.find('>', at) : text.npos;
            if (end == text.npos ||
                !ReadTag(text.substr(at + 1, end - at - 1), [&] { Add(text.substr(from, at - from)); }))
                continue;
            from = end + 1;
            at = end;
        }
        Add(text.substr(std::min(from, text.size())));
    }
    std::vector<Piece> Pieces;

private:
    struct Open {
        std::string_view Tag;
        float Px;
        Ink Colors;
    };

    void Add(std::string_view text) {
        for (auto sign : Letters::Signs(text)) Pieces.push_back({sign, px, colors});
    }

    // False: it only looks like a tag. What stands before it is taken while the look is still the old one.
    template <class F>
    bool ReadTag(std::string_view tag, const F& takeTextBefore) {
        if (tag.starts_with('/')) {
            tag.remove_prefix(1);
            if (tag != "color" && tag != "size" && tag != "b" && tag != "i") return false;
            takeTextBefore();
            for (size_t i = open.size(); i-- > 0;)
                if (open[i].Tag == tag) {
                    px = open[i].Px;
                    colors = open[i].Colors;
                    open.resize(i);
                    break;
                }
            return true;
        }
        size_t equals = std::min(tag.find('='), tag.size());
        std::string_view name = tag.substr(0, equals), value = tag.substr(std::min(equals + 1, tag.size()));
        Color color;
        float size = 0;
        if (name == "color"  ? !ReadColor(value, color)
            : name == "size" ? !ReadValue(Value(std::string(value)), size) || size <= 0
                             : tag != "b" && tag != "i")
            return false;
        takeTextBefore();
        open.push_back({name, px, colors});
        if (name == "color") colors = StandingOut(color, outline);
        if (name == "size") px = size;
        return true;
    }

    float px;
    Ink colors;
    Edge outline;
    std::vector<Open> open;
};
}  // namespace

void TextBlock::Set(std::string_view newText, const TextStyle& newStyle, float newWidth, Align newAlign,
                    bool newPlain) {
    if (text == newText && style == newStyle && width == newWidth && align == newAlign && plain == newPlain) return;
    text = newText;
    style = newStyle;
    width = newWidth;
    align = newAlign;
    plain = newPlain;
    Lay();
}

void TextBlock::Lay() {
    std::vector<TagReader::Piece> pieces = TagReader(text, style, plain).Pieces;
    std::vector<float> advances(pieces.size());
    for (size_t i = 0; i < pieces.size(); i++)
        advances[i] = pieces[i].Px * Letters::Advance(style.Font, pieces[i].Sign,
                                                      i + 1 < pieces.size() ? pieces[i + 1].Sign : std::string_view());

    signs.clear();
    zoom = Draw::ScreenSpace().Zoom();
    size = {};
    lines = 0;
    torn = false;
    std::vector<std::pair<size_t, float>> ends;  // of each line: its last sign, its width
    for (size_t first = 0; first < pieces.size();) {
        // As far as the width goes, then back to the last blank.
        size_t end = first, blank = pieces.size();
        float wide = 0, wideAtBlank = 0, px = style.Px;
        for (; end < pieces.size() && pieces[end].Sign != "\n"; end++) {
            if (pieces[end].Sign == " ") {
                blank = end;
                wideAtBlank = wide;
            } else if (width > 0 && wide + advances[end] > width && end > first) break;
            wide += advances[end];
        }
        bool broken = end < pieces.size() && pieces[end].Sign != "\n";
        if (broken && blank < end) {
            end = blank;
            wide = wideAtBlank;
        } else torn |= broken;
        for (size_t i = first; i < end; i++) px = std::max(px, pieces[i].Px);

        float x = 0;
        for (size_t i = first; i < end; x += advances[i++]) {
            if (pieces[i].Sign == " ") continue;
            DrawnSign* drawn = FindSign(pieces[i].Sign, style, pieces[i].Px, zoom);
            signs.push_back({drawn, {x, size.Y + px * .95f}, pieces[i].Px, pieces[i].Colors});
        }
        ends.push_back({signs.size(), wide});
        size = {std::max(size.X, wide), size.Y + px * 1.2f};
        lines++;
        bool skips = end < pieces.size() && (pieces[end].Sign == "\n" || pieces[end].Sign == " ");
        first = end + skips;
    }
    if (width > 0) size.X = std::max(size.X, width);
    size_t i = 0;
    for (auto& [end, wide] : ends)
        for (float free = size.X - wide; i < end; i++)
            signs[i].At.X += align == Align::Left ? 0 : align == Align::Right ? free : free / 2;
}

void TextBlock::Draw(Point corner, ::Color tint) const {
    if (signs.empty() ||
        !Draw::Sees(Rect{corner.X, corner.Y, size.X, size.Y}.Inset(-style.Outline.Width - style.Shade)))
        return;
    if (float now = Draw::ScreenSpace().Zoom(); now != zoom) {
        zoom = now;
        for (auto& s : signs) s.Drawn = FindSign(s.Drawn->Text, style, s.Px, zoom);
    }
    tint = StandingOut(tint, style.Outline);
    const Space& here = Draw::Here();
    if (here.XAxis == Vec{zoom, 0}) {  // a text that stands still is sharpest on whole pixels
        Point real = here.Out(corner);
        corner = here.In(Point{std::round(real.X), std::round(real.Y)});
    }
    auto place = [&](const Placed& s, const Patch& patch, Vec at) {
        Vec begin = s.At.FromOrigin() * zoom;
        Point p = corner + (Vec{std::round(begin.X), std::round(begin.Y)} + at) / zoom;
        return Rect{p.X, p.Y, patch.Part.W / zoom, patch.Part.H / zoom};
    };
    for (auto& s : signs)
        if (!Draw::Has(s.Drawn->Body)) s.Drawn->Bake();
    if (style.Outline.Width > 0)
        for (float drop : {style.Shade, 0.f}) {
            for (auto& s : signs)
                Draw::Image(s.Drawn->Line, place(s, s.Drawn->Line, s.Drawn->LineAt).Moved({0, drop}),
                            style.Outline.Tint * tint);
            if (style.Shade == 0) break;
        }
    for (auto& s : signs) {
        Rect to = place(s, s.Drawn->Body, s.Drawn->BodyAt);
        auto colorAt = [&](float y) {  // from the top of the capitals to the line
            float t = std::clamp((y - corner.Y - s.At.Y) / (.74f * s.Px) + 1, 0.f, 1.f);
            return Lerp(s.Colors.Top, s.Colors.Bottom, t) * tint;
        };
        Ink ink = s.Drawn->IsEmoji ? Ink(tint) : Ink(colorAt(to.Y), colorAt(to.Bottom()));
        Draw::Image(s.Drawn->Body, to, ink);
    }
}
