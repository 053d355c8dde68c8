// The player's progress in memory, and its save file. The whole file is written after every change, so nothing has to
// be saved on exit. Each store account has its own save: the cloud sync binds this service to the account that signed
// in, and passes it the account's cloud archive to merge.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Data/ProgressDataService.h"
#include "Data/Saves/SaveFile.h"
#include "Data/Saves/SaveMerge.h"
#include "Engine/Base/Event.h"

struct SaveDto;

class JsonFileDataService : public ProgressDataService {
public:
    static constexpr const char* LegacySaveFileName = "vellumkeep_save.json";  // used while no account is bound

    // Raised for each change that was written; true for a critical one.
    inline static Event<bool> LocalSaveCommitted;
    // Raised when a write has failed. The change stays in memory, and the next write that succeeds saves it.
    enum class SaveFailure {
        CantWrite,     // full disk, no rights
        StillUnread,   // the old save couldn't be opened, so it isn't overwritten
        LaterVersion,  // a later version of the game has written the save, so it isn't overwritten
    };
    inline static Event<SaveFailure> LocalSaveFailed;

    JsonFileDataService();  // bound to no account; loads LegacySaveFileName

    const std::string& BoundOpenId() const { return _boundOpenId; }
    int SaveRevision() const { return _saveRevision; }
    // The save and its copy held no valid save. Both were renamed, and the player hasn't been told yet.
    bool WasDamaged() const { return _wasDamaged; }
    void PlayerKnowsOfDamage() { _wasDamaged = false; }
    // Where progress came from that wasn't in the account's own save file; the last time, if there were several.
    enum class Source { None, OlderSave, Archive };
    Source TakenOverFrom() const { return _takenOverFrom; }
    // There is a save file, but it couldn't be opened. Nothing is written until Load has read it.
    bool IsUnread() const { return _isLegacySaveUnread || _file->IsUnread(); }
    // A later version of the game has written the save. It can be played with, but isn't overwritten.
    bool IsFromLaterVersion() const { return _isFromLaterVersion; }

    void Load();
    void Save(bool critical);
    void SaveTogether(const std::function<void()>& changes) override;
    std::string BuildCompactJson();
    bool ApplySaveJson(std::string_view json, std::string* error = nullptr);
    // Erases the account's progress. Only the revision goes on rising.
    void WipeAllProgressToBlank(bool notifyCloudListeners);

    // --- Accounts and their cloud archives ---
    static std::string SanitizeOpenIdForFile(std::string_view openId);
    void SwitchToAccount(std::string_view openId);
    struct CloudImport {
        bool NeedsUpload = false;        // the save now has progress that the archive lacks
        std::string Detail;              // a text for the player
        bool IsRefused = false;          // the save wasn't changed
        bool IsGarbled = false;          // refused because the archive holds no valid save
        bool NeedsNewerGame = false;     // refused because a later version of the game has written it
        bool IsArchiveOutdated = false;  // it is older than the reset of progress on this device, and was ignored
        bool WasResetElsewhere = false;  // another device has reset the progress; what was earned here since is kept
    };
    // Merges the archive into the save by the rules of SaveMerge.
    CloudImport ImportCloudBytes(std::string_view bytes, std::string_view currentOpenId);
    bool CurrentSaveLooksSparse();
    static bool JsonLooksLikeSparseFreshSave(std::string_view json);

protected:
    void Commit(bool critical) override { Save(critical); }

private:
    void Apply(const SaveDto& document);
    void Adopt(const SaveDto& document);
    void SaveHeldBack();
    void TakeOver(SaveMerge::Merged merged, SaveMerge::Outcome outcome, const std::string& openId);
    void StampOwner(const std::string& openId);
    bool Write(std::string* error);
    void PersistWithoutRevisionBump();
    void RaiseRevision();
    void ClearInMemoryState();
    void TryAdoptLegacySaveIfOwnedBy(const std::string& openId);

    std::unique_ptr<SaveFile> _file;
    std::string _boundOpenId;  // empty while unbound
    std::string _ownerOpenId;  // as written in the save; empty in older ones
    int _saveRevision = 0;
    bool _isFromLaterVersion = false;
    bool _wasDamaged = false;
    bool _isLegacySaveUnread = false;  // it may be this account's, which has no file of its own yet
    Source _takenOverFrom = Source::None;

    bool _isHoldingBack = false;  // SaveTogether is running
    std::vector<bool> _heldBack;  // an entry for each change that isn't written yet; true = critical
};
