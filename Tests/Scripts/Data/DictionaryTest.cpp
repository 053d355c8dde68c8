/*
 * Checks the way of the word books and recordings from the shipped pack to the lookup of a word.
 * The first tests need no files: they parse parts of speech and CSV lines and read the list of
 * books. The others ship small books and archives into a folder of their own, run the installation
 * as a coroutine and then look at the installed files or ask for words and recordings. A marker
 * file with the pack's version records a complete installation, and most of the installation tests
 * turn on when it is written.
 */
#include <gtest/gtest.h>
#include <zip.h>

#include <filesystem>
#include <thread>

#include "Core/VocabEconomyProfile.h"
#include "Data/Words/CsvDictLoader.h"
#include "Data/Words/DictRuntimeBootstrap.h"
#include "Data/Words/DictService.h"
#include "Data/Words/PartOfSpeech.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordAudioPaths.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Audio/AudioClip.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Tests/Support/ProjectRoot.h"
#include "Tests/Support/SceneFrame.h"

namespace {

using enum PartOfSpeech;
using Parts = std::vector<PartOfSpeech>;

// Spaces, semicolons and the Chinese comma separate parts, but what follows an ampersand or a
// plain comma is dropped: "adj.&n." is an adjective alone. "vt./vi." gives one verb, not two, and
// a blank text gives an empty list.
TEST(PartsOfSpeech, AreReadFromTheBooksText) {
    const std::pair<const char*, Parts> cases[] = {
        {"n.", {Noun}},    {"vt./vi.", {Verb}}, {"adj.、adv.", {Adj, Adv}},
        {"N.", {Noun}},    {"adj.&n.", {Adj}},  {"v.,n.", {Verb}},
        {"abbr.", {Noun}}, {"  ", {}},          {"num. art.;int", {Num, Art, Int}},
    };
    for (const auto& [raw, expected] : cases) EXPECT_EQ(PartOfSpeechParser::Parse(raw), expected) << raw;
}

TEST(Books, AreNumberedFromOneAndEachHasItsBalance) {
    int number = 0;
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        // Ids run from 1 without gaps or repeats, so the last number is also the count that is
        // compared with MaxLevel.
        EXPECT_EQ(book.VocabId, ++number) << book.Name << " in VocabRegistry.def";
    }
    EXPECT_EQ(number, VocabEconomyProfile::MaxLevel)
        << "each book has a value in all lists of Core/VocabEconomyProfile.cpp, and MaxLevel counts them";
}

TEST(Books, CanBePlayedWhenTheyHaveAFile) {
    EXPECT_EQ(VocabRegistry::GetMeta(0), nullptr);
    EXPECT_EQ(VocabRegistry::GetMeta(9)->Name, "GRE词库");
    EXPECT_TRUE(VocabRegistry::IsPlayable(4));
    // Book 5 is in the list but has no file, so it has an entry and can't be played.
    EXPECT_FALSE(VocabRegistry::IsPlayable(5));
    EXPECT_EQ(VocabRegistry::GetCsvFileName(5), nullptr);
    EXPECT_EQ(*VocabRegistry::GetCsvFileName(2), "vocab_02_junior.csv");
}

TEST(CsvLines, KnowQuotesOnlyAroundCommas) {
    using Cells = std::vector<std::string>;
    // A quote only switches between inside and outside and is never kept, so the doubled quote in
    // d""e disappears instead of becoming one quote. A comma at the end opens one more, empty
    // cell.
    EXPECT_EQ(CsvDictLoader::ParseCsvLine(R"(a,"b,c",d""e,)"), (Cells{"a", "b,c", "de", ""}));
    EXPECT_EQ(CsvDictLoader::ParseCsvLine(""), (Cells{""}));
}

// Shipped and installed files in a folder of the test's own.
class DictionaryTest : public testing::Test {
protected:
    void SetUp() override {
        _root = Files::Join(Folders::TemporaryCache(), "dictionary");
        Files::Delete(_root);
        // The folders are settings of the whole process. They are remembered here so that TearDown
        // can give them back to the other tests.
        _oldPersistent = Folders::PersistentData();
        _oldApplication = Folders::ApplicationData();
        Folders::SetPersistentData(_root + "/data");
        Folders::SetApplicationData(_root + "/app");
        World::Reset();
        Log::Clear();
    }
    void TearDown() override {
        // The reset comes first because it stops an unpacking that still runs, which would
        // otherwise go on writing into the folder deleted below.
        World::Reset();
        Folders::SetPersistentData(_oldPersistent);
        Folders::SetApplicationData(_oldApplication);
        Files::Delete(_root);
    }

    void Ship(const std::string& name, const std::string& content) {
        ASSERT_TRUE(Files::Write(_root + "/app/StreamingAssets/dict/" + name, content));
    }
    // Gives each book that has a file the same content, since an installation counts as complete
    // only with all of them.
    void ShipBooks(const std::string& content) {
        for (const std::string& name : VocabRegistry::CsvFileNamesForBootstrap()) Ship(name, content);
    }
    // Replaces the whole archive with one that holds a single recording. libzip doesn't copy the
    // buffer and reads it only in zip_close, so content has to live until then.
    void ShipRecording(const std::string& name) {
        const std::string path = _root + "/app/StreamingAssets/dict/audio.zip", content = "miaow";
        zip_t* const archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, content.data(), content.size(), 0), 0);
        ASSERT_EQ(zip_close(archive), 0);
    }
    // A missing file reads as "(none)", which keeps it apart from an empty one.
    std::string Installed(const std::string& name) {
        return Files::ReadText(_root + "/data/dict/" + name).value_or("(none)");
    }
    // Acts like a new start of the game: the reset drops the state of the last run, and frames
    // pass until the coroutine ends. The books are ready then, but recordings may still be
    // unpacking.
    void InstallBooks() {
        World::Reset();
        class Host : public Component {};
        Host& host = SceneNode::Create("host").Add<Host>();
        const RoutineHandle installing = host.Start(DictRuntimeBootstrap::EnsureReadyCoroutine());
        while (installing.IsRunning()) SceneFrame();
        EXPECT_TRUE(DictRuntimeBootstrap::IsReady());
    }
    // Also waits for the recordings. No frames are needed for that, because the unpacking goes on
    // in a thread of its own.
    void Install() {
        InstallBooks();
        while (DictRuntimeBootstrap::IsUnpacking()) std::this_thread::yield();
    }

    std::string _root, _oldPersistent, _oldApplication;
};

constexpr const char* SmallBook =
    "音标, 英文单词 ,汉语释义,词性,短语示例\n"
    "/æpl/,apple,苹果,n.,\"red, ripe\"\n"
    "\n"
    ",Apple,公司\n"
    "/x/, ,空\n"
    "/kæt/,Cat,猫,n.,a cat\n";

TEST_F(DictionaryTest, BooksAreReadWithLastingIds) {
    ShipBooks(SmallBook);
    Install();
    DictService dict;
    const auto& words = dict.GetVocabEntries(1);
    ASSERT_EQ(words.size(), 3u);
    EXPECT_EQ(words[0].PhraseExample, "red, ripe");
    EXPECT_EQ(words[1].WordId, 2);
    // This line lacks the phonetics and ends after three cells, and it is still a word.
    EXPECT_EQ(words[1].Phonetic, "");
    EXPECT_EQ(dict.GetWord(1, 4)->English, "Cat");
    EXPECT_EQ(dict.GetWord(1, 3), nullptr);
    EXPECT_EQ(dict.GetWord(1, -1), nullptr);
    EXPECT_EQ(dict.GetWord(1, 99), nullptr);
    // The exact spelling goes first and finds the company. A text that matches no spelling exactly
    // is trimmed and compared without regard to case, and then the first such word wins, the
    // fruit.
    EXPECT_EQ(dict.FindByEnglish(1, "Apple")->WordId, 2);
    EXPECT_EQ(dict.FindByEnglish(1, " APPLE ")->WordId, 0);
    EXPECT_EQ(dict.FindByEnglish(1, "pear"), nullptr);
    EXPECT_TRUE(dict.GetVocabEntries(5).empty());
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[DictService] No CSV for vocab_id=5"));
}

TEST_F(DictionaryTest, AnInstallationIsRepeatedUntilAllBooksAreThere) {
    ShipBooks("old");
    std::filesystem::remove(_root + "/app/StreamingAssets/dict/vocab_03_senior.csv");
    Install();
    EXPECT_EQ(Installed("vocab_01_primary.csv"), "old");
    // The marker is left out while a book is missing. The next start therefore installs again, and
    // does so for all books, not just the missing one.
    EXPECT_EQ(Installed(".dict_pack_version"), "(none)");

    ShipBooks("new");
    Install();
    EXPECT_EQ(Installed("vocab_03_senior.csv"), "new");
    // There is no audio.zip in this pack. That is no failure, so the marker is written.
    EXPECT_EQ(Installed(".dict_pack_version"), DictRuntimeBootstrap::PackVersion());

    // Shipped books are only installed again when the pack's version changes.
    ShipBooks("changed");
    Install();
    EXPECT_EQ(Installed("vocab_01_primary.csv"), "new");
    // A line break after the version doesn't matter, but otherwise the texts must be equal: "05"
    // is not taken for 5.
    for (const auto& [marker, needed] : {std::pair{"5\n", false}, {"05", true}, {"4", true}, {"", true}}) {
        EXPECT_EQ(DictRuntimeBootstrap::NeedsDictExtract(marker, "5"), needed) << marker;
    }
}

TEST_F(DictionaryTest, ALostBookIsInstalledAgain) {
    ShipBooks(SmallBook);
    Install();
    const std::string book = "vocab_02_junior.csv";
    for (const char* damage : {"(lost)", "", "\x01\x02\nrubbish\n"}) {
        const std::string path = _root + "/data/dict/" + book;
        Files::Delete(path);
        if (damage != std::string("(lost)")) Files::Write(path, damage);
        // Asking for the words is enough to bring the book back, without a new installation. Each
        // round uses a new DictService, so that words read before the damage can't answer.
        EXPECT_EQ(DictService().GetVocabEntries(2).size(), 3u) << damage;
        EXPECT_EQ(Installed(book), SmallBook);
    }
}

// A power cut during the installation can leave only the beginning of a book.
TEST_F(DictionaryTest, ABookThatWasCutOffIsInstalledAgain) {
    ShipBooks(SmallBook);
    Install();
    const std::string book = "vocab_02_junior.csv";
    // The header takes 55 bytes and "/æpl/,apple," another 13, so 70 bytes end inside the first
    // Chinese character of the first word. The marker still names the current version, so the
    // installation has to notice the damage in spite of it.
    Files::Write(_root + "/data/dict/" + book, std::string_view(SmallBook).substr(0, 70));
    Install();
    EXPECT_EQ(Installed(book), SmallBook);
}

TEST_F(DictionaryTest, ANewPackReplacesTheRecordings) {
    ShipBooks(SmallBook);
    ShipRecording("cat.mp3");
    // This marker belongs to another pack, so the recordings are renewed as well. The old folder
    // is replaced and not added to, or old.mp3 would stay.
    Files::Write(_root + "/data/dict/.dict_pack_version", "4");
    Files::Write(_root + "/data/dict/audio/old.mp3", "of the pack before");
    Install();
    EXPECT_EQ(Installed("audio/cat.mp3"), "miaow");
    EXPECT_EQ(Installed("audio/old.mp3"), "(none)");

    // When only the books are installed again, the recordings stay.
    ShipRecording("dog.mp3");
    Files::Delete(_root + "/data/dict/.dict_pack_version");
    Install();
    EXPECT_EQ(Installed("audio/dog.mp3"), "(none)");
}

TEST_F(DictionaryTest, ABrokenArchiveLeavesNoRecordingsAndIsTriedAgain) {
    ShipBooks(SmallBook);
    Ship("audio.zip", "PK not really");
    Install();
    // The books are installed, but without the marker the next start tries the archive again.
    EXPECT_FALSE(DictRuntimeBootstrap::HasExtractedAudio(_root + "/data/dict"));
    EXPECT_EQ(Installed(".dict_pack_version"), "(none)");
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "audio.zip extract failed"));
}

// Unpacking takes a while. Until then words are played from the pack, and closing the game stops it.
TEST_F(DictionaryTest, WordsCanBePlayedWhileRecordingsAreUnpacked) {
    ShipBooks(SmallBook);
    std::filesystem::create_symlink(ProjectRoot() + "/StreamingAssets/dict/audio.zip",
                                    _root + "/app/StreamingAssets/dict/audio.zip");
    // Install would wait for the recordings, and the test needs the time before they are there.
    InstallBooks();
    const AudioClip::Loaded apple = AudioClip::FromFile(WordAudioPaths::ResolvePlayableUrl(1, "apple"));
    ASSERT_NE(apple.clip, nullptr) << apple.error;
    EXPECT_GT(apple.clip->Length(), 0.2f);
    EXPECT_GT(apple.clip->Peak(), 0.1f);
    EXPECT_EQ(AudioClip::FromFile(WordAudioPaths::ResolvePlayableUrl(1, "no such word")).clip, nullptr);

    // The reset comes in the middle of the unpacking. It must leave neither recordings nor a
    // marker that would pass for a complete pack, and stopping is not logged as an error.
    World::Reset();
    EXPECT_FALSE(DictRuntimeBootstrap::HasExtractedAudio(_root + "/data/dict"));
    EXPECT_EQ(Installed(".dict_pack_version"), "(none)");
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));

    // The link goes first, so that ShipRecording creates a file here and doesn't open the
    // project's own archive through the link.
    std::filesystem::remove(_root + "/app/StreamingAssets/dict/audio.zip");
    ShipRecording("cat.mp3");
    Install();
    EXPECT_EQ(Installed("audio/cat.mp3"), "miaow");
    EXPECT_FALSE(Files::FolderExists(_root + "/data/dict/audio.part"));
}

TEST_F(DictionaryTest, RecordingsAreFoundByTheWordsFileName) {
    const std::pair<const char*, const char*> stems[] = {
        {" ice cream ", "ice_cream"}, {"o'clock", "o_clock"}, {"May", "May"},
        {"x-ray 2", "x-ray_2"},       {"...", "___"},         {"  ", ""},
    };
    // The word is trimmed, then spaces, apostrophes and dots become underscores. Letters keep
    // their case and hyphens stay, so "x-ray 2" becomes "x-ray_2".
    for (const auto& [english, stem] : stems) EXPECT_EQ(WordAudioPaths::ToSafeFileStem(english), stem);

    const std::string audio = _root + "/data/dict/audio/";
    Files::Write(audio + "小学词库/cat.mp3", "x");
    // The recording lies in a folder with the book's name. Once there is one directly in the audio
    // folder, that one is taken, here even with another file type.
    EXPECT_EQ(WordAudioPaths::ResolveExistingFile(1, "cat"), audio + "小学词库/cat.mp3");
    Files::Write(audio + "cat.wav", "x");
    EXPECT_EQ(WordAudioPaths::ResolveExistingFile(1, "cat"), audio + "cat.wav");
    EXPECT_TRUE(WordAudioPaths::ResolvePlayableUrl(1, "cat").starts_with("file:///"));
    // There is no recording of this word, and the address is still the one where its file would
    // be.
    EXPECT_TRUE(WordAudioPaths::ResolvePlayableUrl(1, "ice cream").ends_with("/dict/audio/ice_cream.mp3"));
    EXPECT_EQ(WordAudioPaths::ResolvePlayableUrl(1, " "), "");
}

}  // namespace
