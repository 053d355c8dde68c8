// The player's progress as the game keeps it: in memory, with the whole save written after every change, so that there
// is nothing to do on exit. Saves belong to store accounts: the cloud sync binds this service to the one that signed in
// and gives it the account's cloud archive to merge.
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
    static constexpr const char* LegacySaveFileName = "vellumkeep_save.json";  // as long as no account is bound

    // After every write that follows a change; tells whether the change was critical.
    inline static Event<bool> LocalSaveCommitted;
    // After every write that failed: what the player earns stays in memory until one succeeds.
    enum class SaveFailure {
        CantWrite,
        StillUnread,   // the save from before couldn't be opened at the start and is not written over
        LaterVersion,  // nor is one that a later version of the game has written
    };
    inline static Event<SaveFailure> LocalSaveFailed;

    JsonFileDataService();  // unbound, with the save that lies there

    const std::string& BoundOpenId() const { return _boundOpenId; }
    int SaveRevision() const { return _saveRevision; }
    // There was a save, but neither it nor its copy could be understood. Both were set aside, and the player doesn't know.
    bool WasDamaged() const { return _wasDamaged; }
    void PlayerKnowsOfDamage() { _wasDamaged = false; }
    // What last brought progress that the account's own save file didn't have.
    enum class Source { None, OlderSave, Archive };
    Source TakenOverFrom() const { return _takenOverFrom; }
    // There is a save, but the system hasn't handed it out. It is left alone; Load may try again.
    bool IsUnread() const { return _file->IsUnread(); }
    // What a later version of the game has written can be played on, but isn't written over.
    bool IsFromLaterVersion() const { return _isFromLaterVersion; }

    void Load();
    void Save(bool critical);
    void SaveTogether(const std::function<void()>& changes) override;
    std::string BuildCompactJson();
    bool ApplySaveJson(std::string_view json, std::string* error = nullptr);
    // A new start for the account: only its revision goes on.
    void WipeAllProgressToBlank(bool notifyCloudListeners);

    // --- Accounts and their cloud archives ---
    static std::string SanitizeOpenIdForFile(std::string_view openId);
    void SwitchToAccount(std::string_view openId);
    struct CloudImport {
        bool NeedsUpload = false;        // the save has more than the archive now
        std::string Detail;              // tells the player what happened
        bool IsRefused = false;          // nothing has changed
        bool IsGarbled = false;          // because the archive holds no save
        bool NeedsNewerGame = false;     // because a later version of the game has written it
        bool IsArchiveOutdated = false;  // it was written before the player erased everything
        bool WasResetElsewhere = false;  // and the other way round: only what was earned since is left
    };
    // Merges the archive into the save, as SaveMerge decides.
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
    std::string _ownerOpenId;  // whose save this is, as far as it says so
    int _saveRevision = 0;
    bool _isFromLaterVersion = false;
    bool _wasDamaged = false;
    Source _takenOverFrom = Source::None;

    bool _isHoldingBack = false;  // inside SaveTogether
    std::vector<bool> _heldBack;  // changes still to be saved: critical or not
};
