/*
 * Turns markup lines into recipes and paints recipes on bitmaps. RecipeBook loads the lines once;
 * Find and Faults then run a Cook, which first gathers the values of the blanks and then reads
 * words and layers with them. Paint draws a recipe on a bitmap of its own, calls itself for the
 * layers, applies the effects to the whole and lays the result on the target. Each effect works on
 * the pixels that the one before it left, so their order matters.
 */
#include "engine/pictures/Recipe.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/MarkupFields.h"
#include "engine/pictures/Letters.h"
#include "engine/pictures/Sketch.h"

namespace {
// Coverage by distance to the nearest side. The corners are pulled in by round and half a pixel,
// and the mask reaches out again by round, which makes them round. With w = 100 and round = 10, X
// = .5 lies at 89.5 and the border at 99.5.
Bitmap PolygonMask(const std::vector<Vec>& points, int w, int h, float round) {
    Bitmap mask(w, h);
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) {
            Vec p{x + .5f, y + .5f};
            float nearest = 1e9f;
            bool inside = false;
            // Starting with the last point as the one before closes the polygon.
            for (size_t i = 0, before = points.size() - 1; i < points.size(); before = i++) {
                auto corner = [&](size_t k) {
                    return Vec{w / 2.f + points[k].X * (w - 2 * round - 1),
                               h / 2.f + points[k].Y * (h - 2 * round - 1)};
                };
                Vec a = corner(i), b = corner(before), side = b - a;
                // The nearest place on the side, kept between its ends. The lower limit avoids a
                // division by 0 when two corners are equal.
                float along = std::clamp(Dot(p - a, side) / std::max(1e-6f, side.SqrLength()), 0.f, 1.f);
                nearest = std::min(nearest, (p - a - side * along).Length());
                // Each side to the right of the pixel switches between inside and outside. The
                // first test leaves out level sides, so side.Y is not 0 in the division.
                if ((a.Y > p.Y) != (b.Y > p.Y) && p.X < a.X + (p.Y - a.Y) * side.X / side.Y) inside = !inside;
            }
            mask.At(x, y) = std::clamp(.5f + round + (inside ? nearest : -nearest), 0.f, 1.f);
        }
    return mask;
}

// The strokes of the sign in white, or the emoji as it is, as big as fits.
Bitmap SignBitmap(const std::string& sign, Vec room) {
    Vec corner;
    if (Letters::IsEmoji(sign)) {
        Bitmap emoji = Letters::Draw(Face::Black, sign, Letters::EmojiPixels, corner);
        float fit = std::min(room.X / emoji.W, room.Y / emoji.H);
        Bitmap scaled = emoji.Scaled(std::max(1, int(emoji.W * fit + .5f)), std::max(1, int(emoji.H * fit + .5f)));
        // At a fit of 2, alpha .25 becomes 0, .5 stays and .75 becomes 1. Colours are stored
        // multiplied by alpha, so the whole pixel is scaled.
        if (fit > 1.3f)  // what was one soft pixel at its border would be several now
            for (auto& p : scaled.Pixels)
                if (p.a > 0) p *= std::clamp((p.a - .5f) * fit + .5f, 0.f, 1.f) / p.a;
        return scaled;
    }
    std::vector<std::pair<Bitmap, Vec>> letters;
    float wide = 0, size = room.Y * 1.35f;  // capitals are .74 of the letter size
    for (auto s : Letters::Signs(sign)) wide += Letters::Advance(Face::Black, s) * size;
    // Too wide a text shrinks in height too, so the letters keep their shape.
    if (wide > room.X) {
        size *= room.X / wide;
        wide = room.X;
    }
    Bitmap line(int(wide) + 4, int(size * 1.5f) + 4);
    float x = 2;
    for (auto s : Letters::Signs(sign)) {
        Bitmap letter = Letters::Draw(Face::Black, s, size, corner);
        line.Lay(letter, int(x + corner.X + .5f), int(size + corner.Y + .5f));
        x += Letters::Advance(Face::Black, s) * size;
    }
    // Without the empty margins, Paint can centre the strokes themselves.
    return line.Trimmed();
}

// Uses only the alpha of the bitmap and replaces its colours with a gradient from top to bottom.
// Rows count from their middle: of two rows, the first is at .25 and the second at .75.
void Colour(Bitmap& bitmap, const Ink& ink) {
    Pixel top = ToPixel(ink.Top), bottom = ToPixel(ink.Bottom);
    for (int y = 0; y < bitmap.H; y++)
        for (int x = 0; x < bitmap.W; x++)
            bitmap.At(x, y) = (top + (bottom - top) * ((y + .5f) / bitmap.H)) * bitmap.At(x, y).a;
}

// Turns the colours around the grey axis and multiplies them.
void Recolour(Bitmap& bitmap, float hue, Color tint) {
    constexpr float rootOfThird = .57735f;
    float c = std::cos(hue / DegreesPerRadian), s = std::sin(hue / DegreesPerRadian);
    // At 120 degrees, third and root are both about .5, so red moves to green, green to blue and
    // blue to red. At 0 both are 0 and nothing turns.
    float third = (1 - c) / 3, root = s * rootOfThird;
    Pixel times = {tint.R, tint.G, tint.B, 1};
    for (auto& p : bitmap.Pixels) {
        Pixel turned = {p.r * (c + third) + p.g * (third - root) + p.b * (third + root),
                        p.r * (third + root) + p.g * (c + third) + p.b * (third - root),
                        p.r * (third - root) + p.g * (third + root) + p.b * (c + third), p.a};
        // A colour multiplied by alpha must not exceed that alpha, and turning can push it out of
        // this range.
        for (int i = 0; i < 3; i++) turned[i] = std::clamp(float(turned[i]), 0.f, float(p.a));
        p = turned * times * tint.A;
    }
}

// The same with lines around everything it covers.
Bitmap Outlined(const Bitmap& inner, const Edge& edge, const Edge& rim, float zoom) {
    // The result is no bigger than the input, so the caller must leave room for the lines.
    Bitmap out(inner.W, inner.H);
    auto away = inner.Distances();
    Pixel near = ToPixel(edge.Tint), far = ToPixel(rim.Tint);
    for (size_t i = 0; i < away.size(); i++) {
        // With a reach of 5 at zoom 1, a pixel 4.5 away is full, one 5 away half and one 5.5 away
        // clear.
        auto within = [&](float reach) { return std::clamp(reach * zoom + .5f - away[i], 0.f, 1.f); };
        Pixel line = rim.Width > 0 ? far * within(edge.Width + rim.Width) : Pixel(0);
        // The rim is measured from the shape too, so the edge goes over its inner part.
        if (edge.Width > 0) line = near * within(edge.Width) + line * (1 - near.a * within(edge.Width));
        out.Pixels[i] = inner.Pixels[i] + line * (1 - inner.Pixels[i].a);
    }
    return out;
}

// Darkens it towards its feet; from one height to the other it is so many pixels.
void Dim(Bitmap& bitmap, float by, float middle, float height) {
    for (int y = 0; y < bitmap.H; y++) {
        // Squared below, so the shade grows slowly: with by = .4, the middle keeps .9 of its
        // brightness and the feet .6.
        float down = std::clamp((y - middle) / height + .5f, 0.f, 1.f);
        for (int x = 0; x < bitmap.W; x++) bitmap.At(x, y).rgb *= 1 - by * down * down;
    }
}

// Paints a layer, but nothing of it outside of that coat.
void PaintInside(const Coat& border, const Recipe& layer, Bitmap& onto, const Rect& place, float zoom, Point origin) {
    Bitmap part(onto.W, onto.H), mask(onto.W, onto.H);
    layer.Paint(part, place, zoom, origin);
    Paint(mask, border, zoom, origin);
    for (size_t i = 0; i < part.Pixels.size(); i++) part.Pixels[i] *= mask.Pixels[i].a;
    onto.Lay(part, 0, 0);
}

Bitmap Turned(const Bitmap& from, float degrees, bool flip, Point around) {
    Bitmap out(from.W, from.H);
    // Leads from a target pixel back to its source. Going this way leaves no holes between turned
    // pixels.
    Space back = Space::At(around, {flip ? -1.f : 1.f, 1}, degrees);
    for (int y = 0; y < out.H; y++)
        for (int x = 0; x < out.W; x++) {
            Point p = around + (back.Out(Point{x + .5f, y + .5f} - around)) - Vec{.5f, .5f};
            int left = int(std::floor(p.X)), top = int(std::floor(p.Y));
            // Blending needs four neighbours, so places without all of them are skipped.
            if (left < 0 || top < 0 || left + 1 >= from.W || top + 1 >= from.H) continue;
            float fx = p.X - left, fy = p.Y - top;
            out.At(x, y) = (from.At(left, top) * (1 - fx) + from.At(left + 1, top) * fx) * (1 - fy) +
                           (from.At(left, top + 1) * (1 - fx) + from.At(left + 1, top + 1) * fx) * fy;
        }
    return out;
}
}  // namespace

// Paint grows its area by this, and whatever reaches further is cut off. A turned picture of 100
// by 100 without other effects gets 2 + 25 = 27 on each side.
float Recipe::Hangs(Vec size) const {
    float most = std::max(size.X, size.Y);
    return 2 + Side + 2 * Shadow + Soft * size.X + (Turn != 0 ? .25f * most : 0) + (Layers.empty() ? 0 : .2f * most);
}

void Recipe::Paint(Bitmap& onto, const Rect& area, float zoom, Point onOnto) const {
    // On a bitmap of its own, no bigger than it needs.
    Rect needed = area.Inset(-Hangs(area.Size()));
    int left = std::max(0, int(onOnto.X + needed.X * zoom)), top = std::max(0, int(onOnto.Y + needed.Y * zoom));
    int right = std::min(onto.W, int(onOnto.X + needed.Right() * zoom) + 1);
    int bottom = std::min(onto.H, int(onOnto.Y + needed.Bottom() * zoom) + 1);
    if (left >= right || top >= bottom) return;
    Bitmap own(right - left, bottom - top);
    // The same place, counted from the corner of the own bitmap: with onOnto.X = 100 and left = 60
    // it is 40.
    Point origin = onOnto - Vec{float(left), float(top)};

    bool drawn = !Sign.empty() || !Points.empty();
    bool frame = !drawn && Sketch == 0 && IsVisible();
    // A frame gets its lines from its coats. Everything else is drawn smaller, so that the lines
    // added later fit into the area.
    Rect room = frame ? area : area.Inset(Edge.Width + Rim.Width);
    Point middle = origin + room.Center().FromOrigin() * zoom;
    if (drawn) {
        Vec size = room.Size() * zoom;
        Bitmap content = Points.empty()
                             ? SignBitmap(Sign, size)
                             : PolygonMask(Points, std::max(1, int(size.X)), std::max(1, int(size.Y)), R * zoom);
        // Letters and polygons are only masks and need the fill. An emoji keeps its own colours.
        if (IsVisible() && (!Points.empty() || !Letters::IsEmoji(Sign))) Colour(content, Fill);
        own.Lay(content, int(std::round(middle.X - content.W / 2.f)), int(std::round(middle.Y - content.H / 2.f)));
    }
    if (frame)
        for (auto& coat : Coats(area)) ::Paint(own, coat, zoom, origin);
    if (Sketch > 0) {
        PaintSketch(*this, own, Rect::Around(middle, room.Size() * zoom));
    } else {
        // The radius shrinks with the border, so that both curves run side by side: 12 with an
        // edge of 5 gives 7.
        Coat inside{area.Inset(Edge.Width), std::max(0.f, Radius(area) - Edge.Width), Color{}};
        for (auto& layer : Layers) {
            Point center = room.Center() + room.Size().Times({layer.X, layer.Y});
            Rect place = Rect::Around(center, room.Size().Times(layer.Share()));
            if (frame && layer.Inside) PaintInside(inside, layer, own, place, zoom, origin);
            else layer.Paint(own, place, zoom, origin);
        }
    }
    // The layers are already in the bitmap, so they change too. The outline comes later and keeps
    // its own colours.
    if (Hue != 0 || !(Tint == Color{})) Recolour(own, Hue, Tint);
    if (Dim > 0) ::Dim(own, Dim, middle.Y, area.H * zoom);
    if (Turn != 0 || Flip) own = Turned(own, Turn, Flip, middle);
    if (Soft > 0) own = own.Blurred(Soft * area.W * zoom);

    if (!frame && Edge.Width + Rim.Width > 0) own = Outlined(own, Edge, Rim, zoom);
    // Goes under the picture, so it must be laid first. It is taken after the outline and
    // therefore includes it.
    if (!frame && Shadow > 0)
        onto.Lay(own.Silhouette(Pixel{.02f, .01f, .05f, .4f}).Blurred(Shadow * zoom), left,
                 top + int(Shadow * .6f * zoom));
    onto.Lay(own, left, top);
}

namespace {
// Names and what they stand for; of two with one name the first holds.
using Blanks = std::vector<std::pair<std::string_view, std::string_view>>;
bool IsBlank(std::string_view text) { return text.starts_with('$'); }

// Make one for each recipe, because LeftOpen is never reset. The blanks are views into the texts
// of Lines, which must stay unchanged meanwhile.
struct Cook {
    static constexpr int Deepest = 16;  // guards against lines that start from each other
    const std::map<std::string, MarkupLine, std::less<>>& Lines;
    std::vector<Fault>& Faults;
    bool LeftOpen = false;  // some blank

    // Reads a picture or a layer. What it fills in itself holds over what is filled in `around` it.
    void Make(const MarkupLine& line, Recipe& to, const Blanks& around = {}, int depth = 0) {
        // FillIn takes the first match, so this order decides: own values, then those from around,
        // then defaults of the bases.
        Blanks blanks;
        AddOwn(line, blanks);
        blanks.insert(blanks.end(), around.begin(), around.end());
        AddInherited(line, blanks, depth);
        Read(line, to, blanks, depth);
    }

private:
    const MarkupLine* BaseOf(const MarkupWord& word) const {
        auto base = word.Kind == MarkupWord::Plain ? Lines.find(word.Text) : Lines.end();
        return base == Lines.end() ? nullptr : &base->second;
    }

    static void AddOwn(const MarkupLine& line, Blanks& blanks) {
        for (auto& word : line.Words)
            for (auto& [key, value] : word.Arguments)
                if (IsBlank(key)) blanks.emplace_back(key, value);
    }

    // Looks at words as written. A base that is chosen by a blank, such as $hat, does not add its
    // values here.
    void AddInherited(const MarkupLine& line, Blanks& blanks, int depth) const {
        if (depth > Deepest) return;
        for (auto word = line.Words.rbegin(); word != line.Words.rend(); word++)  // the later one holds
            if (const MarkupLine* base = BaseOf(*word)) {
                AddOwn(*base, blanks);
                AddInherited(*base, blanks, depth + 1);
            }
    }

    // Puts in what a blank stands for, which may be another one. False if it stays open.
    bool FillIn(std::string& text, const Blanks& blanks) {
        // If $a and $b stand for each other, the loop gives up after 16 steps and the blank counts
        // as open.
        for (int depth = 0; IsBlank(text) && depth < Deepest; depth++) {
            auto filled = std::ranges::find(blanks, text, &Blanks::value_type::first);
            if (filled == blanks.end()) break;
            text = filled->second;
        }
        LeftOpen |= IsBlank(text);
        return !IsBlank(text);
    }

    // Takes over all that a line says.
    void Read(const MarkupLine& line, Recipe& to, const Blanks& blanks, int depth) {
        if (depth > Deepest) return Faults.push_back(line.Wrong(line.Name + " starts from itself"));
        for (auto& written : line.Words) {
            MarkupWord word{written.Text, written.Kind, {}};
            if (word.Kind == MarkupWord::Plain && !FillIn(word.Text, blanks)) continue;
            for (auto [key, value] : written.Arguments)
                if (!IsBlank(key) && FillIn(value, blanks)) word.Arguments.emplace_back(key, value);
            const MarkupLine* base = BaseOf(word);
            // The base comes before the arguments of its word, so that in Enemy/3 hue=90 the hue
            // is set last.
            if (base) Read(*base, to, blanks, depth + 1);
            if (word.Kind != MarkupWord::Plain) to.Sign = word.Text;
            bool taken = FillFields(to, word, line, "a picture", Faults);
            if (!taken && !base && word.Kind == MarkupWord::Plain)
                Faults.push_back(line.Wrong("no picture or style is called " + word.Text));
        }
        // Layers get the blanks of this line as the ones around them. The new layer's reference
        // stays valid, because Make adds only to that layer's own Layers.
        for (auto& part : line.Parts) Make(part, to.Layers.emplace_back(), blanks, depth);
    }
};
}  // namespace

RecipeBook::RecipeBook(const std::string& folder) {
    for (auto& path : ListFiles(folder, ".txt"))
        for (auto& line : LoadMarkup(path, unread)) {
            auto [first, isNew] = lines.try_emplace(line.Name, line);
            // The first line of a name stays, and later ones only leave a fault.
            if (!isNew) unread.push_back(line.Wrong(line.Name + " is there twice"));
        }
    for (auto& fault : unread) LogError(fault.ToText());
}

std::optional<Recipe> RecipeBook::Find(std::string_view name) const {
    auto line = lines.find(name);
    if (line == lines.end()) return std::nullopt;
    std::vector<Fault> faults;
    Recipe recipe;
    Cook cook{lines, faults};
    cook.Make(line->second, recipe);
    for (auto& fault : faults) LogError(fault.ToText());
    // The faults are logged even if an open blank means there is no picture.
    if (cook.LeftOpen) return std::nullopt;
    return recipe;
}

std::vector<Fault> RecipeBook::Faults() const {
    std::vector<Fault> faults = unread;
    for (auto& [name, line] : lines) {
        Recipe recipe;
        // Only the faults matter here. An open blank is not one, since such lines are pieces for
        // others.
        Cook{lines, faults}.Make(line, recipe);
    }
    return faults;
}
