#include "engine/view/GroundTheme.h"

#include "engine/base/MarkupFields.h"
#include "engine/view/GroundNoise.h"

namespace {
struct ThemeLibrary : AssetLibrary<GroundTheme> {
    ThemeLibrary() {
        for (auto& line : LoadMarkup("assets/grounds.txt", Errors)) AddTheme(line);
        LogErrors();
    }

private:
    void AddTheme(const MarkupLine& line) {
        GroundTheme& theme = Items[line.Name];
        theme.Name = line.Name;
        for (auto& word : line.Words) ApplyWord(word, line, theme);
        for (auto& layerLine : line.Children) theme.Layers.push_back(ReadLayer(layerLine));
    }

    // If the word is the name of another theme, copies that theme. The arguments of the word are fields of the new
    // theme.
    void ApplyWord(MarkupWord word, const MarkupLine& line, GroundTheme& theme) {
        if (const GroundTheme* baseTheme = Find(word.Text)) {
            theme = *baseTheme;
            theme.Name = line.Name;
            word.Text.clear();
        }
        bool isValid = SetFieldsFromMarkup(theme, word, line, "a ground", Errors);
        if (!isValid) Errors.push_back(line.MakeError("there is no ground " + word.Text));
    }

    GroundTheme::Layer ReadLayer(const MarkupLine& line) {
        const std::string kind = line.Words.empty() ? "" : line.Words.front().Text;
        if (kind == "Band") return Read<GroundTheme::Band>(line, "a band");
        if (kind == "Surface") return Read<GroundTheme::Surface>(line, "a surface");
        if (kind == "Paving") return Read<GroundTheme::Paving>(line, "a paving");
        if (kind == "Cluster") return Read<GroundTheme::Cluster>(line, "a cluster");
        return ReadDecoration(line);
    }

    // Reads the fields of a layer whose first word is its kind.
    template <typename T>
    T Read(const MarkupLine& line, const std::string& description) {
        T layer;
        std::vector<MarkupWord> words = line.Words;
        words.front().Text.clear();  // the kind
        for (const MarkupWord& word : words) {
            bool isValid = SetFieldsFromMarkup(layer, word, line, description, Errors);
            if (!isValid) Errors.push_back(line.MakeError(description + " has no " + word.Text));
        }
        return layer;
    }

    GroundTheme::Decoration ReadDecoration(const MarkupLine& line) {
        GroundTheme::Decoration decoration;
        for (auto& word : line.Words) {
            bool isField = SetFieldsFromMarkup(decoration, word, line, "a ground decoration", Errors);
            bool isValid = isField || FromText(word.Text, decoration.Pic);
            if (!isValid) Errors.push_back(line.MakeError("there is no picture " + word.Text));
        }
        return decoration;
    }
};
ThemeLibrary& GetThemes() {
    static ThemeLibrary themes;
    return themes;
}

// Returns the distance to the edge of the nearest stripe.
float GetStripeDepth(const GroundShape& shape, Point position) {
    const float along = shape.Across ? position.X : position.Y, across = shape.Across ? position.Y : position.X;
    const int nearestStripe = int(std::round((across - shape.Shift) / shape.Apart));
    const int reach = shape.Bend > 0 ? 1 : 0;  // the neighbors of a curved stripe can be nearer
    float depth = -shape.Apart;
    for (int stripe = nearestStripe - reach; stripe <= nearestStripe + reach; stripe++) {
        const float distanceFromCenter = std::fabs(across - shape.GetStripeCenter(stripe, along));
        depth = std::max(depth, shape.Width / 2 - distanceFromCenter);
    }
    return depth;
}

// Returns the approximate distance to the edge of the nearest patch.
float GetPatchDepth(const GroundShape& shape, Point position) {
    constexpr float detailFrequency = 2.3f;  // frequency of small details, as a multiple of the frequency of patches
    constexpr float detailShare = .2f;
    constexpr int firstSeed = 40;
    const float x = position.X / shape.Patch, y = position.Y / (shape.Patch * .8f);
    const float noise = GroundNoise::GetSmoothValue(x, y, firstSeed + shape.Seed);
    const float detail =
        GroundNoise::GetSmoothValue(x * detailFrequency, y * detailFrequency, firstSeed + shape.Seed + 1);
    const float height = Lerp(noise, detail, detailShare);
    const float threshold = .5f + (.5f - shape.Share) * .62f;  // most heights are between .2 and .8
    constexpr float slope = .9f;                               // average change of the height per patch size
    return (height - threshold) * shape.Patch / slope;
}
// Returns the larger value, but with a smooth transition while the difference is below `smoothness`.
float GetSmoothMax(float a, float b, float smoothness) {
    const float closeness = std::max(0.f, smoothness - std::fabs(a - b));
    return std::max(a, b) + closeness * closeness / (4 * smoothness);
}

constexpr Vec LargeObjectShape{1.4f, 1};  // large objects are wider than high

// Returns the approximate distance to the edge of the nearest area around a large object.
float GetDepthAroundObjects(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float farAway = -20, smoothness = 1.5f;
    float depth = farAway;
    for (const GroundObject& object : objects) {
        if (!object.IsLarge) continue;
        const Vec offset = (position - object.Position).ScaledBy({1 / LargeObjectShape.X, 1 / LargeObjectShape.Y});
        if (shape.Square) {
            const Vec size =
                shape.GetSquareAround(object).Size().ScaledBy({.5f / LargeObjectShape.X, .5f / LargeObjectShape.Y});
            depth = std::max(depth, std::min(size.X - std::fabs(offset.X), size.Y - std::fabs(offset.Y)));
        } else {
            depth = GetSmoothMax(depth, shape.Around - offset.Length(), smoothness);
        }
    }
    return depth;
}

// Returns the approximate distance to the edge of the nearest island around an object. It is negative on islands.
float GetDistanceFromIslands(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float farAway = 20, largeIslandScale = 1.7f;
    float distance = farAway;
    for (const GroundObject& object : objects) {
        const Vec offset = position - object.Position;
        const float toObject = object.IsLarge
                                   ? offset.ScaledBy({1 / LargeObjectShape.X, 1 / LargeObjectShape.Y}).Length()
                                   : offset.Length();
        distance = std::min(distance, toObject - shape.Island * (object.IsLarge ? largeIslandScale : 1));
    }
    return distance;
}
}  // namespace

float GroundShape::GetStripeCenter(int stripeIndex, float along) const {
    constexpr float curveLength = 11;  // world units
    const float curve = GroundNoise::GetSmoothValue(along / curveLength, float(stripeIndex), Across) * 2 - 1;
    return Shift + stripeIndex * Apart + Bend * curve;
}

float GroundShape::GetDepth(Point position, std::span<const GroundObject> objects) const {
    if (IsEverywhere()) return 1;
    constexpr float farAway = -20, smoothness = 1;
    float depth = farAway;
    if (Width > 0) depth = GetStripeDepth(*this, position);
    else if (Share > 0) depth = GetPatchDepth(*this, position);
    if (Island > 0) depth = std::min(depth, GetDistanceFromIslands(*this, position, objects));
    if (Around > 0) depth = GetSmoothMax(depth, GetDepthAroundObjects(*this, position, objects), smoothness);
    if (Rough <= 0) return depth;
    constexpr float coarseFrequency = .6f, fineFrequency = 1.7f;  // per world unit
    constexpr int coarseSeed = 31, fineSeed = 32;
    const float coarse =
        GroundNoise::GetSmoothValue(position.X * coarseFrequency, position.Y * coarseFrequency, coarseSeed);
    const float fine = GroundNoise::GetSmoothValue(position.X * fineFrequency, position.Y * fineFrequency, fineSeed);
    return depth + Rough * (coarse * 1.4f + fine * .6f - 1);
}

Rect GroundShape::GetSquareAround(const GroundObject& object) const {
    // Each yard has a size of its own. All layers of a yard change by the same length, so that its borders stay even.
    constexpr Vec smallestChange{-.4f, -.4f}, largestChange{1.6f, .8f};
    constexpr int widthSeed = 61, heightSeed = 62;
    const int x = int(std::lround(object.Position.X)), y = int(std::lround(object.Position.Y));
    const Vec change{Lerp(smallestChange.X, largestChange.X, GroundNoise::GetValue(x, y, widthSeed)),
                     Lerp(smallestChange.Y, largestChange.Y, GroundNoise::GetValue(x, y, heightSeed))};
    return Rect::FromCenter(object.Position, LargeObjectShape * (2 * Around) + change);
}

const GroundTheme* GroundTheme::Find(std::string_view name) { return GetThemes().Find(name); }
const std::vector<FileError>& GroundTheme::GetLoadErrors() { return GetThemes().Errors; }
