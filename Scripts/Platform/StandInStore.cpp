/*
 * Answers the store's questions from the local disk and at once: a callback has run before the
 * method that got it returns. Logout empties _user, and OpenLogin fills it again from _nextUser
 * and tells the listener. The path of an archive is built from _user, so listing, reading and
 * saving follow whoever is signed in.
 */
#include "Platform/StandInStore.h"

#include "Data/Saves/JsonFileDataService.h"
#include "Data/StoreAccount.h"
#include "Engine/App/Application.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Numbers.h"

namespace {

constexpr const char* ArchiveExtension = ".archive";

}  // namespace

StandInStore::StandInStore()
    : StandInStore(Files::Join(Folders::PersistentData(), "store"), StoreAccount::LocalPlayer) {}
// Copied into _user before it is moved into _nextUser. Members are initialised in the order of
// their declaration, so _user has to stay declared first.
StandInStore::StandInStore(std::string folder, std::string user)
    : _folder(std::move(folder)), _user(user), _nextUser(std::move(user)) {}

void StandInStore::Initialize(const std::string&, bool, OnStoreAnswer answer) { answer({.Ok = true}); }
void StandInStore::CheckForUpdate(const std::string&, bool, OnStoreAnswer answer) { answer({.Ok = true}); }
void StandInStore::LoadUserInfo(OnStoreAnswer answer) { answer({.Ok = true}); }

void StandInStore::OpenLogin() {
    _user = _nextUser;
    if (_listener.UserChanged) _listener.UserChanged();
}

// --- Archives: a file for each slot, in a folder for each player ---

std::string StandInStore::PathOf(int archiveId) const {
    // For slot 1 the path ends in the player's folder and "1.archive".
    const std::string owner = Files::Join(_folder, JsonFileDataService::SanitizeOpenIdForFile(_user));
    return Files::Join(owner, std::to_string(archiveId) + ArchiveExtension);
}

void StandInStore::ListArchives(OnStoreAnswer answer) {
    StoreAnswer all{.Ok = true};
    // Slot 0 merely serves to get the player's folder. Files whose name isn't a number are passed
    // over, and the entries carry an id without content.
    for (const std::string& path : Files::List(Files::Parent(PathOf(0)), std::string("*") + ArchiveExtension)) {
        if (const auto id = Numbers::ParseInt(Files::Stem(path))) all.Archives.push_back({.Id = *id});
    }
    answer(all);
}

void StandInStore::ReadArchive(int id, OnStoreAnswer answer) {
    StoreAnswer found;
    if (const auto content = Files::ReadBytes(PathOf(id), &found.Message)) {
        found.Ok = true;
        found.Archives.push_back({.Id = id, .Content = *content});
    }
    answer(found);
}

void StandInStore::SaveArchive(StoreArchive archive, OnStoreAnswer answer) {
    StoreAnswer saved;
    saved.Ok = Files::Replace(PathOf(archive.Id), archive.Content, &saved.Message);
    answer(saved);
}

void StandInStore::OpenGamePage(const std::string&, const std::string& webPage) { Application::OpenAddress(webPage); }
