#include "engine/pictures/Picture.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/pictures/RecipeBook.h"

TEST(Picture, InheritsRecipesAndReportsErrors) {
    std::string folder = testing::TempDir() + "recipes";
    std::filesystem::create_directories(folder);
    WriteFile(folder + "/a.txt",
              "figure  edge=4,#201020\n"
              "Enemy/1 figure \"🧟\" size=140\n"
              "  hat   \"🎩\" w=.4 y=-.4\n"
              "Enemy/2 Enemy/1 hue=90 edge=6,#FFFFFF\n"
              "Enemy/3 nobody \"🧟\"\n"
              "Enemy/4 edge=wide colour=#FFFFFF\n"
              "Enemy/5 Enemy/5\n");
    RecipeBook recipes(folder);
    std::string all;
    for (auto& f : recipes.FindRecipeErrors()) all += std::to_string(f.Line) + " " + f.Message + "\n";
    EXPECT_EQ(all,
              "5 no picture or style is called nobody\n"
              "6 edge cannot be wide\n"
              "6 a picture has no colour\n"
              "7 Enemy/5 refers to itself\n");
    PictureRecipe second = recipes.FindRecipe("Enemy/2").value();
    EXPECT_EQ(second.Sign, "🧟");
    EXPECT_EQ(second.Size, (Vec{140, 140}));
    EXPECT_EQ(second.Edge.Width, 6);
    ASSERT_EQ(second.Layers.size(), 1u);
    EXPECT_EQ(second.Layers[0].Sign, "🎩");
}

TEST(Picture, ComputesExactDistancesAroundCircles) {
    Bitmap disc(80, 80);
    PaintFrameLayer(disc, {{20, 20, 40, 40}, 20, Color{}}, 1, {});
    auto distances = disc.ComputeDistanceField();
    for (int y = 0; y < 80; y++)
        for (int x = 0; x < 80; x++) {
            float exact = Distance({x + .5f, y + .5f}, {40, 40}) - 20;
            if (exact > 2 && exact < 12) ASSERT_NEAR(distances[y * 80 + x], exact, .25f) << x << " " << y;
        }
}

TEST(Picture, ComputesLargeDistances) {
    Bitmap wide(1200, 3);
    for (int y = 0; y < 3; y++) wide.At(0, y) = Pixel(1);
    EXPECT_NEAR(wide.ComputeDistanceField()[1200 + 1150], 1150, 1);
}

TEST(Picture, ExtractingTheLargestPieceRemovesSmallerPieces) {
    Bitmap figure(12, 12);
    for (int y = 2; y < 8; y++)
        for (int x = 2; x < 8; x++) figure.At(x, y) = Pixel(1);
    Bitmap specked = figure;
    for (auto [x, y] : {std::pair{0, 0}, {9, 9}, {10, 9}, {11, 4}}) specked.At(x, y) = Pixel(1);
    EXPECT_EQ(specked.ExtractLargestPiece().ToRgbaBytes(AlphaFormat::Premultiplied),
              figure.ToRgbaBytes(AlphaFormat::Premultiplied));
}

TEST(Picture, SpreadsCopiesOfALayerAroundTheCenter) {
    PictureRecipe tooth{.Y = -.4f, .W = .1f, .H = .2f, .Around = 4};
    tooth.Fill = Color{};
    PictureRecipe gear;
    gear.Layers.push_back(tooth);
    Bitmap bitmap(100, 100);
    gear.Paint(bitmap, {0, 0, 100, 100}, 1, {});
    // The copies are rotated too: they reach further along their own direction than across it.
    for (auto [x, y] : {std::pair{50, 4}, {95, 50}, {50, 95}, {4, 50}})
        EXPECT_GT(bitmap.At(x, y).a, .9f) << x << " " << y;
    for (auto [x, y] : {std::pair{50, 50}, {80, 20}, {60, 10}, {90, 60}})
        EXPECT_EQ(bitmap.At(x, y).a, 0) << x << " " << y;
}

TEST(Picture, UsesAPlaceholderForMissingPictures) {
    EXPECT_FALSE(Picture::Find("Icon/Nothing"));
    EXPECT_TRUE(Picture::FindOrUsePlaceholder("Icon/Nothing")) << "a placeholder";
    Picture coin;
    EXPECT_TRUE(FromText("Icon/Coin", coin));
    EXPECT_EQ(coin.Name(), "Icon/Coin");
    EXPECT_FALSE(FromText("Icon/Nothing", coin));
}

TEST(Geometry, CombinesAndInvertsTransforms) {
    Transform screen = Transform::Create({100, 50}, {2, -2}), inner = Transform::Create({10, 20}, {1, 1}, 90);
    Point out = (screen * inner).Apply(Point{3, 4});
    EXPECT_NEAR(out.X, 112, 1e-4f);
    EXPECT_NEAR(out.Y, 4, 1e-4f);
    Point back = (screen * inner).ApplyInverse(out);
    EXPECT_NEAR(back.X, 3, 1e-4f);
    EXPECT_NEAR(back.Y, 4, 1e-4f);
}

TEST(Picture, DrawsTheLargestPictureOnHighResolutionScreens) {
    Renderer::SetOffscreenSize(2160, 3840);
    Renderer::BeginFrame();
    Picture::FindOrUsePlaceholder("Unit/Reach").Draw({0, 0, 1080, 1080});
    int corners = Renderer::GetVertexCount();
    Renderer::EndFrame();
    Renderer::SetOffscreenSize(1080, 1920);
    EXPECT_GT(corners, 0);
}

TEST(Picture, KeepsAllRegionsThatAFrameNeeds) {
    constexpr int frames = 3, texturesNeeded = 8;
    std::vector<AtlasRegion> regions(texturesNeeded);
    const Bitmap large(1100, 1100);  // so large that a texture has room for only one of them
    int addedRegions = 0;
    for (int frame = 0; frame < frames; frame++) {
        Renderer::BeginFrame();
        addedRegions = 0;
        for (AtlasRegion& region : regions) {
            if (Renderer::IsStillInAtlas(region)) continue;
            region = Renderer::AddToAtlas(large);
            addedRegions++;
        }
        Renderer::EndFrame();
    }
    EXPECT_EQ(addedRegions, 0);
}

TEST(Picture, KeepsUsedRegionsWhenTexturesAreCleared) {
    constexpr int frames = 40, texturesNeeded = 12;
    const Bitmap large(1100, 1100);  // so large that a texture has room for only one of them
    std::vector<AtlasRegion> seen(texturesNeeded);
    int renderCount = 0;
    for (int frame = 0; frame < frames; frame++) {
        Renderer::BeginFrame();
        for (AtlasRegion& region : seen) {
            if (!Renderer::IsStillInAtlas(region)) {
                region = Renderer::AddToAtlas(large);
                renderCount++;
            }
            Renderer::DrawImage(region, {0, 0, 100, 100});
        }
        const Bitmap& passing = large;
        Renderer::AddToAtlas(passing);
        Renderer::EndFrame();
    }
    EXPECT_EQ(renderCount, texturesNeeded);
}

TEST(Picture, MainColorIgnoresOutlines) {
    Color frog = Picture::FindOrUsePlaceholder("Enemy/41").GetDominantColor();
    EXPECT_GT(frog.G, frog.B + .3f);
    EXPECT_GT(frog.G, frog.R + .3f);
}
