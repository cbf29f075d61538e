#include "engine/pictures/Picture.h"

#include <algorithm>
#include <array>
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
    float Zoom = 0;  // zoom in full size
    Rect Area;       // drawn area in the picture's own pixels; shadows extend beyond the picture
    std::array<AtlasRegion, 3> Sizes;

    // Returns the smallest version with enough resolution for `zoom`.
    const AtlasRegion& SelectRegion(float zoom) const {
        // Slightly more than the exact fractions, because the difference is invisible.
        constexpr float half = .51f, quarter = .26f;
        const auto& [fullSize, halfSize, quarterSize] = Sizes;
        float requiredSize = zoom / Zoom;
        if (requiredSize > half) return fullSize;
        return requiredSize > quarter ? halfSize : quarterSize;
    }
};

float GetLongerSide(Vec size) { return std::max(size.X, size.Y); }

// Returns the margin for shadows and rotated layers, in the picture's own pixels.
float GetMargin(const PictureRecipe& recipe) { return recipe.GetMaxOverhang(recipe.Size) + 1; }

// Returns the highest zoom at which the picture still fits on a texture.
float GetMaxZoom(const PictureRecipe& recipe) {
    constexpr float border = 8;  // margin in the atlas, including rounding
    return (Renderer::MaxTextureSide - border) / (GetLongerSide(recipe.Size) + 2 * GetMargin(recipe));
}

// Returns the zoom in which to render a picture that is drawn with `drawnZoom`. Usually, this is the zoom of the
// screen.
float GetRenderingZoom(const PictureRecipe& recipe, float drawnZoom, Version version) {
    constexpr float maxMagnification = 1.5f;
    float renderingZoom = Renderer::GetScreenTransform().GetAverageScale();
    if (version == White) {
        renderingZoom /= 2;  // a white flash is too short to show details
    } else if (recipe.Soft < MaxSharpSoftness) {
        float maxDetailedZoom = MaxPixels / GetLongerSide(recipe.Size);
        while (renderingZoom * maxMagnification < drawnZoom && renderingZoom * 2 <= maxDetailedZoom) renderingZoom *= 2;
    }
    return std::min(renderingZoom, GetMaxZoom(recipe));
}

// Returns how far each pixel is inside the shape, in pixels.
std::vector<float> ComputeDistancesToBackground(const Bitmap& bitmap) {
    Bitmap background(bitmap.W, bitmap.H);
    for (size_t i = 0; i < bitmap.Pixels.size(); i++) background.Pixels[i].a = 1 - bitmap.Pixels[i].a;
    return background.ComputeDistanceField();
}

// Fills the inside of a figure with one color and keeps its outline. `outlineWidth` is in pixels.
void FillInsideOutline(Bitmap& figure, float outlineWidth, Color fill) {
    const Pixel fillColor{fill.R, fill.G, fill.B, 1};
    const std::vector<float> distancesToBackground = ComputeDistancesToBackground(figure);
    for (size_t i = 0; i < figure.Pixels.size(); i++) {
        Pixel& pixel = figure.Pixels[i];
        float outlineShare = std::clamp(outlineWidth + 1 - distancesToBackground[i], 0.f, 1.f);
        float fillShare = pixel.a * (1 - outlineShare);
        pixel = pixel * outlineShare + fillColor * fillShare;
    }
}

void RemoveColors(Bitmap& bitmap) {
    for (Pixel& pixel : bitmap.Pixels) pixel.rgb = pixel.r * .3f + pixel.g * .55f + pixel.b * .15f;
}

// Renders a recipe, with a margin for shadows and rotated layers.
Bitmap RenderRecipe(const PictureRecipe& recipe, float zoom) {
    float margin = GetMargin(recipe);
    Vec canvasSize = (recipe.Size + Vec{margin, margin} * 2) * zoom;
    Bitmap canvas(int(canvasSize.X) + 1, int(canvasSize.Y) + 1);
    Point center = Point() + recipe.Size.ScaledBy({.5f + recipe.X, .5f + recipe.Y});
    Rect area = Rect::FromCenter(center, recipe.Size.ScaledBy(recipe.GetRelativeSize()));
    recipe.Paint(canvas, area, zoom, Point{margin * zoom, margin * zoom});
    return canvas;
}

// Returns the average color of a bitmap. Saturated pixels count most, so outlines hardly change it.
Color FindMainColor(const Bitmap& bitmap) {
    Pixel sum{};
    for (const Pixel& pixel : bitmap.Pixels) {
        float saturation = std::max({pixel.r, pixel.g, pixel.b}) - std::min({pixel.r, pixel.g, pixel.b});
        float weight = saturation * saturation + .001f;
        sum += pixel * weight;
    }
    constexpr float removedGrayShare = .6f;
    sum -= std::min({sum.r, sum.g, sum.b}) * removedGrayShare;
    float brightestChannel = std::max({sum.r, sum.g, sum.b});
    if (brightestChannel <= 0) return Color();
    return {sum.r / brightestChannel, sum.g / brightestChannel, sum.b / brightestChannel};
}

// Returns a copy with an empty border. Its size is a multiple of 4, so that it can be halved twice.
Bitmap MakeBorderedCopy(const Bitmap& bitmap, int border) {
    auto roundUpToMultipleOf4 = [](int length) { return (length + 3) / 4 * 4; };
    Bitmap borderedCopy(roundUpToMultipleOf4(bitmap.W + 2 * border), roundUpToMultipleOf4(bitmap.H + 2 * border));
    borderedCopy.DrawBitmap(bitmap, border, border);
    return borderedCopy;
}

RenderedPicture Render(const PictureRecipe& recipe, float zoom, Version version) {
    constexpr int border = 2;  // smooths the edges of rotated pictures
    Vec trimmedOffset;
    Bitmap trimmed = RenderRecipe(recipe, zoom).MakeTrimmedCopy(&trimmedOffset);
    Bitmap bitmap = MakeBorderedCopy(trimmed, border);
    if (recipe.Ghost) FillInsideOutline(bitmap, GhostOutline * zoom, *recipe.Ghost);
    if (version == White) bitmap = bitmap.MakeSilhouette(1);
    if (version == Grey) RemoveColors(bitmap);

    float margin = GetMargin(recipe);
    Vec corner = trimmedOffset - Vec{border, border};
    Rect area{corner.X / zoom - margin, corner.Y / zoom - margin, bitmap.W / zoom, bitmap.H / zoom};
    RenderedPicture rendered{.Zoom = zoom, .Area = area};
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
    const RenderedPicture& GetRendered(float drawnZoom, Version version) {
        RenderedPicture& rendered = Versions[version];
        float requiredZoom = GetRenderingZoom(Recipe, drawnZoom, version);
        bool isInAtlas = std::ranges::all_of(rendered.Sizes, Renderer::IsInAtlas);
        if (!isInAtlas || rendered.Zoom < requiredZoom)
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

// Returns the point at which a clock hand meets the border of a square from (0, 0) to (1, 1). The hand starts at the
// top and has rotated by this fraction of a turn.
Point GetSquareBorderPoint(float turn) {
    Vec direction = Vec{0, -1}.Rotated(turn * 360);
    float distanceToBorder = .5f / std::max(std::fabs(direction.X), std::fabs(direction.Y));
    return Point{.5f, .5f} + direction * distanceToBorder;
}

// Draws a sector of a picture, clockwise from the top, as for a cooldown.
void DrawSector(const AtlasRegion& region, const Rect& target, float amount, Color tint) {
    auto createVertex = [&](Point texturePosition) {
        Point position = target.MinCorner() + target.Size().ScaledBy(texturePosition.ToVec());
        return Renderer::Vertex{position, texturePosition, tint};
    };
    constexpr float eighth = .125f;  // triangles end at the corners of the picture, which are multiples of an eighth
    for (float start = 0; start < amount; start += eighth) {
        float end = std::min(amount, start + eighth);
        const Renderer::Vertex triangle[] = {createVertex({.5f, .5f}), createVertex(GetSquareBorderPoint(start)),
                                             createVertex(GetSquareBorderPoint(end))};
        Renderer::DrawPolygon(region, triangle);
    }
}

void DrawVersion(PictureData& picture, Version version, const Rect& area, const DrawOptions& options, Color tint) {
    Vec stretch = {area.W / picture.Recipe.Size.X, area.H / picture.Recipe.Size.Y};
    float zoom = Renderer::GetCurrentTransform().GetAverageScale() * std::max(stretch.X, stretch.Y);
    const RenderedPicture& rendered = picture.GetRendered(zoom, version);
    const AtlasRegion& region = rendered.SelectRegion(zoom);
    const Rect target{area.X + rendered.Area.X * stretch.X, area.Y + rendered.Area.Y * stretch.Y,
                      rendered.Area.W * stretch.X, rendered.Area.H * stretch.Y};
    if (options.Amount >= 1) {
        Renderer::DrawImage(region, target, {tint, options.Glow});
    } else if (options.Filling == DrawOptions::Round) {
        DrawSector(region, target, options.Amount, tint);
    } else {
        Rect filledPart = GetFilledPart(options);
        Rect filledTarget{target.X + filledPart.X * target.W, target.Y + filledPart.Y * target.H,
                          filledPart.W * target.W, filledPart.H * target.H};
        Renderer::DrawImage(region, filledTarget, {tint, options.Glow}, filledPart);
    }
}
}  // namespace

Picture Picture::Find(std::string_view name) {
    auto knownPicture = pictures.find(name);
    if (knownPicture != pictures.end()) return Picture(&knownPicture->second);
    std::optional<PictureRecipe> recipe = GetRecipes().FindRecipe(name);
    return recipe ? Picture(AddPicture(std::string(name), *std::move(recipe))) : Picture();
}

namespace {
// Returns a variant of a picture with a changed recipe, named "PICTURE@VARIANT". Returns the picture itself if it has
// no recipe.
Picture GetVariant(const Picture& picture, const std::string& variantName, auto changeRecipe) {
    std::string name = picture.Name() + "@" + variantName;
    if (Picture existingVariant = Picture::Find(name)) return existingVariant;
    auto original = pictures.find(picture.Name());
    if (original == pictures.end()) return picture;
    PictureData* variant = AddPicture(name, original->second.Recipe);
    changeRecipe(variant->Recipe);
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

static PictureRecipe CreatePlaceholderRecipe() {
    PictureRecipe recipe;
    recipe.Fill = Color{1, .2f, .8f, .6f};
    recipe.Edge = {6, {1, 1, 1}};
    PictureRecipe& layer = recipe.Layers.emplace_back();
    layer.Sign = "?";
    return recipe;
}

Picture Picture::FindOrUsePlaceholder(std::string_view name) {
    if (Picture found = Find(name)) return found;
    static std::map<std::string, PictureData, std::less<>> placeholders;
    auto [entry, isNew] = placeholders.try_emplace(std::string(name));
    PictureData& placeholder = entry->second;
    if (isNew) {
        placeholder.Name = name;
        placeholder.Recipe = CreatePlaceholderRecipe();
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
        constexpr float longerSide = 40;  // pixels; enough for an average color
        float zoom = longerSide / GetLongerSide(Size());
        data->MainColor = FindMainColor(RenderRecipe(data->Recipe, zoom));
    }
    return *data->MainColor;
}

void Picture::Draw(const Rect& area, const DrawOptions& options) const {
    if (!data || area.IsEmpty() || options.Amount <= 0) return;
    constexpr float maxMargin = .3f;  // maximum margin for shadows and rotated layers, as a fraction of the longer side
    Rect areaWithMargin = area.Inset(-maxMargin * GetLongerSide(area.Size()));
    if (!Renderer::IsAreaVisible(areaWithMargin)) return;

    bool isHiddenByFlash = options.Flash.A >= 1;
    if (!isHiddenByFlash) DrawVersion(*data, options.Grey ? Grey : Plain, area, options, options.Tint);
    Color flash = options.Flash.WithAlpha(options.Flash.A * options.Tint.A);
    if (options.Flash.A > 0) DrawVersion(*data, White, area, options, flash);
}

bool FromText(std::string_view text, Picture& result) {
    result = Picture::FindOrUsePlaceholder(text);
    return bool(Picture::Find(text));
}
std::string ToText(const Picture& picture) { return picture.Name(); }

std::vector<FileError> GetPictureErrors() { return GetRecipes().FindRecipeErrors(); }
