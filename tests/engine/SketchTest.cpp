#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/pictures/RecipeBook.h"

namespace {
struct Sketches : testing::Test {
    void LoadRecipes(const std::string& text) {
        std::string folder = testing::TempDir() + "sketches" + std::to_string(getpid());
        std::filesystem::create_directories(folder);
        WriteFile(folder + "/a.txt", text);
        recipes.emplace(folder);
        std::filesystem::remove_all(folder);
    }

    // Returns the strongest color channel at a position of the grid as r, g or b, or a blank if the position is empty.
    char GetColorAt(const std::string& name, int x, int y, LimbPosition stance = LimbPosition::Rests) {
        PictureRecipe recipe = recipes->FindRecipe(name).value();
        recipe.Limbs = stance;
        Bitmap bitmap(100, 100);
        recipe.Paint(bitmap, {0, 0, 100, 100}, 1, {});
        Pixel p = bitmap.At(x, y);
        if (p.a < .5f) return ' ';
        if (p.r > p.g && p.r > p.b) return 'r';
        return p.g > p.b ? 'g' : 'b';
    }

    std::optional<RecipeBook> recipes;
};
}  // namespace

TEST_F(Sketches, RecipesCanReplaceThePlaceholderValuesOfOtherRecipes) {
    LoadRecipes(
        "Hand      oval=80;50;8 fill=$hand\n"
        "body      sketch=1 $coat=#FF0000 $hand=$coat\n"
        "  trunk   oval=20;50;8 fill=$coat\n"
        "  hand    $held\n"
        "Red       body $held=Hand\n"
        "Green     Red $coat=#00FF00\n"
        "Gloved    Green\n"
        "  other   Hand y=.3 $hand=#0000FF\n");
    EXPECT_TRUE(recipes->FindRecipeErrors().empty());
    EXPECT_EQ(GetColorAt("Red", 80, 50), 'r');
    EXPECT_EQ(GetColorAt("Green", 20, 50), 'g');
    EXPECT_EQ(GetColorAt("Gloved", 80, 50), 'g');
    EXPECT_EQ(GetColorAt("Gloved", 80, 80), 'b');
    EXPECT_FALSE(recipes->FindRecipe("body")) << "a placeholder has no value";
}

TEST_F(Sketches, ClipsInnerLayersAndMirrorsShapes) {
    LoadRecipes(
        "Eyes      sketch=1\n"
        "  eye     corners=10;10,30;10,30;30,10;30 fill=#FF0000 mirror=50\n"
        "    band  stroke=0;20,45;20 thick=3 fill=#00FF00\n");
    for (int x : {20, 80}) {
        EXPECT_EQ(GetColorAt("Eyes", x, 13), 'r');
        EXPECT_EQ(GetColorAt("Eyes", x, 20), 'g');
    }
    EXPECT_EQ(GetColorAt("Eyes", 40, 20), ' ');
}

TEST_F(Sketches, RotatesLimbsAroundTheirJoints) {
    LoadRecipes(
        "Clock     sketch=1\n"
        "  arm     stroke=50;50,50;90 thick=4 fill=#00FF00 joint=50;50 step=90 strike=180 raise=-90\n");
    EXPECT_EQ(GetColorAt("Clock", 50, 85), 'g');
    EXPECT_EQ(GetColorAt("Clock", 50, 85, LimbPosition::StepsLeft), ' ');
    EXPECT_EQ(GetColorAt("Clock", 85, 50, LimbPosition::StepsLeft), 'g');
    EXPECT_EQ(GetColorAt("Clock", 15, 50, LimbPosition::StepsRight), 'g');
    EXPECT_EQ(GetColorAt("Clock", 50, 15, LimbPosition::Strikes), 'g');
    EXPECT_EQ(GetColorAt("Clock", 15, 50, LimbPosition::WindsUp), 'g');
}

TEST_F(Sketches, ScalesStrokesWithThePicture) {
    LoadRecipes("Bar  sketch=1\n  bar  stroke=20;50,80;50 thick=8 fill=#00FF00\n");
    Bitmap large(400, 400);
    recipes->FindRecipe("Bar")->Paint(large, {0, 0, 400, 400}, 1, {});
    for (int y : {188, 212}) EXPECT_GT(large.At(200, y).g, .5f) << y;
}

// Hats, weapons and tails extend beyond the grid, and farther when the figure strikes.
TEST(Figures, AreNotCutOffInAnyPose) {
    const RecipeBook book("assets/pictures");
    constexpr float zoom = .4f;
    int checkedFigures = 0;
    for (const char* family : {"Enemy/", "Hero/", "Winner/", "Attacker/", "Beaten/", "Pet/"})
        for (int id = 0; id < 200; id++) {
            const std::string name = family + std::to_string(id);
            std::optional<PictureRecipe> recipe = book.FindRecipe(name);
            if (!recipe || recipe->Sketch == 0) continue;
            checkedFigures++;
            for (LimbPosition pose : {LimbPosition::Rests, LimbPosition::StepsLeft, LimbPosition::StepsRight,
                                      LimbPosition::Strikes, LimbPosition::WindsUp}) {
                recipe->Limbs = pose;
                const float margin = recipe->GetMaxOverhang(recipe->Size) + 1;
                const Vec size = (recipe->Size + Vec{margin, margin} * 2) * zoom;
                Bitmap canvas(int(size.X) + 1, int(size.Y) + 1);
                recipe->Paint(canvas, {0, 0, recipe->Size.X, recipe->Size.Y}, zoom, {margin * zoom, margin * zoom});
                float edgeAlpha = 0;
                for (int x = 0; x < canvas.W; x++)
                    edgeAlpha = std::max({edgeAlpha, float(canvas.At(x, 0).a), float(canvas.At(x, canvas.H - 1).a)});
                for (int y = 0; y < canvas.H; y++)
                    edgeAlpha = std::max({edgeAlpha, float(canvas.At(0, y).a), float(canvas.At(canvas.W - 1, y).a)});
                EXPECT_EQ(edgeAlpha, 0) << name << " in pose " << int(pose);
            }
        }
    EXPECT_GT(checkedFigures, 70);
}

TEST_F(Sketches, ReportsInvalidPaths) {
    LoadRecipes("A oval=1;2\nB shape=1;2,3;4\nC stroke=1;2,3;x\nD corners=1;2,3;4,5\n");
    EXPECT_EQ(recipes->FindRecipeErrors().size(), 4u);
}
