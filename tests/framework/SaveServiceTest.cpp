/*
 * Checks how records are saved and loaded through three exchangeable parts: the serializer turns a
 * value into text, the encoder encrypts that text, and the saver stores it under a key made from
 * its path and the record's name. Loading takes the same path backwards. The fixture keeps records
 * in the preferences, and the tests read or replace the stored text there directly.
 */
#include "framework/storage/SaveService.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Base64.h"
#include "engine/device/Preferences.h"
#include "engine/device/Task.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/Savers.h"
#include "framework/storage/SimpleEncoder.h"

namespace {
// Supplies fixed bytes in place of random ones, so that the encoded text can be compared exactly.
std::string MakeSequence(char first) {
    std::string bytes;
    for (int i = 0; i < 32; i++) bytes += char(first + i);
    return bytes;
}

class SaveServiceTest : public testing::Test {
protected:
    std::shared_ptr<ISaver> saver = std::make_shared<PlayerPrefsSaver>("game");
    SaveService service{saver, std::make_shared<JsonSerializer>(), std::make_shared<SimpleEncoder>("ABC")};
    // Contains text beyond ASCII and a double without a fraction, which both have to come back
    // equal.
    Value record = Value::Map{{"id", 7}, {"name", "Nguyễn"}, {"rate", 1.0}};

    void TearDown() override {
        Tasks::WaitForWorkerThreads();  // worker threads may still derive keys for later writes
        Preferences::Close();
    }
    std::string GetStoredText() { return Preferences::GetText("game/Save/User"); }
};
}  // namespace

TEST_F(SaveServiceTest, WritesTheFormatOfExistingRecords) {
    const char* expected =
        "AAECAwQFBgcICQoLDA0ODxAREhMUFRYXGBkaGxwdHh8gISIjJCUmJygpKissLS4vMDEyMzQ1Njc4OTo7PD0+Px4s+"
        "9k4QPsWB6QEooVyEaX9UaDS"
        "PWz2zFKd1Ws0l5qG";
    SimpleEncoder encoder("ABC");
    std::string text = JsonSerializer().Serialize(Value::Map{{"id", 7}});
    // The byte order mark at the front is part of the stored format.
    EXPECT_EQ(text, "\uFEFF{\"id\":7}");
    EXPECT_EQ(encoder.Encode(text, MakeSequence(0), MakeSequence(32)), expected);
    EXPECT_EQ(encoder.Decode(expected), text);
    EXPECT_EQ(encoder.Decode(encoder.Encode(std::string(32, 'x'))), std::string(32, 'x'))
        << "a full block is padded too";
    // The two sequences of 32 bytes, one block of text and one whole block of padding make 4 * 32
    // = 128 bytes.
    EXPECT_EQ(FromBase64(encoder.Encode(std::string(32, 'x')))->size(), 128u);
}

TEST_F(SaveServiceTest, LoadsWhatItSaved) {
    EXPECT_FALSE(service.Exists("User"));
    EXPECT_THROW(service.Load("User"), std::runtime_error);
    service.Save("User", record);
    std::string first = GetStoredText();
    service.Save("User", record);
    EXPECT_NE(GetStoredText(), first) << "each write has its own salt";
    EXPECT_TRUE(service.Exists("User"));
    EXPECT_EQ(service.Load("User"), record);
    // The path is part of the key, so the record is still stored but no longer found.
    saver->Path = "elsewhere";
    EXPECT_FALSE(service.Exists("User"));
}

TEST_F(SaveServiceTest, DoesNotReplaceARecordByNull) {
    service.Save("User", record);
    // Null is refused before the stored record is touched.
    EXPECT_FALSE(service.Save("User", Value()));
    EXPECT_EQ(service.Load("User"), record);
}

TEST_F(SaveServiceTest, RejectsDamagedRecords) {
    service.Save("User", record);
    std::string good = GetStoredText(), changed = good;
    char& last = changed[changed.size() - 10];
    // Choosing between two letters guarantees a change and keeps the text valid Base64.
    last = last == 'A' ? 'B' : 'A';
    for (std::string damaged :
         {changed, good.substr(0, good.size() / 2), std::string("?"), std::string(), good + "AAAA"}) {
        Preferences::Set("game/Save/User", damaged);
        try {
            // Both an exception and an empty value are accepted here; what must not come back is a
            // record.
            EXPECT_FALSE(service.Load("User")) << damaged;
        } catch (const std::runtime_error&) {}
    }
}

TEST_F(SaveServiceTest, LoadsRecordsOfTheFirstVersions) {
    std::string folder = testing::TempDir() + "first-version";
    service.Saver = std::make_shared<IOSaver>(folder);
    service.Serializer = std::make_shared<JsonSerializer2>();
    SimpleEncoder encoder("ABC");
    // In this older format the JSON text was converted to Base64 before it was encoded. Storing it
    // through the saver bypasses the current serializer.
    service.Saver->Save(service.GetKey("User"), encoder.Encode(ToBase64(R"({"id":7})")));
    EXPECT_TRUE(service.Exists("User"));
    EXPECT_EQ(service.Load("User"), Value(Value::Map{{"id", 7}}));
    std::filesystem::remove_all(folder);
}
