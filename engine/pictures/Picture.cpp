#include "engine/pictures/Picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>

#include "engine/base/Log.h"
#include "engine/pictures/ColoredPicture.h"
#include "engine/pictures/RecipeBook.h"
#include "engine/pictures/ShadowRecipe.h"
#include "engine/pictures/ShadowShape.h"

namespace {
// A picture is rendered separately for each version that is drawn.
enum Version { Plain, WhiteSilhouette, Grey };
constexpr float MaxPixels = 1000;  // maximum length of a picture's longer side
constexpr float MinBlur = .05f;    // pictures with a stronger blur have no details

// A rendered picture in the texture atlas, in full, half and quarter size.
struct RenderedPicture {
    float Zoom = 0;  // zoom in full size
    Rect Area;       // drawn area in the picture's own pixels; shadows extend beyond the picture
    std::array<AtlasRegion, 3> Regions;

    // Returns the smallest of the three sizes that has enough resolution for `zoom`.
    const AtlasRegion& SelectRegion(float zoom) const {
        // Slightly more than the exact fractions, because the difference is invisible.
        constexpr float half = .51f, quarter = .26f;
        const auto& [fullSize, halfSize, quarterSize] = Regions;
        float requiredSize = zoom / Zoom;
        if (requiredSize > half) return fullSize;
        return requiredSize > quarter ? halfSize : quarterSize;
    }
};

float GetLongerSide(Vec size) { return std::max(size.X, size.Y); }

// Returns the highest zoom at which the picture still fits into a texture.
float GetMaxZoom(const PictureRecipe& recipe, float margin) {
    constexpr float border = 8;  // margin in the atlas, including rounding
    return (Renderer::MaxTextureSide - border) / (GetLongerSide(recipe.Size) + 2 * margin);
}

// Raises the zoom of a bitmap in steps until the bitmap looks sharp when it is drawn with `drawnZoom`.
float RaiseZoomUntilSharp(float zoom, float drawnZoom, Vec pictureSize) {
    constexpr float maxMagnification = 1.5f;  // a bitmap that is enlarged by this factor still looks sharp
    const float maxDetailedZoom = MaxPixels / GetLongerSide(pictureSize);
    while (zoom * maxMagnification < drawnZoom && zoom * maxMagnification <= maxDetailedZoom) zoom *= maxMagnification;
    return zoom;
}

// Returns how many pixels a rendered bitmap should have per pixel of the picture. `drawnZoom` is the number of screen
// pixels per pixel of the picture.
float GetRenderingZoom(const PictureRecipe& recipe, float margin, float drawnZoom, Version version) {
    const float maxZoom = GetMaxZoom(recipe, margin);
    const float screenZoom = Renderer::GetScreenTransform().GetAverageScale();
    const bool isShownBriefly = version == WhiteSilhouette;
    const bool isBlurred = recipe.Soft >= MinBlur;
    if (isShownBriefly) return std::min(screenZoom / 2, maxZoom);
    if (isBlurred) return std::min(screenZoom, maxZoom);
    return std::min(RaiseZoomUntilSharp(screenZoom, drawnZoom, recipe.Size), maxZoom);
}

void RemoveColors(Bitmap& bitmap) {
    for (Pixel& pixel : bitmap.Pixels) pixel.rgb = pixel.r * .3f + pixel.g * .55f + pixel.b * .15f;
}

// Mixes a color into all pixels. Dark ones get more, so that outlines get soft, and red ones, because red marks
// dangers.
void AddHaze(Bitmap& bitmap, Color haze) {
    constexpr float outlineStrength = 1.9f, redStrength = 2.4f;  // as multiples of the strength for other colors
    for (Pixel& pixel : bitmap.Pixels) {
        if (pixel.a <= 0) continue;
        const float brightness = std::max({pixel.r, pixel.g, pixel.b}) / pixel.a;
        const float redness = std::max(0.f, pixel.r - std::max(pixel.g, pixel.b)) / pixel.a;
        const float outlineFactor = Lerp(outlineStrength, 1.f, std::min(1.f, brightness * 1.4f));
        const float strength = std::min(1.f, haze.A * std::max(outlineFactor, Lerp(1.f, redStrength, redness)));
        pixel += (ToPixel(haze.WithAlpha(1)) * pixel.a - pixel) * strength;
    }
}

// Returns the shade of a color that has this brightness, from black to white.
Color GetShade(Color color, float brightness) {
    constexpr Color black{0, 0, 0}, white;
    const float middle = color.Luminance();
    if (brightness < middle) return Lerp(black, color, brightness / middle);
    return Lerp(color, white, (brightness - middle) / (1 - middle));
}

Color GetOpaqueColor(const Pixel& pixel) { return {pixel.r / pixel.a, pixel.g / pixel.a, pixel.b / pixel.a}; }

// Replaces the hue of all pixels. White, gray and black ones do not change.
void ReplaceHue(Bitmap& bitmap, Color tone) {
    constexpr float saturationFactor = 1.5f;  // above 1, so that pale yellow becomes a strong color, too
    constexpr float contrast = .6f;           // share of the differences in brightness that remains
    for (Pixel& pixel : bitmap.Pixels) {
        if (pixel.a <= 0) continue;
        const Color color = GetOpaqueColor(pixel);
        const float maximum = std::max({color.R, color.G, color.B});
        const float saturation = maximum > 0 ? 1 - std::min({color.R, color.G, color.B}) / maximum : 0;
        const Color gray{maximum, maximum, maximum};
        const Color shade = GetShade(tone, Lerp(tone.Luminance(), color.Luminance(), contrast));
        pixel.rgb = ToPixel(Lerp(gray, shade, std::min(1.f, saturation * saturationFactor))).rgb * pixel.a;
    }
}

// Mixes a color into all pixels. Each pixel keeps its brightness, and pixels of this color do not change.
void MixTone(Bitmap& bitmap, Color tone) {
    constexpr float toneShare = .65f;
    for (Pixel& pixel : bitmap.Pixels) {
        if (pixel.a <= 0) continue;
        const Color color = GetOpaqueColor(pixel);
        pixel.rgb = ToPixel(Lerp(color, GetShade(tone, color.Luminance()), toneShare)).rgb * pixel.a;
    }
}

// Renders a recipe. The bitmap has a margin on each side, in the picture's own pixels.
Bitmap RenderWithMargin(const PictureRecipe& recipe, float margin, float zoom) {
    Vec canvasSize = (recipe.Size + Vec{margin, margin} * 2) * zoom;
    Bitmap canvas(int(canvasSize.X) + 1, int(canvasSize.Y) + 1);
    Point center = Point() + recipe.Size.ScaledBy({.5f + recipe.X, .5f + recipe.Y});
    Rect area = Rect::FromCenter(center, recipe.Size.ScaledBy(recipe.GetSizeRelativeToParent()));
    recipe.Paint(canvas, area, zoom, Point{margin * zoom, margin * zoom});
    if (recipe.Haze.A > 0) AddHaze(canvas, recipe.Haze);
    if (recipe.Tone.A > 0) (recipe.IsToneMixed ? MixTone : ReplaceHue)(canvas, recipe.Tone);
    return canvas;
}

// Returns the average color of a bitmap at full brightness. Saturated pixels count most, so that outlines hardly change
// the result. Returns white for an empty bitmap.
Color FindMainColor(const Bitmap& bitmap) {
    constexpr float minWeight = .001f;  // for pictures without saturated colors
    Pixel weightedSum{};
    for (const Pixel& pixel : bitmap.Pixels) {
        const float saturation = std::max({pixel.r, pixel.g, pixel.b}) - std::min({pixel.r, pixel.g, pixel.b});
        weightedSum += pixel * (saturation * saturation + minWeight);
    }
    constexpr float removedGrayShare = .6f;
    const float gray = std::min({weightedSum.r, weightedSum.g, weightedSum.b});
    const Pixel color = weightedSum - gray * removedGrayShare;
    const float brightestChannel = std::max({color.r, color.g, color.b});
    if (brightestChannel <= 0) return Color();
    return {color.r / brightestChannel, color.g / brightestChannel, color.b / brightestChannel};
}

// Returns a copy with an empty border. The width and the height of the copy are multiples of 4, so that the copy can be
// halved twice.
Bitmap MakeBorderedCopy(const Bitmap& bitmap, int border) {
    auto roundUpToMultipleOf4 = [](int length) { return (length + 3) / 4 * 4; };
    Bitmap borderedCopy(roundUpToMultipleOf4(bitmap.W + 2 * border), roundUpToMultipleOf4(bitmap.H + 2 * border));
    borderedCopy.DrawBitmap(bitmap, border, border);
    return borderedCopy;
}

// Adds a bitmap to the texture atlas in full, half and quarter size.
std::array<AtlasRegion, 3> AddAllSizesToAtlas(const Bitmap& fullSize) {
    const Bitmap halfSize = fullSize.MakeHalfSizeCopy(), quarterSize = halfSize.MakeHalfSizeCopy();
    return {Renderer::AddToAtlas(fullSize), Renderer::AddToAtlas(halfSize), Renderer::AddToAtlas(quarterSize)};
}

RenderedPicture Render(const PictureRecipe& recipe, float margin, float zoom, Version version) {
    constexpr int border = 2;  // smooths the edges of rotated pictures
    const auto [trimmedBitmap, trimOffset] = RenderWithMargin(recipe, margin, zoom).MakeTrimmedCopy();
    Bitmap bitmap = MakeBorderedCopy(trimmedBitmap, border);
    if (version == WhiteSilhouette) bitmap = bitmap.MakeSilhouette(ToPixel({1, 1, 1}));
    if (version == Grey) RemoveColors(bitmap);

    const Point startOfMargin{-margin, -margin};
    const Point corner = startOfMargin + (trimOffset - Vec{border, border}) / zoom;
    const Rect area{corner.X, corner.Y, bitmap.W / zoom, bitmap.H / zoom};
    return {.Zoom = zoom, .Area = area, .Regions = AddAllSizesToAtlas(bitmap)};
}
}  // namespace

struct PictureData {
    std::string Name;
    ::PictureRecipe Recipe;
    RenderedPicture Versions[3];
    // Computed on first use.
    std::optional<Color> MainColor;
    std::optional<float> Margin;

    // Returns the margin for shadows and for layers beyond the picture's border, in the picture's own pixels.
    float GetMargin() {
        if (!Margin) Margin = Recipe.GetMaxOverhang(Recipe.Size) + 1;
        return *Margin;
    }

    // Returns the picture for this zoom. Renders it again if it is no longer in the atlas or if its resolution is much
    // too low.
    const RenderedPicture& GetRendered(float drawnZoom, Version version) {
        RenderedPicture& rendered = Versions[version];
        float requiredZoom = GetRenderingZoom(Recipe, GetMargin(), drawnZoom, version);
        const bool isInAtlas = std::ranges::all_of(rendered.Regions, Renderer::IsStillInAtlas);
        const bool isTooSmall = rendered.Zoom < requiredZoom;
        if (!isInAtlas || isTooSmall)
            rendered = Render(Recipe, GetMargin(), std::max(requiredZoom, rendered.Zoom), version);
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

// Returns the point at which a clock hand meets the border of a square from (0, 0) to (1, 1). The hand starts at the
// top and turns clockwise. `turn` is the fraction of a full turn.
Point GetSquareBorderPoint(float turn) {
    const Vec direction = Vec{0, -1}.Rotated(turn * 360);
    const float distanceToBorder = .5f / std::max(std::fabs(direction.X), std::fabs(direction.Y));
    return Point{.5f, .5f} + direction * distanceToBorder;
}

// Draws a sector of a picture, clockwise from the top, as for a cooldown. `visibleFraction` is the angle of the sector
// as a fraction of a turn.
void DrawSector(const AtlasRegion& region, const Rect& target, float visibleFraction, Color tint,
                bool additiveBlending) {
    auto createVertex = [&](Point relativePosition) {
        const Point position = target.MinCorner() + target.Size().ScaledBy(relativePosition.ToVec());
        return Renderer::Vertex{.Position = position, .TexturePosition = relativePosition, .Tint = tint};
    };
    // The sector consists of triangles. Neighboring triangles meet at the corners of the picture and at the middle of
    // each side.
    constexpr float turnPerTriangle = 1 / 8.f;
    for (float start = 0; start < visibleFraction; start += turnPerTriangle) {
        const float end = std::min(visibleFraction, start + turnPerTriangle);
        const Renderer::Vertex triangle[] = {createVertex({.5f, .5f}), createVertex(GetSquareBorderPoint(start)),
                                             createVertex(GetSquareBorderPoint(end))};
        Renderer::DrawPolygon(region, triangle, additiveBlending);
    }
}

// Draws a part of a picture. `part` is a rectangle in fractions of the picture's size.
void DrawPart(const AtlasRegion& region, const Rect& target, const Rect& part, const Gradient& tint) {
    const Rect partOfTarget{target.X + part.X * target.W, target.Y + part.Y * target.H, part.W * target.W,
                            part.H * target.H};
    Renderer::DrawImage(region, partOfTarget, tint, part);
}

// Draws a part of a picture, such as the filled part of a progress bar. `options.Amount` is the size of this part, from
// 0 to 1. `options.Filling` is the direction in which this part grows.
void DrawVisibleFraction(const AtlasRegion& region, const Rect& target, const DrawOptions& options,
                         const Gradient& tint) {
    const float fraction = options.Amount;
    if (fraction >= 1) Renderer::DrawImage(region, target, tint);
    else if (options.Filling == DrawOptions::Round) DrawSector(region, target, fraction, tint.Top, tint.Glow);
    else if (options.Filling == DrawOptions::Right) DrawPart(region, target, {0, 0, fraction, 1}, tint);
    else DrawPart(region, target, {0, 1 - fraction, 1, fraction}, tint);
}

void DrawVersion(PictureData& picture, Version version, const Rect& area, const DrawOptions& options, Color tint) {
    const Vec stretch = {area.W / picture.Recipe.Size.X, area.H / picture.Recipe.Size.Y};
    const float zoom = Renderer::GetCurrentTransform().GetAverageScale() * std::max(stretch.X, stretch.Y);
    const RenderedPicture& rendered = picture.GetRendered(zoom, version);
    const Rect target{area.X + rendered.Area.X * stretch.X, area.Y + rendered.Area.Y * stretch.Y,
                      rendered.Area.W * stretch.X, rendered.Area.H * stretch.Y};
    DrawVisibleFraction(rendered.SelectRegion(zoom), target, options, {tint, options.Glow});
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

Picture GetPictureWithLimbPosition(const Picture& picture, LimbPosition limbPosition) {
    if (limbPosition == LimbPosition::Rests || !IsSketch(picture)) return picture;
    return GetVariant(picture, std::to_string(int(limbPosition)),
                      [limbPosition](PictureRecipe& recipe) { recipe.Limbs = limbPosition; });
}

Picture GetPictureWithDarkRim(const Picture& picture) {
    constexpr Color dark{.16f, .11f, .19f};
    if (!IsSketch(picture)) return picture;
    return GetVariant(picture, "dark", [dark](PictureRecipe& recipe) { recipe.Rim = {1, dark}; });
}

Picture GetHazyPicture(const Picture& picture, Color haze) {
    const size_t nameLength = picture.Name().find("@haze");
    const Picture original = Picture::Find(picture.Name().substr(0, nameLength));
    std::string variantName = "haze";
    for (float channel : {haze.R, haze.G, haze.B, haze.A}) variantName += " " + std::to_string(int(channel * 255));
    return GetVariant(original, variantName, [haze](PictureRecipe& recipe) { recipe.Haze = haze; });
}

// Replaces the colors of all rims, such as white ones around weapons.
static void ColorRims(PictureRecipe& recipe, Color color) {
    recipe.Rim.Tint = color;
    for (PictureRecipe& layer : recipe.Layers) ColorRims(layer, color);
}

Picture GetColoredPicture(const Picture& picture, const Coloring& coloring) {
    const size_t nameLength = picture.Name().find("@color");
    const bool wasChanged = nameLength != std::string::npos;
    const Picture original = wasChanged ? Picture::Find(picture.Name().substr(0, nameLength)) : picture;
    const Edge& outline = coloring.Outline;
    const bool isColored = outline.Tint.A > 0;
    if (!isColored && coloring.SizeFactor == 1) return original;
    const std::string prefix = coloring.IsTint ? "color tint " : "color ";
    const std::string variantName = prefix + ToText(outline) + " " + std::to_string(coloring.SizeFactor);
    return GetVariant(original, variantName, [&](PictureRecipe& recipe) {
        if (isColored && coloring.IsTint) ColorRims(recipe, outline.Tint);
        if (isColored && outline.Width > 0) {
            PictureRecipe outlined;
            outlined.Size = recipe.Size + Vec{2, 2} * outline.Width;
            outlined.Rim = outline;
            outlined.Layers = {recipe};
            recipe = std::move(outlined);
        }
        if (isColored) recipe.Tone = outline.Tint;
        recipe.IsToneMixed = coloring.IsTint;
        recipe.SizeFactor = coloring.SizeFactor;
    });
}

Picture GetShadowShape(const Picture& picture) {
    const Picture original = Picture::Find(picture.Name().substr(0, picture.Name().find('@')));
    return GetVariant(original, "shadow", [](PictureRecipe& recipe) {
        constexpr float longerSide = 120;  // pixels; enough for a simple shape
        const float zoom = longerSide / GetLongerSide(recipe.Size);
        ReplaceWithShadow(recipe, RenderWithMargin(recipe, 0, zoom), zoom);
    });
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

Vec Picture::Size() const { return data ? data->Recipe.Size * data->Recipe.SizeFactor : Vec(); }

Color Picture::GetDominantColor() const {
    if (!data) return {};
    if (!data->MainColor) {
        constexpr float longerSide = 40;  // pixels; enough for an average color
        float zoom = longerSide / GetLongerSide(data->Recipe.Size);
        data->MainColor = FindMainColor(RenderWithMargin(data->Recipe, data->GetMargin(), zoom));
    }
    return *data->MainColor;
}

void Picture::Draw(const Rect& area, const DrawOptions& options) const {
    if (!data || area.IsEmpty() || options.Amount <= 0) return;
    const float relativeMargin = data->GetMargin() / GetLongerSide(data->Recipe.Size);
    const Rect areaWithMargin = area.Expanded(relativeMargin * GetLongerSide(area.Size()));
    if (!Renderer::IsAreaVisible(areaWithMargin)) return;

    const float flashStrength = options.Flash.A;
    const bool isHiddenByFlash = flashStrength >= 1;
    if (!isHiddenByFlash) DrawVersion(*data, options.Grey ? Grey : Plain, area, options, options.Tint);
    const Color flashColor = options.Flash.WithAlpha(flashStrength * options.Tint.A);
    if (flashStrength > 0) DrawVersion(*data, WhiteSilhouette, area, options, flashColor);
}

bool FromText(std::string_view text, Picture& result) {
    result = Picture::FindOrUsePlaceholder(text);
    return bool(Picture::Find(text));
}
std::string ToText(const Picture& picture) { return picture.Name(); }

std::vector<FileError> GetPictureErrors() { return GetRecipes().FindRecipeErrors(); }
