#include "engine/pictures/Picture.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/pictures/Ghost.h"
#include "engine/pictures/RecipeBook.h"

namespace {
enum Version { Plain, White, Grey };
constexpr float MaxPixels = 1000;         // maximum length of a picture's longer side
constexpr float MaxSharpSoftness = .05f;  // pictures with a stronger blur need no higher resolution
constexpr float GhostOutline = 9;         // width of a figure's outline, in pixels of the picture

// A rendered picture in the texture atlas, in full, half and quarter size.
struct RenderedPicture {
    float Zoom = 0;
    Rect Area;  // drawn area in the picture's own pixels; shadows extend beyond the picture
    AtlasRegion Sizes[3];

    // Returns the smallest version with enough resolution for `zoom`.
    const AtlasRegion& SelectRegion(float zoom) const {
        // Slightly more than the exact fractions, because the difference is invisible.
        constexpr float half = .51f, quarter = .26f;
        float part = zoom / Zoom;
        if (part > half) return Sizes[0];
        return part > quarter ? Sizes[1] : Sizes[2];
    }
};

// Returns the margin for shadows and rotated layers, in the picture's own pixels.
float GetMargin(const PictureRecipe& recipe) { return recipe.GetMaxOverhang(recipe.Size) + 1; }

// Returns the highest zoom at which the picture still fits on a texture.
float GetMaxZoom(const PictureRecipe& recipe) {
    constexpr float border = 8;  // margin in the atlas, including rounding
    return (Renderer::MaxTextureSide - border) / (std::max(recipe.Size.X, recipe.Size.Y) + 2 * GetMargin(recipe));
}

// Fills the inside of a figure with one color and keeps its outline. `outlineWidth` is in pixels.
void TurnIntoGhost(Bitmap& bitmap, float outlineWidth, Color fill) {
    const Pixel inside{fill.R, fill.G, fill.B, 1};
    Bitmap inverted(bitmap.W, bitmap.H);
    for (size_t i = 0; i < inverted.Pixels.size(); i++) inverted.Pixels[i].a = 1 - bitmap.Pixels[i].a;
    auto distances = inverted.ComputeDistanceField();
    for (size_t i = 0; i < distances.size(); i++) {
        float outlineShare = std::clamp(outlineWidth + 1 - distances[i], 0.f, 1.f);
        bitmap.Pixels[i] = bitmap.Pixels[i] * outlineShare + inside * (bitmap.Pixels[i].a * (1 - outlineShare));
    }
}

// Renders a recipe, with a margin for shadows and rotated layers.
Bitmap RenderRecipe(const PictureRecipe& recipe, float zoom) {
    float margin = GetMargin(recipe);
    Vec whole = (recipe.Size + Vec{margin, margin} * 2) * zoom;
    Bitmap canvas(int(whole.X) + 1, int(whole.Y) + 1);
    Point middle = Point() + recipe.Size.ScaledBy({.5f + recipe.X, .5f + recipe.Y});
    Rect area = Rect::FromCenter(middle, recipe.Size.ScaledBy(recipe.GetRelativeSize()));
    recipe.Paint(canvas, area, zoom, Point{margin * zoom, margin * zoom});
    return canvas;
}

// Returns the average color of a bitmap. Saturated pixels count most, so outlines hardly change it.
Color FindMainColor(const Bitmap& bitmap) {
    Pixel sum{};
    for (const Pixel& p : bitmap.Pixels) {
        float saturation = std::max({p.r, p.g, p.b}) - std::min({p.r, p.g, p.b});
        sum += p * (saturation * saturation + .001f);
    }
    sum -= std::min({sum.r, sum.g, sum.b}) * .6f;  // makes the color less gray
    float brightest = std::max({sum.r, sum.g, sum.b});
    return brightest > 0 ? Color{sum.r / brightest, sum.g / brightest, sum.b / brightest} : Color();
}

RenderedPicture Render(const PictureRecipe& recipe, float zoom, Version version) {
    float margin = GetMargin(recipe);
    Bitmap canvas = RenderRecipe(recipe, zoom);

    constexpr int border = 2;  // empty border that smooths the edges of rotated pictures
    auto getPaddedSize = [](int pixels) {
        return (pixels + 2 * border + 3) / 4 * 4;
        // Rounds up to a multiple of 4, so that the size can be halved twice.
    };
    Vec corner{-border, -border};
    Bitmap trimmed = canvas.MakeTrimmedCopy(&corner);
    Bitmap bitmap(getPaddedSize(trimmed.W), getPaddedSize(trimmed.H));
    bitmap.DrawBitmap(trimmed, border, border);
    if (recipe.Ghost) TurnIntoGhost(bitmap, GhostOutline * zoom, *recipe.Ghost);
    if (version == White) bitmap = bitmap.MakeSilhouette(1);
    if (version == Grey)
        for (auto& p : bitmap.Pixels) p.rgb = p.r * .3f + p.g * .55f + p.b * .15f;

    RenderedPicture rendered{
        zoom, {corner.X / zoom - margin, corner.Y / zoom - margin, bitmap.W / zoom, bitmap.H / zoom}, {}};
    for (AtlasRegion& region : rendered.Sizes) {
        region = Renderer::AddToAtlas(bitmap);
        bitmap = bitmap.MakeHalfSizeCopy();
    }
    return rendered;
}
}  // namespace

struct PictureData {
    std::string Name;
    ::PictureRecipe Recipe;
    RenderedPicture Versions[3];
    std::optional<Color> MainColor;  // computed on first use

    // Returns the picture for this zoom. Renders it again if it is no longer in the atlas or if its resolution is much
    // too low.
    const RenderedPicture& GetRendered(float zoom, Version version) {
        constexpr float maxMagnification = 1.5f;
        float requiredZoom = Renderer::GetScreenTransform().GetAverageScale();
        float maxZoom = MaxPixels / std::max(Recipe.Size.X, Recipe.Size.Y);
        bool needsDetails = version != White && Recipe.Soft < MaxSharpSoftness;
        if (version == White) requiredZoom /= 2;  // a white flash is too short to show details
        while (needsDetails && requiredZoom * maxMagnification < zoom && requiredZoom * 2 <= maxZoom) requiredZoom *= 2;
        requiredZoom = std::min(requiredZoom, GetMaxZoom(Recipe));
        RenderedPicture& rendered = Versions[version];
        if (rendered.Zoom < requiredZoom || !std::ranges::all_of(rendered.Sizes, Renderer::IsInAtlas))
            rendered = Render(Recipe, std::max(requiredZoom, rendered.Zoom), version);
        return rendered;
    }
};

namespace {
const RecipeBook& GetRecipes() {
    static const RecipeBook book("assets/pictures");
    return book;
}

std::map<std::string, PictureData, std::less<>> pictures;  // all requested pictures

PictureData* AddPicture(std::string name, PictureRecipe recipe) {
    PictureData& data = pictures[name];
    data.Name = std::move(name);
    data.Recipe = std::move(recipe);
    return &data;
}

// Returns the visible part of a picture that is filled from the left or from the bottom, as fractions of its size.
Rect GetFilledPart(const DrawOptions& options) {
    if (options.Filling == DrawOptions::Right) return {0, 0, options.Amount, 1};
    return {0, 1 - options.Amount, 1, options.Amount};
}

// Draws a sector of a picture, clockwise from the top, as for a cooldown.
void DrawSector(const AtlasRegion& region, const Rect& target, float amount, Color tint) {
    constexpr float eighth = .125f;
    auto getBorderPoint = [&](float fraction) {  // where a ray from the center meets the border of the unit square
        Vec direction = Vec{0, -1}.Rotated(fraction * 360);
        return Point{.5f, .5f} + direction * (.5f / std::max(std::fabs(direction.X), std::fabs(direction.Y)));
    };
    auto makeVertex = [&](Point texturePosition) {
        return Renderer::Vertex{target.MinCorner() + target.Size().ScaledBy(texturePosition.ToVec()), texturePosition,
                                tint};
    };
    for (float fraction = 0; fraction < amount; fraction += eighth) {
        Renderer::Vertex triangle[] = {makeVertex({.5f, .5f}), makeVertex(getBorderPoint(fraction)),
                                       makeVertex(getBorderPoint(std::min(amount, fraction + eighth)))};
        Renderer::DrawPolygon(region, triangle);
    }
}
}  // namespace

Picture Picture::Find(std::string_view name) {
    if (auto known = pictures.find(name); known != pictures.end()) return Picture(&known->second);
    std::optional<PictureRecipe> recipe = GetRecipes().FindRecipe(name);
    return recipe ? Picture(AddPicture(std::string(name), *std::move(recipe))) : Picture();
}

namespace {
// Returns a variant of a picture with a changed recipe, named "PICTURE@VARIANT". Returns the picture itself if it has
// no recipe.
Picture GetVariant(const Picture& picture, const std::string& variantName, auto change) {
    std::string name = picture.Name() + "@" + variantName;
    if (Picture known = Picture::Find(name)) return known;
    auto original = pictures.find(picture.Name());
    if (original == pictures.end()) return picture;
    change(AddPicture(name, original->second.Recipe)->Recipe);
    return Picture::Find(name);
}

bool IsSketch(const Picture& picture) {
    auto found = pictures.find(picture.Name());
    return found != pictures.end() && found->second.Recipe.Sketch != 0;
}
}  // namespace

Picture GetPictureInStance(const Picture& picture, Stance stance) {
    if (stance == Stance::Rests || !IsSketch(picture)) return picture;
    return GetVariant(picture, std::to_string(int(stance)),
                      [stance](PictureRecipe& recipe) { recipe.Stands = stance; });
}

Picture MakeSilhouettePicture(const Picture& sourcePicture, Color fillColor) {
    return GetVariant(sourcePicture, "ghost" + ToText(fillColor),
                      [fillColor](PictureRecipe& recipe) { recipe.Ghost = fillColor; });
}

Picture Picture::FindOrUsePlaceholder(std::string_view name) {
    if (Picture found = Find(name)) return found;
    static std::map<std::string, PictureData, std::less<>> placeholders;
    auto [entry, isNew] = placeholders.try_emplace(std::string(name));
    PictureData& placeholder = entry->second;
    if (isNew) {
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
    return data ? data->Name : none;
}

Vec Picture::Size() const { return data ? data->Recipe.Size : Vec(); }

Color Picture::GetDominantColor() const {
    if (!data) return {};
    if (!data->MainColor) {
        constexpr float side = 40;  // pixels; enough for an average color
        data->MainColor = FindMainColor(RenderRecipe(data->Recipe, side / std::max(Size().X, Size().Y)));
    }
    return *data->MainColor;
}

void Picture::Draw(const Rect& area, const DrawOptions& options) const {
    if (!data || area.IsEmpty() || options.Amount <= 0) return;
    Vec stretch = {area.W / Size().X, area.H / Size().Y};
    float zoom = Renderer::GetCurrentTransform().GetAverageScale() * std::max(stretch.X, stretch.Y);
    auto drawVersion = [&](Version version, Color tint) {
        const RenderedPicture& rendered = data->GetRendered(zoom, version);
        const AtlasRegion& region = rendered.SelectRegion(zoom);
        Rect target{area.X + rendered.Area.X * stretch.X, area.Y + rendered.Area.Y * stretch.Y,
                    rendered.Area.W * stretch.X, rendered.Area.H * stretch.Y};
        if (options.Amount >= 1) return Renderer::DrawImage(region, target, {tint, options.Glow});
        if (options.Filling == DrawOptions::Round) return DrawSector(region, target, options.Amount, tint);
        Rect filledPart = GetFilledPart(options);
        Renderer::DrawImage(region,
                            {target.X + filledPart.X * target.W, target.Y + filledPart.Y * target.H,
                             filledPart.W * target.W, filledPart.H * target.H},
                            {tint, options.Glow}, filledPart);
    };
    constexpr float maxMargin = .3f;  // maximum margin for shadows and rotated layers, as a fraction of the longer side
    if (!Renderer::IsAreaVisible(area.Inset(-maxMargin * std::max(area.W, area.H)))) return;
    if (options.Flash.A < 1) drawVersion(options.Grey ? Grey : Plain, options.Tint);
    if (options.Flash.A > 0) drawVersion(White, options.Flash.WithAlpha(options.Flash.A * options.Tint.A));
}

bool FromText(std::string_view text, Picture& result) {
    result = Picture::FindOrUsePlaceholder(text);
    return bool(Picture::Find(text));
}
std::string ToText(const Picture& picture) { return picture.Name(); }

std::vector<FileError> GetPictureErrors() { return GetRecipes().FindRecipeErrors(); }
