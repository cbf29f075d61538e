#include "engine/pictures/Picture.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/pictures/Ghost.h"
#include "engine/pictures/RecipeBook.h"

namespace {
enum Version { Plain, White, Grey };
constexpr float largest = 1000;  // pixels of one picture
constexpr float hazy = .05f;     // what is so soft gains nothing by more pixels
constexpr float contour = 9;     // pixels of a picture: the lines around a hero

// A picture on the textures: in full size, halved and halved again.
struct Baked {
    float Zoom = 0;
    Rect Place;  // from the upper left corner of the picture, in its own pixels; shadows hang out
    AtlasRegion Sizes[3];

    // The smallest that is not too small where it is seen so big.
    const AtlasRegion& For(float zoom) const {
        constexpr float half = .51f, quarter = .26f;  // and a little more, which nobody sees
        float part = zoom / Zoom;
        if (part > half) return Sizes[0];
        return part > quarter ? Sizes[1] : Sizes[2];
    }
};

// How far shadows and turned parts can hang out on each side, in the picture's own pixels.
float Hang(const Recipe& recipe) { return recipe.GetOverhang(recipe.Size) + 1; }

// The most pixels of a texture that one of its own may take.
float MostZoom(const Recipe& recipe) {
    constexpr float rim = 8;  // with what is lost by rounding
    return (Renderer::MaxTextureSide - rim) / (std::max(recipe.Size.X, recipe.Size.Y) + 2 * Hang(recipe));
}

// Leaves the lines around a figure, so many pixels wide, and fills them with one clear colour.
void TurnIntoGhost(Bitmap& bitmap, float lines, Color fill) {
    const Pixel inside{fill.R, fill.G, fill.B, 1};
    Bitmap around(bitmap.W, bitmap.H);
    for (size_t i = 0; i < around.Pixels.size(); i++) around.Pixels[i].a = 1 - bitmap.Pixels[i].a;
    auto depths = around.ComputeDistanceField();
    for (size_t i = 0; i < depths.size(); i++) {
        float clear = std::clamp(lines + 1 - depths[i], 0.f, 1.f);
        bitmap.Pixels[i] = bitmap.Pixels[i] * clear + inside * (bitmap.Pixels[i].a * (1 - clear));
    }
}

// Paints a recipe, with room for what hangs out on each side.
Bitmap PaintLayer(const Recipe& recipe, float zoom) {
    float hang = Hang(recipe);
    Vec whole = (recipe.Size + Vec{hang, hang} * 2) * zoom;
    Bitmap canvas(int(whole.X) + 1, int(whole.Y) + 1);
    Point middle = Point() + recipe.Size.ScaledBy({.5f + recipe.X, .5f + recipe.Y});
    Rect area = Rect::FromCenter(middle, recipe.Size.ScaledBy(recipe.GetRelativeSize()));
    recipe.Paint(canvas, area, zoom, Point{hang * zoom, hang * zoom});
    return canvas;
}

// Returns the average color of a bitmap. Colorful pixels count most, so outlines hardly change it.
Color FindMainColor(const Bitmap& bitmap) {
    Pixel sum{};
    for (const Pixel& p : bitmap.Pixels) {
        float saturation = std::max({p.r, p.g, p.b}) - std::min({p.r, p.g, p.b});
        sum += p * (saturation * saturation + .001f);
    }
    sum -= std::min({sum.r, sum.g, sum.b}) * .6f;  // less gray
    float brightest = std::max({sum.r, sum.g, sum.b});
    return brightest > 0 ? Color{sum.r / brightest, sum.g / brightest, sum.b / brightest} : Color();
}

Baked Bake(const Recipe& recipe, float zoom, Version version) {
    float hang = Hang(recipe);
    Bitmap canvas = PaintLayer(recipe, zoom);

    constexpr int rim = 2;  // empty, so that turned pictures are smooth at their sides
    auto roomFor = [](int pixels) { return (pixels + 2 * rim + 3) / 4 * 4; };  // that can be halved twice
    Vec corner{-rim, -rim};
    Bitmap seen = canvas.Trimmed(&corner), bitmap(roomFor(seen.W), roomFor(seen.H));
    bitmap.Overlay(seen, rim, rim);
    if (recipe.Ghost) TurnIntoGhost(bitmap, contour * zoom, *recipe.Ghost);
    if (version == White) bitmap = bitmap.Silhouette(1);
    if (version == Grey)
        for (auto& p : bitmap.Pixels) p.rgb = p.r * .3f + p.g * .55f + p.b * .15f;

    Baked baked{zoom, {corner.X / zoom - hang, corner.Y / zoom - hang, bitmap.W / zoom, bitmap.H / zoom}, {}};
    for (AtlasRegion& patch : baked.Sizes) {
        patch = Renderer::AddToAtlas(bitmap);
        bitmap = bitmap.Halved();
    }
    return baked;
}
}  // namespace

struct MadePicture {
    std::string Name;
    ::Recipe Recipe;
    Baked Versions[3];
    std::optional<Color> MainColor;  // computed when it is first needed

    // Bakes it if it is not there, or much too small for what is asked.
    const Baked& At(float zoom, Version version) {
        float wanted = Renderer::GetScreenTransform().GetScale(),
              most = largest / std::max(Recipe.Size.X, Recipe.Size.Y);
        if (version == White) wanted /= 2;  // a flash is over before anybody looks closely
        else if (Recipe.Soft < hazy)
            while (wanted * 1.5f < zoom && wanted * 2 <= most) wanted *= 2;
        wanted = std::min(wanted, MostZoom(Recipe));
        Baked& baked = Versions[version];
        if (baked.Zoom < wanted || !std::ranges::all_of(baked.Sizes, Renderer::IsInAtlas))
            baked = Bake(Recipe, std::max(wanted, baked.Zoom), version);
        return baked;
    }
};

namespace {
const RecipeBook& Recipes() {
    static const RecipeBook book("assets/pictures");
    return book;
}

std::map<std::string, MadePicture, std::less<>> pictures;  // all that were asked for

MadePicture* Add(std::string name, Recipe recipe) {
    MadePicture& made = pictures[name];
    made.Name = std::move(name);
    made.Recipe = std::move(recipe);
    return &made;
}

// The part of a picture that is filled from the left, or from below; from 0 to 1 each way.
Rect FilledPart(const DrawOptions& look) {
    if (look.Filling == DrawOptions::Right) return {0, 0, look.Amount, 1};
    return {0, 1 - look.Amount, 1, look.Amount};
}

// The part of a rectangle that a clock hand has passed, from the top on.
void DrawRound(const AtlasRegion& patch, const Rect& to, float amount, Color tint) {
    constexpr float eighth = .125f;
    auto border = [&](float turn) {  // where the hand meets the sides of a square from 0 to 1
        Vec hand = Vec{0, -1}.Rotated(turn * 360);
        return Point{.5f, .5f} + hand * (.5f / std::max(std::fabs(hand.X), std::fabs(hand.Y)));
    };
    auto corner = [&](Point on) { return Renderer::Vertex{to.MinCorner() + to.Size().ScaledBy(on.ToVec()), on, tint}; };
    for (float turn = 0; turn < amount; turn += eighth) {
        Renderer::Vertex piece[] = {corner({.5f, .5f}), corner(border(turn)),
                                    corner(border(std::min(amount, turn + eighth)))};
        Renderer::DrawPolygon(patch, piece);
    }
}
}  // namespace

Picture Picture::Find(std::string_view name) {
    if (auto known = pictures.find(name); known != pictures.end()) return Picture(&known->second);
    std::optional<Recipe> recipe = Recipes().Find(name);
    return recipe ? Picture(Add(std::string(name), *std::move(recipe))) : Picture();
}

namespace {
// The picture with a change to its recipe, known by its name and a mark. One without a recipe stays as it is.
Picture Changed(const Picture& picture, const std::string& mark, auto change) {
    std::string name = picture.Name() + "@" + mark;
    if (Picture known = Picture::Find(name)) return known;
    auto plain = pictures.find(picture.Name());
    if (plain == pictures.end()) return picture;
    change(Add(name, plain->second.Recipe)->Recipe);
    return Picture::Find(name);
}

bool IsSketch(const Picture& picture) {
    auto found = pictures.find(picture.Name());
    return found != pictures.end() && found->second.Recipe.Sketch != 0;
}
}  // namespace

Picture GetPictureInStance(const Picture& picture, Stance stance) {
    if (stance == Stance::Rests || !IsSketch(picture)) return picture;
    return Changed(picture, std::to_string(int(stance)), [stance](Recipe& recipe) { recipe.Stands = stance; });
}

Picture MakeGhostPicture(const Picture& figure, Color fillColor) {
    return Changed(figure, "ghost" + ToText(fillColor), [fillColor](Recipe& recipe) { recipe.Ghost = fillColor; });
}

Picture Picture::FindOrPlaceholder(std::string_view name) {
    if (Picture found = Find(name)) return found;
    static std::map<std::string, MadePicture, std::less<>> missing;
    auto [place, fresh] = missing.try_emplace(std::string(name));
    MadePicture& placeholder = place->second;
    if (fresh) {
        placeholder.Name = name;
        placeholder.Recipe.Fill = Color{1, .2f, .8f, .6f};
        placeholder.Recipe.Edge = {6, {1, 1, 1}};
        placeholder.Recipe.Layers.emplace_back().Sign = "?";
        LogError("There is no picture " + placeholder.Name);
    }
    return Picture(&placeholder);
}

const std::string& Picture::Name() const {
    static const std::string none;
    return made ? made->Name : none;
}

Vec Picture::Size() const { return made ? made->Recipe.Size : Vec(); }

Color Picture::MainColor() const {
    if (!made) return {};
    if (!made->MainColor) {
        constexpr float side = 40;  // pixels; enough for an average
        made->MainColor = FindMainColor(PaintLayer(made->Recipe, side / std::max(Size().X, Size().Y)));
    }
    return *made->MainColor;
}

void Picture::Draw(const Rect& area, const DrawOptions& options) const {
    if (!made || area.IsEmpty() || options.Amount <= 0) return;
    Vec stretch = {area.W / Size().X, area.H / Size().Y};
    float zoom = Renderer::GetTransform().GetScale() * std::max(stretch.X, stretch.Y);
    auto draw = [&](Version version, Color tint) {
        const Baked& baked = made->At(zoom, version);
        const AtlasRegion& patch = baked.For(zoom);
        Rect place{area.X + baked.Place.X * stretch.X, area.Y + baked.Place.Y * stretch.Y, baked.Place.W * stretch.X,
                   baked.Place.H * stretch.Y};
        if (options.Amount >= 1) return Renderer::DrawImage(patch, place, {tint, options.Glow});
        if (options.Filling == DrawOptions::Round) return DrawRound(patch, place, options.Amount, tint);
        Rect part = FilledPart(options);
        Renderer::DrawImage(
            patch, {place.X + part.X * place.W, place.Y + part.Y * place.H, part.W * place.W, part.H * place.H},
            {tint, options.Glow}, part);
    };
    constexpr float hangsOut = .3f;  // of its longer side, at most: shadows and what is turned
    if (!Renderer::IsAreaVisible(area.Inset(-hangsOut * std::max(area.W, area.H)))) return;
    if (options.Flash.A < 1) draw(options.Grey ? Grey : Plain, options.Tint);
    if (options.Flash.A > 0) draw(White, options.Flash.WithAlpha(options.Flash.A * options.Tint.A));
}

bool FromText(std::string_view text, Picture& result) {
    result = Picture::FindOrPlaceholder(text);
    return bool(Picture::Find(text));
}
std::string ToText(const Picture& picture) { return picture.Name(); }

std::vector<FileError> GetPictureErrors() { return Recipes().GetErrors(); }
