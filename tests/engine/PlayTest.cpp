#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>

#include "engine/base/Files.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Screen.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
// Runs a test script in a separate process of the game.
struct Play {
    explicit Play(const std::string& script, const std::string& options = "", const std::string& from = ".") {
        std::string file = testing::TempDir() + "test.play", game = std::filesystem::read_symlink("/proc/self/exe");
        WriteFile(file, script);
        game.replace(game.rfind('/') + 1, std::string::npos, "game");
        FILE* output =
            popen(("cd " + from + " && " + game + " --script " + file + " " + options + " 2>&1").c_str(), "r");
        for (char part[1000]; fgets(part, sizeof part, output);) Output += part;
        HasSucceeded = pclose(output) == 0;
    }
    bool HasSucceeded;
    std::string Output;
};
}  // namespace

TEST(PlayTest, RepeatsAPlayWithTheSameSeed) {
    const std::string run = "start Field\nstick .6 .8   run 5\nstick -1 0   run 2\ndump events\n";
    Play first("seed 7\n" + run);
    EXPECT_TRUE(first.HasSucceeded) << first.Output;
    EXPECT_EQ(first.Output, Play("seed 7\n" + run).Output);
    EXPECT_NE(first.Output, Play("seed 8\n" + run).Output);
}

TEST(PlayTest, ReportsFailuresWithFileAndLine) {
    struct {
        const char *Script, *Message;
    } cases[] = {
        {"\nstart Gallery\nexpect panel controls", "test.play:3: expect panel controls: found only page"},
        {"start Gallery\n\nexpect text txtZone \"Mars\"", ":3: expect text txtZone \"Mars\": found \"Lantern Meadow\""},
        {"start Gallery\ntap controls/btnFill", "btnFill is not visible"},
        {"start Gallery\ntap btnList\nrun 1\ntap btnTell", ":4: tap btnTell: it is covered by Gallery/list/content"},
        {"start Gallery\nexpect events Quit = 1", ":2: expect events Quit = 1: found 0"},
        {"start Gallery\nuntil scene Field 3", ":2: until scene Field 3: timed out, found Gallery"},
        {"start Gallery\njump", ":2: jump: there is no command jump"},
        {"start 0", ":1: start 0: the app cannot start with this scene"},
        {"run 1\ntap btnRun", ":2: tap btnRun: the app is not running"},
        {"start Gallery\nexpect foes > 0", ":2: expect foes > 0: there is no battle"},
        {"start Bestiary\nmonkey 3", ":2: monkey 3: there is no way to continue"},
    };
    for (auto& c : cases) {
        Play play(c.Script);
        EXPECT_FALSE(play.HasSucceeded);
        EXPECT_TRUE(play.Output.find(c.Message) != std::string::npos) << play.Output;
    }
}

TEST(PlayTest, RejectsScriptsThatIncludeThemselves) {
    const std::string script = std::filesystem::relative(testing::TempDir() + "test", "tests/profiles");
    Play play("run 1\nuse " + script);
    EXPECT_FALSE(play.HasSucceeded);
    EXPECT_NE(play.Output.find("test.play:2: use "), std::string::npos) << play.Output;
    EXPECT_NE(play.Output.find("test: the file includes itself"), std::string::npos) << play.Output;
}

TEST(PlayTest, RunsFromAnyWorkingDirectory) {
    Play play("start Gallery\nexpect text txtZone \"Lantern Meadow\"", "", "/");
    EXPECT_TRUE(play.HasSucceeded) << play.Output;
}

TEST(PlayTest, PrintsAndKeepsTheCompleteLogOfEachStart) {
    std::string folder = testing::TempDir() + "logged";
    std::filesystem::remove_all(folder);
    Play play("service Ad fail\nstart\nkill\nstart\nquit", "--log --profile " + folder);
    EXPECT_NE(play.Output.find("it was told to fail"), std::string::npos) << play.Output;
    int lives = 0;
    for (auto& file : ListFiles(folder + "/Log", ".txt"))
        lives += ReadFile(file)->find("it was told to fail") != std::string::npos;
    EXPECT_EQ(lives, 2);
}

TEST(PlayTest, FindsTruncatedCoveredAndOffScreenControls) {
    std::vector<FileError> errors;
    auto lines = ParseMarkup(
        "Test/Untidy   fill\n"
        "  fine        'Go' size=200x100 y=-600 sinks=.8\n"
        "  cut         'A long sentence in a tiny box' size=60x20 y=-400\n"
        "  off         'Go' size=200x100 right=-50 sinks=.8\n"
        "  under       size=200x100 y=300 sinks=.8\n"
        "  over        size=200x100 y=360 sinks=.8\n"
        "  same        size=200x100 y=600 sinks=.8\n"
        "  place       size=200x100 y=600 sinks=.8\n"
        "  dialog      fill order=5\n"
        "    dim       fill touch sinks=1\n"
        "    yes       size=200x100 y=-600 sinks=.8\n",
        "test.ui", errors);
    Template::Load(std::move(lines), true, errors);
    ASSERT_TRUE(errors.empty());
    Renderer::SetOffscreenSize(1080, 1920);
    World::ReplaceScene("test");
    Object& screen = World::GetScene().AddChild("screen");
    screen.AddComponent<Screen>();
    Object& dialog = *Template::Find("Test/Untidy")->Instantiate(screen).Find("dialog");
    auto untidy = [] {
        ScriptWords words({"tidy"});
        std::istringstream found(Script::ReadCondition(words).Evaluate(words).Actual);
        const std::string above = "  screen/Untidy/";
        std::string names;
        for (std::string line; std::getline(found, line);)
            if (line.starts_with(above))
                names += line.substr(above.size(), line.find(' ', above.size()) + 1 - above.size());
        return names;
    };
    EXPECT_EQ(untidy(), "cut off ") << "controls behind a dialog are ignored";
    dialog.SetActive(false);
    EXPECT_EQ(untidy(), "cut off under same ");
}
