// A test fixture with its own data folder for saves and books.
#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>

#include <filesystem>
#include <string>
#include <vector>

#include "Data/DataServiceLocator.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Data/StoreAccount.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/DictRuntimeBootstrap.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Preferences.h"
#include "Engine/Scene/World.h"
#include "Tests/Support/ProjectRoot.h"

// Limits a resource of this process as long as it lives. RLIMIT_FSIZE acts like a full disk: writes stop half-way. With
// RLIMIT_NOFILE no more files can be opened.
class UsedUp {
public:
    UsedUp(__rlimit_resource resource, rlim_t left) : _resource(resource), _handler(signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(_resource, &_usual);
        const rlimit now = {left, _usual.rlim_max};
        setrlimit(_resource, &now);
    }
    ~UsedUp() {
        setrlimit(_resource, &_usual);
        signal(SIGXFSZ, _handler);
    }

private:
    __rlimit_resource _resource;
    sighandler_t _handler;
    rlimit _usual;
};

class SaveFolder : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        _before = Folders::PersistentData();
        Folders::SetPersistentData(Files::Join(Folders::TemporaryCache(), "saves"));
        Files::Delete(Folders::PersistentData());
        Files::CreateFolder(Folders::PersistentData());
        TutorialConfig::ResetPostLoginArchiveReady();
        StoreAccount::OpenId.clear();
        CloudSavePresence::IsKnown = CloudSavePresence::HadExistingArchive = false;
        Log::Clear();
    }
    void TearDown() override {
        World::Reset();
        Files::Delete(Folders::PersistentData());
        Folders::SetPersistentData(_before);
        Folders::SetApplicationData(ProjectRoot());
        Preferences::Reload();
    }

    static std::string PathOf(const std::string& name) { return Files::Join(Folders::PersistentData(), name); }
    static std::string Saved(const std::string& name = JsonFileDataService::LegacySaveFileName) {
        return Files::ReadText(PathOf(name)).value_or("");
    }
    static void PutSave(const std::string& json, const std::string& name = JsonFileDataService::LegacySaveFileName) {
        ASSERT_TRUE(Files::Write(PathOf(name), json));
    }

    static void PutBook(int vocabId, const std::vector<std::string>& words) {
        std::string csv = "英文单词\n";
        for (const std::string& word : words) csv += word + "\n";
        ASSERT_TRUE(Files::Write(PathOf("dict/" + *VocabRegistry::GetCsvFileName(vocabId)), csv));
    }

    // Creates the services as the game's start does, with the books and the save in the folder.
    static JsonFileDataService& Start() {
        DataServiceLocator::Set(nullptr, nullptr);
        DataServiceLocator::Init(DataServiceLocator::DataBackend::SQLite, false);
        return dynamic_cast<JsonFileDataService&>(*DataServiceLocator::Data());
    }

    // Every word record as "id book english status".
    static std::vector<std::string> Words(IDataService& data) {
        std::vector<std::string> words;
        for (int vocabId = 1; vocabId <= 9; ++vocabId) {
            for (const auto* word : data.QueryVocabProgress(vocabId)) {
                words.push_back(fmt::format("{} {} {} {}", word->WordId, word->VocabId, word->English,
                                            static_cast<int>(word->Status)));
            }
        }
        return words;
    }

    // Hides the shipped books, so that there are only the test's own.
    static void ShipNoBooks() {
        const std::string folder = Files::Join(Folders::TemporaryCache(), "application");
        Files::CreateFolder(folder);
        std::error_code ignored;  // an earlier test may have created it
        std::filesystem::create_directory_symlink(ProjectRoot() + "/Resources", folder + "/Resources", ignored);
        Folders::SetApplicationData(folder);
    }

private:
    std::string _before;
};
