/*
 * Checks the file functions and what is built around them: gzip, zip and Base64, the saved
 * preferences, the standard folders and the printing of dates. The tests work on real files, most
 * of them in a folder that the FilesTest fixture empties before each test. Failures are expected
 * as return values with a reason, not as exceptions. Some tests change the environment or the time
 * zone of the whole process and have to put them back for those that follow.
 */
#include "Engine/Base/Files.h"

#include <gtest/gtest.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>

#include <cstdlib>
#include <ctime>
#include <thread>

#include "Engine/Base/Codecs.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Preferences.h"

namespace {

struct FilesTest : testing::Test {
    std::string Folder = Files::Join(Folders::TemporaryCache(), "files 测试");
    // Delete also succeeds when there is nothing to delete, so this works on the first run as
    // well. The folder stays after the last test.
    void SetUp() override { ASSERT_TRUE(Files::Delete(Folder) && Files::CreateFolder(Folder)); }
    std::string At(const std::string& name) const { return Files::Join(Folder, name); }
};

// Names go into the archive unchecked, so that it can also hold paths that Unzip must refuse.
void MakeArchive(const std::string& path, const std::vector<std::pair<std::string, std::string>>& entries) {
    // zip_open would add to an archive that is already there.
    Files::Delete(path);
    zip_t* const archive = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    for (const auto& [name, content] : entries) {
        // libzip doesn't copy the content here but reads it in zip_close, so entries has to live
        // until then.
        zip_source_t* const source = zip_source_buffer(archive, content.data(), content.size(), 0);
        ASSERT_GE(zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8), 0) << name;
    }
    ASSERT_EQ(zip_close(archive), 0);
}

}  // namespace

TEST_F(FilesTest, WritesReadsAndReplaces) {
    const std::string path = At("new/deep/file.txt");
    EXPECT_FALSE(Files::Exists(path));
    // Append makes the missing folders. ReadLines then drops the byte order mark and the carriage
    // return, and turns the broken byte of the next line into U+FFFD.
    EXPECT_TRUE(Files::Append(path, "\xEF\xBB\xBFone\r\n"));
    EXPECT_TRUE(Files::Append(path, "两\xFF"));
    EXPECT_EQ(Files::ReadLines(path), (std::vector<std::string>{"one", "两\uFFFD"}));
    EXPECT_TRUE(Files::Replace(path, "longer than before, then"));
    // Shorter than what it replaces: nothing of the old text may remain behind it.
    EXPECT_TRUE(Files::ReplaceDurably(path, "short"));
    EXPECT_EQ(Files::ReadBytes(path), "short");
    EXPECT_TRUE(Files::Write(path, std::string("a\0b", 3)));
    EXPECT_EQ(Files::Size(path), 3u);
    EXPECT_EQ(Files::List(At("new/deep")).size(), 1u) << "nothing is left beside the file";
}

TEST_F(FilesTest, FailuresAreResultsWithAReason) {
    ASSERT_TRUE(Files::Write(At("file"), "x"));
    std::string error;
    const auto expectReason = [&](bool result) {
        EXPECT_FALSE(result);
        EXPECT_NE(error.find(": "), error.npos);
        // Emptied each time, or the reason of one failure would pass for that of the next.
        error.clear();
    };
    expectReason(Files::ReadText(At("missing"), &error).has_value());
    expectReason(Files::ReadBytes(Folder, &error).has_value());
    expectReason(Files::Write(At("file/below"), "x", &error));
    expectReason(Files::Replace(Folder, "x", &error));
    expectReason(Files::Rename(At("missing"), At("other"), &error));
    expectReason(Files::CreateFolder(At("file"), &error));
    // What is missing already counts as deleted, and has no files to list.
    EXPECT_TRUE(Files::Delete(At("missing")));
    EXPECT_TRUE(Files::ListRecursively(At("missing")).empty());
}

// Readers must never see half a save, whoever writes it.
TEST_F(FilesTest, ReplacingIsAllOrNothing) {
    const std::string path = At("save.json");
    // The two differ in letter and in length, so half a file, or a mix of both, equals neither.
    const std::string contents[] = {std::string(300'000, 'a'), std::string(500'000, 'b')};
    // Written before the writers start, so the reader finds a file from the first round on.
    ASSERT_TRUE(Files::Replace(path, contents[0]));
    std::vector<std::thread> writers;
    for (const std::string& content : contents) {
        writers.emplace_back([&] {
            for (int i = 0; i < 40; ++i) EXPECT_TRUE(Files::Replace(path, content));
        });
    }
    for (int i = 0; i < 200; ++i) {
        const auto read = Files::ReadBytes(path);
        ASSERT_TRUE(read && (*read == contents[0] || *read == contents[1]));
    }
    for (std::thread& writer : writers) writer.join();
}

TEST_F(FilesTest, ListsByPatternInOrder) {
    for (const char* name : {"b.mp3", "a/c.mp3", "a/小.mp3", "a/d.wav", "x.mp3.old", "A.mp3"}) {
        ASSERT_TRUE(Files::Write(At(name), ""));
    }
    // The order is that of the bytes: capitals come before small letters, and Chinese after both.
    // The pattern has to fit the whole name, which leaves out x.mp3.old.
    EXPECT_EQ(Files::ListRecursively(Folder, "*.mp3"),
              (std::vector{At("A.mp3"), At("a/c.mp3"), At("a/小.mp3"), At("b.mp3")}));
    EXPECT_EQ(Files::List(Folder, "?.mp3"), (std::vector{At("A.mp3"), At("b.mp3")}));
    // A question mark stands for one character, not one byte: 小 has three bytes and fits.
    EXPECT_EQ(Files::List(At("a"), "?.mp3").size(), 2u);
}

TEST_F(FilesTest, PathsAndAddresses) {
    // The extension starts at the last dot of the name itself. A dot at its very start or in a
    // folder's name doesn't begin one.
    const struct {
        std::string path, parent, stem, extension;
    } cases[] = {{"a/b.c/d.tar.gz", "a/b.c", "d.tar", ".gz"},
                 {"/x", "/", "x", ""},
                 {".hidden", "", ".hidden", ""},
                 {"a.b/c", "a.b", "c", ""}};
    for (const auto& c : cases) {
        EXPECT_EQ(Files::Parent(c.path), c.parent);
        EXPECT_EQ(Files::Stem(c.path), c.stem);
        EXPECT_EQ(Files::Extension(c.path), c.extension);
    }
    EXPECT_EQ(Files::ToAddress("/dict/小 50%#.mp3"), "file:///dict/%E5%B0%8F%2050%25%23.mp3");
    EXPECT_EQ(Files::FromAddress("file:///dict/%e5%b0%8F%2050%25%23.mp3"), "/dict/小 50%#.mp3");
    // No path comes back for a plain path, another scheme, a foreign host, a broken escape or a
    // zero byte, which would end the path early in C functions.
    for (const char* address :
         {"/plain", "http://x/y", "file://host/x", "file:///a%2", "file:///a%zz", "file:///%00"}) {
        EXPECT_EQ(Files::FromAddress(address), std::nullopt) << address;
    }
}

TEST_F(FilesTest, GzipBothWays) {
    std::string text;
    for (int i = 0; i < 50'000; ++i) text += "{\"word\":" + std::to_string(i) + "}";
    const Bytes packed = Codecs::Gzip(text);
    EXPECT_LT(packed.size(), text.size() / 4);
    EXPECT_EQ(Codecs::Gunzip(packed, text.size()), text);
    EXPECT_EQ(Codecs::Gunzip(Codecs::Gzip(""), 0), "");

    std::string error;
    // The second argument is the most that may come out. The exact size passes above, one byte
    // less is refused.
    EXPECT_EQ(Codecs::Gunzip(packed, text.size() - 1, &error), std::nullopt);
    EXPECT_FALSE(error.empty());
    Bytes damaged = packed;
    damaged[damaged.size() / 2] ^= 0x10;
    // The limit is far above the size of the text, so these are refused for their damage: nothing
    // at all, a bare gzip signature, a cut-off end and one flipped bit.
    for (const Bytes& bytes : {Bytes(), Bytes("\x1F\x8Bgarbage"), packed.substr(0, packed.size() - 3), damaged}) {
        EXPECT_EQ(Codecs::Gunzip(bytes, 10'000'000), std::nullopt);
    }
}

TEST_F(FilesTest, UnzipStaysInItsFolder) {
    const std::string archive = At("pack.zip"), target = At("unpacked");
    // Backslashes count as separators, so the second entry becomes a/b.txt. A name that ends in a
    // slash is a folder.
    MakeArchive(archive, {{"小学词库/apple.mp3", "sound"}, {"./a\\b.txt", std::string(100'000, 'x')}, {"empty/", ""}});
    std::string error;
    ASSERT_TRUE(Codecs::Unzip(archive, target, &error)) << error;
    EXPECT_EQ(Files::ReadBytes(target + "/小学词库/apple.mp3"), "sound");
    EXPECT_EQ(Files::Size(target + "/a/b.txt"), 100'000u);
    EXPECT_TRUE(Files::FolderExists(target + "/empty"));

    // The archive has three entries, and the empty folder counts as one of them. Unpacked they
    // hold 5 + 100,000 = 100,005 bytes, so a limit one below that fails.
    EXPECT_FALSE(Codecs::Unzip(archive, target, &error, {.files = 2}));
    EXPECT_FALSE(Codecs::Unzip(archive, target, &error, {.totalBytes = 100'004}));
    EXPECT_TRUE(Codecs::Unzip(archive, target, &error, {.totalBytes = 100'005}));
    EXPECT_FALSE(Codecs::Unzip(At("missing.zip"), target, &error));

    for (const char* name : {"../out.txt", "/tmp/out.txt", "a/../../out.txt", "..\\out.txt", "C:\\out.txt"}) {
        // The good entry comes first, and still nothing of it may be left: one bad name refuses
        // the whole archive.
        MakeArchive(archive, {{"good.txt", "x"}, {name, "x"}});
        EXPECT_FALSE(Codecs::Unzip(archive, At("refused"), &error)) << name;
        EXPECT_FALSE(Files::FolderExists(At("refused"))) << name;
    }
}

TEST(Codecs, Base64IsStrict) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFF\xFE\xFD", "//79"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(Codecs::ToBase64(bytes), text);
        EXPECT_EQ(Codecs::FromBase64(text), bytes);
    }
    // Each value has exactly one accepted text. Zh== would also give "f", but with a bit set that
    // belongs to no byte. Missing padding, line breaks, spaces and the URL alphabet are refused
    // too.
    for (const char* text : {"Zg", "Zg=", "Zh==", "Zm9v\n", "Zg==Zg==", "====", "Z===", "Zm-_", "Zm 9"}) {
        EXPECT_EQ(Codecs::FromBase64(text), std::nullopt) << text;
    }
}

TEST(Preferences, KeepWhatWasSaved) {
    const std::string path = Files::Join(Folders::PersistentData(), "preferences.json");
    Preferences::DeleteAll();
    Preferences::SetInt("volume", 70);
    Preferences::SetText("昵称", "a\"b");
    ASSERT_TRUE(Preferences::Save());
    // Changed after the save, so Reload has to undo all three: the new value, the new key and the
    // deletion.
    Preferences::SetInt("volume", 10);
    Preferences::SetInt("lost", 1);
    Preferences::Delete("昵称");
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("volume", 5), 70);
    EXPECT_EQ(Preferences::GetText("昵称"), "a\"b");
    // A text isn't turned into a number; the fallback is returned.
    EXPECT_EQ(Preferences::GetInt("昵称", 5), 5);
    EXPECT_EQ(Preferences::GetInt("lost", 5), 5);

    for (const char* damaged : {"{\"volume\":7", "[]", ""}) {
        ASSERT_TRUE(Files::Write(path, damaged));
        Preferences::Reload();
        // Cleared after Reload, so the warning has to come from the Get below: the file is read
        // when a value is first asked for.
        Log::Clear();
        EXPECT_EQ(Preferences::GetInt("volume", 5), 5);
        EXPECT_TRUE(Log::Contains(Log::Level::Warning, "settings"));
    }
}

// As when a service or a launcher starts the program with an empty environment.
TEST(Folders, AreFoundWithoutHomeInTheEnvironment) {
    const std::string before = Folders::PersistentData();
    const char* const home = std::getenv("HOME");
    const char* const data = std::getenv("XDG_DATA_HOME");
    // Copied, because the pointers from getenv may not outlast a change of the environment. Later
    // they only tell whether the variable was set.
    const std::string oldHome = home ? home : "", oldData = data ? data : "";
    unsetenv("HOME");
    unsetenv("XDG_DATA_HOME");
    Folders::SetApplicationName("tests-without-home");
    Folders::SetPersistentData("");
    // Without HOME the folder is found through the user's entry in the password database.
    EXPECT_EQ(Folders::PersistentData(), std::string(getpwuid(getuid())->pw_dir) + "/.local/share/tests-without-home");
    Files::Delete(Folders::PersistentData());
    if (home) setenv("HOME", oldHome.c_str(), 1);
    if (data) setenv("XDG_DATA_HOME", oldData.c_str(), 1);
    Folders::SetPersistentData(before);
}

TEST(Dates, PrintTheLocalTime) {
    const char* const before = std::getenv("TZ");
    const std::string zone = before ? before : "";
    // In TZ the sign is reversed: -5:30 is a zone 5:30 ahead of UTC. The C library takes the new
    // zone over with tzset.
    setenv("TZ", "XXX-5:30", 1);
    tzset();
    // 18:29:59.123 UTC on 31 January; 5:30 later it is 23:59:59, still the same day.
    const LocalTime time = Dates::FromUtc(1706725799123);
    EXPECT_EQ(Dates::Stamp(time), "20240131_235959");
    EXPECT_EQ(Dates::Iso8601(time), "2024-01-31T23:59:59.1230000+05:30");
    setenv("TZ", "YYY3", 1);
    tzset();
    // One millisecond before 1970. The seconds have to be rounded down, to 23:59:59 and 999 ms,
    // not towards zero.
    EXPECT_EQ(Dates::Iso8601(Dates::FromUtc(-1)), "1969-12-31T20:59:59.9990000-03:00");
    // A year far beyond four digits must not make the stamp longer: eight digits, an underscore
    // and six digits are 15.
    EXPECT_EQ(Dates::Stamp(Dates::FromUtc(std::numeric_limits<int64_t>::max())).size(), 15u);
    before ? setenv("TZ", zone.c_str(), 1) : unsetenv("TZ");
    tzset();
    // Just the date is compared, as the clock moves on between the two calls.
    EXPECT_EQ(Dates::Stamp(Dates::Now()).substr(0, 8),
              Dates::Stamp(Dates::FromUtc(Dates::UtcMilliseconds())).substr(0, 8));
}
