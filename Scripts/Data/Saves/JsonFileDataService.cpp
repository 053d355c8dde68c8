/*
 * Keeps one account's progress in memory and in step with its save file. Reading goes through
 * ReadDocument and Adopt into _progress; a change goes through Save, SaveHeldBack and Write, which
 * builds the whole text anew. _saveRevision rises with each change and tells ImportCloudBytes
 * whether memory is newer than the file. SwitchToAccount writes out the old account, then
 * exchanges _file and clears the state before it loads. An import puts the merged progress in
 * place and writes it with the merged revision.
 */
#include "Data/Saves/JsonFileDataService.h"

#include <algorithm>

#include "Data/DataServiceLocator.h"
#include "Data/Saves/SaveArchiveCodec.h"
#include "Data/Saves/SaveDocument.h"
#include "Data/StoreAccount.h"
#include "Data/TutorialConfig.h"
#include "Engine/Base/Codecs.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Math.h"

namespace {

std::string PathOf(const std::string& fileName) { return Files::Join(Folders::PersistentData(), fileName); }

void Warn(std::string_view what, const std::string& error) {
    Log::Warning("[JsonFileDataService] {}: {}", what, error);
}

// What was read from a save file or, if that is damaged, from its copy. The error stays empty when there is no file.
struct Reading {
    std::optional<SaveDto> Document;
    SaveFile::Found Found = SaveFile::Found::Nothing;
    std::string Error;
    // An error with nothing found means that there were files, but no valid save in them.
    // Unreadable is a case apart, because such a file may still hold a valid save.
    bool IsDamaged() const { return Found == SaveFile::Found::Nothing && !Error.empty(); }
};
Reading ReadDocument(SaveFile& file) {
    Reading reading;
    if (!file.Exists()) return reading;
    // Stores the parsed document on the side, so that the text which passes needn't be parsed a
    // second time. A text that fails leaves Document empty again.
    const auto accept = [&reading](const std::string& text, std::string* reason) {
        reading.Document = SaveDocument::Parse(text, reason);
        return reading.Document.has_value();
    };
    reading.Found = file.Read(accept, &reading.Error);
    return reading;
}

// Ids that differ only in characters which a file name can't have would get the same file. So the second of such
// accounts on this device gets a file with a fingerprint of its id in the name.
std::string AccountSavePath(const std::string& openId, bool& wasDamaged) {
    const std::string name = "vellumkeep_save_" + JsonFileDataService::SanitizeOpenIdForFile(openId);
    const std::string own = PathOf(name + "." + Codecs::Fingerprint(openId) + ".json");
    if (SaveFile(own).Exists()) return own;

    const std::string common = PathOf(name + ".json");
    SaveFile file(common);
    const Reading reading = ReadDocument(file);
    // The caller has to learn of the damage from here: damaged files are renamed, so it would
    // later find no file, and no error either.
    wasDamaged = reading.IsDamaged();
    const auto& document = reading.Document;
    // A document without an owner counts as this account's. The ids "a:b" and "a/b" both give the
    // common name "a_b"; if "a:b" owns that file, "a/b" gets the one with the fingerprint.
    const bool isForeign = document && !document->OwnerOpenId.empty() && document->OwnerOpenId != openId;
    return isForeign ? own : common;
}

}  // namespace

JsonFileDataService::JsonFileDataService() : _file(std::make_unique<SaveFile>(PathOf(LegacySaveFileName))) { Load(); }

// --- Loading and saving ---

void JsonFileDataService::Load() {
    // The account has no file of its own in this state, so a repeated Load tries the old save
    // again instead of _file.
    if (_isLegacySaveUnread) return TryAdoptLegacySaveIfOwnedBy(_boundOpenId);
    const Reading reading = ReadDocument(*_file);
    if (!reading.Error.empty()) Warn("Load failed", reading.Error);
    _wasDamaged = reading.IsDamaged();
    if (reading.Document) Adopt(*reading.Document);
}

void JsonFileDataService::Adopt(const SaveDto& document) {
    Apply(document);
    _isFromLaterVersion = document.SaveVersion > SaveDto::CurrentVersion;
    RefreshWordIdentities(DataServiceLocator::Dict());
    // A document of an older version is written back at once in the present form. This counts as a
    // change and raises the revision by one.
    if (document.SaveVersion < SaveDto::CurrentVersion) Save(false);
}

bool JsonFileDataService::ApplySaveJson(std::string_view json, std::string* error) {
    // Only memory changes here. If the text doesn't parse, the progress stays as it was.
    const std::optional<SaveDto> document = SaveDocument::Parse(json, error);
    if (document) Apply(*document);
    return document.has_value();
}

void JsonFileDataService::Apply(const SaveDto& document) {
    _saveRevision = std::max(document.SaveRevision, 0);
    // A document that names no owner leaves the known one in place.
    if (!document.OwnerOpenId.empty()) _ownerOpenId = document.OwnerOpenId;
    SaveDocument::Apply(document, _progress);
}

// Needs a player in _progress, since SaveDocument::Write dereferences it. Callers make sure of
// that with EnsurePlayer or a check of Player.
std::string JsonFileDataService::BuildCompactJson() {
    const std::string& owner = _boundOpenId.empty() ? _ownerOpenId : _boundOpenId;
    return SaveDocument::Write(_progress, {_saveRevision, owner}, DataServiceLocator::Dict());
}

bool JsonFileDataService::Write(std::string* error) {
    if (_isFromLaterVersion) {
        if (error) *error = "a later version of the game wrote this save, and more than is known here";
        LocalSaveFailed(SaveFailure::LaterVersion);
        return false;
    }
    if (_isLegacySaveUnread) {
        if (error) *error = "the save of an older version could not be read, and a new one would hide it";
    } else if (_file->Write(BuildCompactJson(), error)) {
        return true;
    }
    // Both a refused and a failed write end here. IsUnread tells them apart: if a save couldn't be
    // opened, trying again later may help, and the listener gets StillUnread.
    LocalSaveFailed(IsUnread() ? SaveFailure::StillUnread : SaveFailure::CantWrite);
    return false;
}

void JsonFileDataService::Save(bool critical) {
    _heldBack.push_back(critical);
    if (!_isHoldingBack) SaveHeldBack();
}

void JsonFileDataService::SaveHeldBack() {
    // The list is emptied before the events are raised, so a listener that saves in turn starts a
    // new one and doesn't report these changes again.
    const std::vector<bool> changes = std::exchange(_heldBack, {});
    _progress.EnsurePlayer().UpdatedAt = Dates::UtcMilliseconds();
    // One step for each change, though there is one write: three changes held back take revision 7
    // to 10. The steps stay when the write fails, and by them ImportCloudBytes sees that memory is
    // newer than the file.
    for (size_t i = 0; i < changes.size(); ++i) RaiseRevision();
    std::string error;
    if (!Write(&error)) return Warn("Save failed", error);

    if (std::ranges::find(changes, true) != changes.end()) _file->FlushSoon();
    for (bool isCritical : changes) LocalSaveCommitted(isCritical);
}

void JsonFileDataService::SaveTogether(const std::function<void()>& changes) {
    // An inner call joins the outer one, which writes for both at its end.
    if (_isHoldingBack) return changes();
    _isHoldingBack = true;
    try {
        changes();
    } catch (...) {
        _isHoldingBack = false;  // the engine drops only the component that failed; the game has to go on saving
        throw;
    }
    // After an exception this point isn't reached. The entries then stay in _heldBack, and the
    // next Save writes them along with its own.
    _isHoldingBack = false;
    if (!_heldBack.empty()) SaveHeldBack();
}

void JsonFileDataService::RaiseRevision() { _saveRevision = Math::AddSaturated(std::max(_saveRevision, 0), 1); }

void JsonFileDataService::WipeAllProgressToBlank(bool notifyCloudListeners) {
    _progress.Erase(Dates::UtcMilliseconds());
    // Without this, Write would refuse to replace a save of a later version, and the wipe would
    // last only in memory.
    _isFromLaterVersion = false;
    _ownerOpenId = _boundOpenId;
    RaiseRevision();
    TutorialConfig::ClearPersistedFlagsForProgressReset();

    std::string error;
    if (!Write(&error)) return Warn("Wipe save failed", error);
    // The copy still holds the progress from before the wipe, and reading would fall back to it if
    // the new file were damaged. It goes only after the write has succeeded, so a failure leaves
    // the files as they were.
    _file->DeleteCopy();
    _file->FlushSoon();
    if (notifyCloudListeners) LocalSaveCommitted(true);
}

// --- Accounts ---

std::string JsonFileDataService::SanitizeOpenIdForFile(std::string_view openId) {
    constexpr size_t Longest = 96, LongestBytes = 212;  // file names may have 255 bytes, and more is added to this
    if (openId.empty()) return "anonymous";
    std::string name;
    for (char32_t character : Text::Characters(openId)) {
        const bool isSafe = Text::IsLetterOrDigit(character) || character == '-' || character == '_';
        Text::Append(name, isSafe ? character : U'_');
    }
    name = Text::Cut16(name, Longest);
    // 96 letters of three bytes each make 288 bytes, which is over 212. Such a name is cut to 212
    // / 4 = 53 and gets the fingerprint of the whole id, since two long ids may begin alike.
    if (name.size() <= LongestBytes) return name;
    return Text::Cut16(name, LongestBytes / 4) + "_" + Codecs::Fingerprint(openId);
}

void JsonFileDataService::SwitchToAccount(std::string_view openId) {
    const std::string id = Text::Trim(openId);
    if (id.empty()) return;
    // Damage to the save that was loaded before any account was bound is carried over, because
    // ClearInMemoryState erases the flag. It is used below only if the account has no file.
    const bool wasOldSaveDamaged = _boundOpenId.empty() && std::exchange(_wasDamaged, false);
    bool wasDamaged = false;
    const std::string path = AccountSavePath(id, wasDamaged);
    // Loading the same file again would drop changes in memory that couldn't be written yet.
    if (_boundOpenId == id && _file->Path() == path) {
        _ownerOpenId = id;
        return;
    }

    std::string error;
    // This has to come before _boundOpenId and _file change: Write puts the bound id into the text
    // and writes to the present file, so later it would store the old account's progress as the
    // new one's.
    if (!_boundOpenId.empty() && _progress.Player) {
        _ownerOpenId = _boundOpenId;
        if (!Write(&error)) Warn("Flush before switch failed", error);
    }

    _boundOpenId = id;
    _file = std::make_unique<SaveFile>(path);
    ClearInMemoryState();
    if (_file->Exists()) {
        Load();
    } else {
        TryAdoptLegacySaveIfOwnedBy(id);
        wasDamaged |= wasOldSaveDamaged;
    }
    _wasDamaged |= wasDamaged;
    _ownerOpenId = id;
    if (_progress.Player) Write(nullptr);  // if it fails, the next save writes the same
    Log::Info("[JsonFileDataService] Switched to account save: " + path);
}

void JsonFileDataService::ClearInMemoryState() {
    _progress = {};
    _saveRevision = 0;
    _ownerOpenId.clear();
    _isFromLaterVersion = _wasDamaged = _isLegacySaveUnread = false;
    _takenOverFrom = Source::None;
}

// SwitchToAccount sets _file to the account's path before it calls this. So when Adopt saves a
// document of an older version, it goes to the new file and not over the old one. An unreadable
// old save blocks Write until Load gets through.
void JsonFileDataService::TryAdoptLegacySaveIfOwnedBy(const std::string& openId) {
    SaveFile legacy(PathOf(LegacySaveFileName));
    const auto [document, found, error] = ReadDocument(legacy);
    _isLegacySaveUnread = found == SaveFile::Found::Unreadable;
    if (!document) return;
    // A save from before there were accounts names no owner. It belongs to the local player.
    const std::string& owner = document->OwnerOpenId;
    if ((owner.empty() ? StoreAccount::LocalPlayer : owner) != openId) return;
    Adopt(*document);  // SwitchToAccount writes it to the account's own file; the old file stays
    _takenOverFrom = Source::OlderSave;
    Log::Info("[JsonFileDataService] Adopted legacy save for openId.");
}

// --- The cloud archive ---

JsonFileDataService::CloudImport JsonFileDataService::ImportCloudBytes(std::string_view bytes,
                                                                       std::string_view currentOpenId) {
    const std::optional<std::string> text = SaveArchiveCodec::TryGunzipToUtf8(bytes);
    if (!text) return {.Detail = "云存档解码失败", .IsRefused = true, .IsGarbled = true};
    const std::string id = Text::Trim(currentOpenId);
    if (id.empty()) return {.Detail = "缺少当前账号 openId，拒绝合并", .IsRefused = true};
    const std::optional<SaveDto> cloud = SaveDocument::Parse(*text);
    if (!cloud) return {.Detail = "云存档解析失败", .IsRefused = true, .IsGarbled = true};

    if (cloud->SaveVersion > SaveDto::CurrentVersion) {
        return {.Detail = "云存档来自更高版本，请更新游戏", .IsRefused = true, .NeedsNewerGame = true};
    }
    const bool isOwn = cloud->OwnerOpenId == id;
    if (!cloud->OwnerOpenId.empty() && !isOwn) {
        Log::Warning("[JsonFileDataService] Cloud ownerOpenId={} != current={}; force apply & restamp.",
                     cloud->OwnerOpenId, id);
    }

    // A damaged local save counts as none, and the archive replaces it. But a save that only can't be opened now may be
    // newer than the archive.
    const bool isLoaded = _progress.Player && !_file->IsUnread();
    // This read may change what IsUnread returns, so isLoaded has to be taken before it.
    const auto [saved, found, error] = ReadDocument(*_file);
    if (!error.empty()) Warn("Read raw failed", error);
    if (found == SaveFile::Found::Unreadable) {
        return {.Detail = "本机存档读取失败，暂不合并云存档", .IsRefused = true};
    }
    // The progress in memory is newer than the file when writing has failed, or when the file was deleted or damaged
    // while the game ran.
    const bool isOld = isLoaded && (!saved || saved->SaveRevision < _saveRevision);
    // With revision 12 in memory and 10 in the file, memory counts. It takes the way through text
    // to become a SaveDto, the form that SaveMerge compares.
    const std::optional<SaveDto> local = isOld ? SaveDocument::Parse(BuildCompactJson()) : saved;

    using enum SaveMerge::Outcome;
    const SaveDto* const own = local ? &*local : nullptr;
    const SaveMerge::Outcome outcome = SaveMerge::Decide(own, *cloud, id);
    // For ResetHere the progress stays untouched, as the local reset is newer than the archive.
    if (outcome != ResetHere) TakeOver(SaveMerge::Merge(outcome, own, *cloud), outcome, id);
    switch (outcome) {
        case ResetHere: return {.NeedsUpload = true, .Detail = "本机已重置进度，待回传", .IsArchiveOutdated = true};
        case ResetElsewhere:
            return {.NeedsUpload = true, .Detail = "进度已在其他设备上重置", .WasResetElsewhere = true};
        case CloudAlone:
            // The archive was taken whole, so an upload is needed only if it named another owner
            // or none: the save now bears this account's id.
            return {!isOwn, own ? "本机档不属于当前账号，已用云档覆盖" : "已应用云存档（本机无当前账号档）"};
        case CloudWon: return {true, fmt::format("同账号云优先合并完成（rev {}）", _saveRevision)};
        case LocalWon: return {true, fmt::format("同账号本地较新，已并集云进度并待回传（rev {}）", _saveRevision)};
    }
    return {};
}

void JsonFileDataService::TakeOver(SaveMerge::Merged merged, SaveMerge::Outcome outcome, const std::string& openId) {
    _progress = std::move(merged.Progress);
    _takenOverFrom = Source::Archive;
    StampOwner(openId);
    if (outcome == SaveMerge::Outcome::ResetElsewhere) TutorialConfig::ClearPersistedFlagsForProgressReset();
    if (outcome != SaveMerge::Outcome::CloudAlone) TutorialConfig::ApplyStaleTeachCurriculum(this);
    TutorialConfig::ReconcilePersistedCompletionFlag();
    RefreshWordIdentities(DataServiceLocator::Dict());
    // Set after the steps above, so that a save made by one of them can't shift the merged
    // revision.
    _saveRevision = merged.Revision;
    PersistWithoutRevisionBump();
}

void JsonFileDataService::StampOwner(const std::string& openId) {
    _boundOpenId = _ownerOpenId = openId;
    _progress.EnsurePlayer().UpdatedAt = Dates::UtcMilliseconds();
}

// Save would raise the revision above the merged one and report a change to LocalSaveCommitted.
// Neither happens here, but a failed write is still reported.
void JsonFileDataService::PersistWithoutRevisionBump() {
    std::string error;
    if (Write(&error)) _file->FlushSoon();
    else Warn("Persist failed", error);
}

bool JsonFileDataService::CurrentSaveLooksSparse() {
    return !_progress.Player || JsonLooksLikeSparseFreshSave(BuildCompactJson());
}

bool JsonFileDataService::JsonLooksLikeSparseFreshSave(std::string_view json) {
    const std::optional<SaveDto> document = SaveDocument::Parse(json);
    return !document || SaveDocument::LooksSparse(*document);
}
