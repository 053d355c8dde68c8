#include "Platform/CloudArchive.h"

#include <algorithm>

#include "Core/DeviceRuntimeLog.h"
#include "Data/JsonFileDataService.h"
#include "Data/SaveArchiveCodec.h"
#include "Engine/Base/Codecs.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Base/Workers.h"
#include "Platform/CloudPayload.h"
#include "Platform/QuorPlatformService.h"
#include "Platform/QuorSettings.h"

namespace CloudArchive {

namespace {

constexpr double LongestQuery = 10.0, LongestRead = 20.0;  // real seconds

ProcessState<double> s_lastRequestAt{[] { return -1000.0; }};

template <class Question>
Pending<StoreAnswer> Request(const char* name, Question question) {
    *s_lastRequestAt = Clock::RealNow();
    return StorePlatform::Ask(name, question);
}

bool WentWell(const Pending<StoreAnswer>& answer) { return answer.IsDone() && answer.Result().Ok; }

// A large save takes longer than a frame.
template <class Work>
auto RunAside(Work work) {
    static Workers s_workers(1);
    const Pending<decltype(work())> result;
    s_workers.Add([result, work = std::move(work)] { result.Complete(work()); });
    return result;
}

Content Unpack(const StoreArchive& archive) {
    std::string error;
    std::optional<Bytes> packed = CloudPayload::Decode(archive, &error);
    if (!packed) {
        DeviceRuntimeLog::Warn("CloudSave", "read failed, no upload", error);
        return {.finding = Content::Finding::Unreadable};
    }
    if (packed->empty()) return {.finding = Content::Finding::Empty};
    Content content{.finding = Content::Finding::Save, .packedBytes = static_cast<int>(packed->size())};
    content.fingerprint = Codecs::Fingerprint(archive.Content.empty() ? archive.ContentBytes : archive.Content);
    content.save = SaveArchiveCodec::TryGunzipToUtf8(*packed).value_or(std::move(*packed));
    return content;
}

}  // namespace

Routine CoRead(std::string openId, Pending<Content> content) {
    using enum Content::Finding;
    const auto end = [&](Content::Finding finding) { content.Complete({.finding = finding}); };

    co_await CoWaitForTurn();
    if (!QuorPlatformService::IsStillSignedIn(openId)) co_return end(Unlisted);
    const Pending<StoreAnswer> list =
        Request("QueryAll", [](IStorePlatform& store, OnStoreAnswer answer) { store.ListArchives(std::move(answer)); });
    co_await Until(list, LongestQuery);
    if (!WentWell(list)) co_return end(Unlisted);
    const int id = QuorConfig::CloudArchiveId();
    const std::vector<StoreArchive>& archives = list.Result().Archives;
    if (std::ranges::find(archives, id, &StoreArchive::Id) == archives.end()) co_return end(Absent);

    co_await CoWaitForTurn();
    if (!QuorPlatformService::IsStillSignedIn(openId)) co_return end(Unreadable);
    const Pending<StoreAnswer> read = Request(
        "ReadArchive", [id](IStorePlatform& store, OnStoreAnswer answer) { store.ReadArchive(id, std::move(answer)); });
    co_await Until(read, LongestRead);
    if (!WentWell(read) || read.Result().Archives.empty()) co_return end(Unreadable);
    const Pending<Content> unpacked = RunAside([read] { return Unpack(read.Result().Archives.front()); });
    co_await Until(unpacked);
    content.Complete(unpacked.Result());
}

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
    const double turn = *s_lastRequestAt + StorePlatform::Current().SecondsBetweenArchiveRequests();
    if (turn > Clock::RealNow()) co_await RealSeconds(turn - Clock::RealNow());
}

Pending<StoreAnswer> Write(const Packed& packed) {
    return Request("SaveArchive", [&packed](IStorePlatform& store, OnStoreAnswer answer) {
        store.SaveArchive(
            {.Id = QuorConfig::CloudArchiveId(), .Title = QuorConfig::CloudArchiveTitle(), .Content = packed.text},
            std::move(answer));
    });
}

}  // namespace CloudArchive
