/*
 * Holds one status for the whole process and words it as a line for display. Set is the one place
 * that changes it, and it raises the event last, so listeners that call the getters see the new
 * values.
 */
#include "Platform/CloudSaveStatus.h"

#include <fmt/format.h>

#include "Engine/Base/Numbers.h"
#include "Engine/Base/SharedState.h"
#include "Platform/IStorePlatform.h"

namespace CloudSaveStatus {

namespace {

struct Status {
    State state = State::Unknown;
    std::string detail;
    int uploadBytes = 0;
    Event<> changed;
};
ProcessState<Status> s_status;

constexpr int Kilobyte = 1024, Megabyte = 1024 * 1024;

}  // namespace

State Current() { return s_status->state; }
const std::string& Detail() { return s_status->detail; }
int LastUploadBytes() { return s_status->uploadBytes; }
Event<>& Changed() { return s_status->changed; }

void Set(State state, std::optional<std::string> detail, int uploadBytes) {
    Status& status = *s_status;
    status.state = state;
    if (detail) status.detail = std::move(*detail);
    if (uploadBytes >= 0) status.uploadBytes = uploadBytes;
    status.changed();
}

std::string StatusLine() {
    const Status& status = *s_status;
    // On a platform without archives elsewhere, every state except Unknown reads as saved on this
    // device only.
    if (status.state != State::Unknown && !StorePlatform::Current().KeepsArchivesElsewhere()) {
        return "进度：仅保存在本机";
    }
    // An upload size of 0 leaves the brackets out altogether.
    const std::string size = status.uploadBytes > 0 ? "（" + FormatBytes(status.uploadBytes) + "）" : "";
    switch (status.state) {
        case State::LocalOnly: return "进度：仅本机（未登录云存档）";
        case State::Syncing: return "进度：正在同步云存档…";
        case State::Synced: return "进度：已同步云存档" + size;
        case State::Uploading: return "进度：正在上传云存档" + size + "…";
        case State::Failed:
            // The detail is shown as it was last set, possibly by an earlier call that gave one.
            return status.detail.empty() ? "进度：云同步失败，暂用本机" : "进度：云同步失败（" + status.detail + "）";
        default: return "进度：—";
    }
}

std::string FormatBytes(int bytes) {
    // Each limit belongs to the larger unit: 1023 gives "1023B", 1024 gives "1KB" and 1310720
    // gives "1.25MB".
    if (bytes < Kilobyte) return fmt::format("{}B", bytes);
    if (bytes < Megabyte) return Numbers::UpTo(static_cast<float>(bytes) / Kilobyte, 1) + "KB";
    return Numbers::UpTo(static_cast<float>(bytes) / Megabyte, 2) + "MB";
}

}  // namespace CloudSaveStatus
