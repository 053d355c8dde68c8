/*
 * Sends the requests for the cloud archive and converts its content. Each request goes through
 * Request, which notes the time from which the distance to the next one is measured. CoRead gets
 * the list of archives, possibly one that ListAhead asked for, then reads the save's archive and
 * has it unpacked on a worker thread. Pack and Write go the other way; Write doesn't wait, so its
 * caller runs CoWaitForTurn first.
 */
#include "Platform/CloudArchive.h"

#include <algorithm>

#include "Core/DeviceRuntimeLog.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Data/Saves/SaveArchiveCodec.h"
#include "Engine/Base/Codecs.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Base/Workers.h"
#include "Platform/CloudPayload.h"
#include "Platform/QuorPlatformService.h"
#include "Platform/QuorSettings.h"

namespace CloudArchive {

namespace {

constexpr double LongestQuery = 10.0, LongestRead = 20.0;  // real seconds
constexpr double ListIsNews = 10.0;                        // an older list is read again
constexpr int MostSetAside = 3;

// Starts far in the past, so that the first request needn't wait.
ProcessState<double> s_lastRequestAt{[] { return -1000.0; }};

struct List {
    std::string openId;
    double askedAt = 0.0;
    Pending<StoreAnswer> answer;
};
ProcessState<std::optional<List>> s_listAhead;

// Zero or less means that a request may go out now. If the store wants 6 seconds between requests
// and the last was 4 seconds ago, the result is 2.
double SecondsToTurn() {
    return *s_lastRequestAt + StorePlatform::Current().SecondsBetweenArchiveRequests() - Clock::RealNow();
}

template <class Question>
Pending<StoreAnswer> Request(const char* name, Question question) {
    *s_lastRequestAt = Clock::RealNow();
    return StorePlatform::Ask(name, question);
}

List AskForList(const std::string& openId) {
    return {openId, Clock::RealNow(), Request("QueryAll", [](IStorePlatform& store, OnStoreAnswer answer) {
                store.ListArchives(std::move(answer));
            })};
}

// The archive is held by reference and Write passes a temporary, so this relies on Ask calling the
// question before it returns.
Pending<StoreAnswer> Save(const StoreArchive& archive) {
    return Request("SaveArchive", [&archive](IStorePlatform& store, OnStoreAnswer answer) {
        store.SaveArchive(archive, std::move(answer));
    });
}

// Tries the three ids after the save's own. If that is 1 and 2 is taken, the result is 3; if 2, 3
// and 4 are all taken, it is 0.
int FreeId(const std::vector<StoreArchive>& archives) {
    const int first = QuorConfig::CloudArchiveId() + 1;
    for (int id = first; id < first + MostSetAside; ++id) {
        if (std::ranges::find(archives, id, &StoreArchive::Id) == archives.end()) return id;
    }
    return 0;
}

// Does it on another thread: packing a large save takes longer than a frame.
template <class Work>
auto RunAside(Work work) {
    // A static in a template exists once for each type of work: unpacking and packing have a
    // thread each, and jobs of the same kind run one after another.
    static Workers s_workers(1);
    const Pending<decltype(work())> result;
    s_workers.Add([result, work = std::move(work)] { result.Complete(work()); });
    return result;
}

Content Unpack(const StoreArchive& archive) {
    std::string error;
    std::optional<Bytes> packed = CloudPayload::Decode(archive, &error);
    if (packed && packed->empty()) return {.finding = Content::Finding::Empty};
    Content content{.finding = Content::Finding::Garbled, .original = archive};
    // Hashes the content as it is stored, before checking whether it could be decoded, so a
    // garbled archive has a fingerprint as well.
    content.fingerprint = Codecs::Fingerprint(archive.Content.empty() ? archive.ContentBytes : archive.Content);
    if (!packed) {
        DeviceRuntimeLog::Warn("CloudSave", "read failed, no upload", error);
        return content;
    }
    content.finding = Content::Finding::Save;
    content.packedBytes = static_cast<int>(packed->size());
    // Plain JSON, which Decode also lets through, doesn't unpack and is kept as it is. The size is
    // taken beforehand because the bytes may be moved away here.
    content.save = SaveArchiveCodec::TryGunzipToUtf8(*packed).value_or(std::move(*packed));
    return content;
}

}  // namespace

Routine CoRead(std::string openId, Pending<Content> content) {
    using enum Content::Finding;
    // Each way out completes the content, so that a caller waiting for it always gets an answer;
    // the finding tells which step failed.
    const auto end = [&](Content::Finding finding) { content.Complete({.finding = finding}); };

    // Takes the list out, so it serves one read at most. One from another player or older than 10
    // seconds is dropped and requested again.
    std::optional<List> ahead = std::exchange(*s_listAhead, std::nullopt);
    if (ahead && (ahead->openId != openId || Clock::RealNow() - ahead->askedAt > ListIsNews)) ahead.reset();
    if (!ahead) co_await CoWaitForTurn();
    if (!QuorPlatformService::IsStillSignedIn(openId)) co_return end(Unlisted);
    const Pending<StoreAnswer> list = ahead ? ahead->answer : AskForList(openId).answer;
    co_await Until(list, LongestQuery);
    if (!StorePlatform::WentWell(list)) co_return end(Unlisted);
    const int id = QuorConfig::CloudArchiveId();
    const std::vector<StoreArchive>& archives = list.Result().Archives;
    if (std::ranges::find(archives, id, &StoreArchive::Id) == archives.end()) co_return end(Absent);

    co_await CoWaitForTurn();
    // Checked again after the wait, during which the player may have changed.
    if (!QuorPlatformService::IsStillSignedIn(openId)) co_return end(Unread);
    const Pending<StoreAnswer> read = Request(
        "ReadArchive", [id](IStorePlatform& store, OnStoreAnswer answer) { store.ReadArchive(id, std::move(answer)); });
    co_await Until(read, LongestRead);
    if (!StorePlatform::WentWell(read) || read.Result().Archives.empty()) co_return end(Unread);
    const Pending<Content> unpacked = RunAside([read] { return Unpack(read.Result().Archives.front()); });
    co_await Until(unpacked);
    Content found = unpacked.Result();
    found.idToSetAside = FreeId(archives);
    content.Complete(std::move(found));
}

void ListAhead(const std::string& openId) {
    // Asks only if the store would take the request at once. Otherwise nothing is stored and
    // CoRead asks for the list itself.
    if (SecondsToTurn() <= 0.0 && QuorPlatformService::IsStillSignedIn(openId)) *s_listAhead = AskForList(openId);
}

void ForgetList() { s_listAhead->reset(); }

Pending<StoreAnswer> SetAside(const Content& archive) {
    StoreArchive copy = archive.original;
    copy.Id = archive.idToSetAside;
    copy.Title = "无法读取的存档";
    // An archive that has only bytes is copied as Base64 text, in the field that Write uses, too.
    if (copy.Content.empty()) copy.Content = Codecs::ToBase64(copy.ContentBytes);
    return Save(copy);
}

// The fingerprint is that of the text Write sends, so Unpack gets the same one when it reads this
// text back unchanged.
Packed Pack(int saveRevision, const std::string& saveJson) {
    const CloudPayload::Encoded payload = CloudPayload::Encode(saveJson);
    return {.saveRevision = saveRevision,
            .isSparse = JsonFileDataService::JsonLooksLikeSparseFreshSave(saveJson),
            .text = payload.Text,
            .gzipBytes = payload.GzipBytes,
            .fingerprint = Codecs::Fingerprint(payload.Text)};
}
Pending<Packed> PackAside(int saveRevision, std::string saveJson) {
    return RunAside([saveRevision, json = std::move(saveJson)] { return Pack(saveRevision, json); });
}

Routine CoWaitForTurn() {
    // The turn isn't reserved: the request should follow without another wait in between.
    const double seconds = SecondsToTurn();
    if (seconds > 0.0) co_await RealSeconds(seconds);
}

Pending<StoreAnswer> Write(const Packed& packed) {
    return Save({.Id = QuorConfig::CloudArchiveId(), .Title = QuorConfig::CloudArchiveTitle(), .Content = packed.text});
}

}  // namespace CloudArchive
