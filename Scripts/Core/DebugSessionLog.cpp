#include "Core/DebugSessionLog.h"

#include "Engine/App/Application.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"

namespace {

constexpr const char* SessionId = "2a5de0";
constexpr const char* DownloadDir = "/storage/emulated/0/Download";
constexpr const char* PublicDownloadDir = "/storage/emulated/0/Download/wordgamedebug";

constexpr size_t KeptLogs = 10;  // an hour of play writes nearly a megabyte
constexpr size_t MostWaiting = 65536;

struct SessionLog {
    std::string primaryFile, publicFile;
    bool ready = false;
    int writeFailCount = 0;
    std::string waiting;  // records for the next write

    ~SessionLog() { WriteWaiting(); }
    void WriteWaiting();
    void AppendTo(const std::string& path);
};
ProcessState<SessionLog> s_log;

// Makes a log file with its header and removes the oldest of its kind. Gives the file's path, or nothing.
std::string Open(const std::string& folder, const std::string& prefix, const std::string& stamp,
                 const std::string& header, std::string& error) {
    const std::string path = Files::Join(folder, prefix + stamp + ".log");
    if (!Files::CreateFolder(folder, &error) || !Files::Append(path, header, &error)) return "";
    const std::vector<std::string> logs = Files::List(folder, prefix + "*.log");  // their names sort by time
    for (size_t i = 0; i + KeptLogs < logs.size(); ++i) {
        if (logs[i] != path) Files::Delete(logs[i]);  // with the clock set back, the new log sorts among the old ones
    }
    return path;
}

void OpenPrimary(const std::string& stamp, const std::string& header) {
    const std::string folder = Files::Join(Folders::PersistentData(), "logs");
    std::string error;
    s_log->primaryFile = Open(folder, "debug_session_", stamp, header, error);
    if (s_log->primaryFile.empty()) return Log::Error("[DebugSessionLog] primary path FAILED: {}", error);
    Files::Write(Files::Join(folder, "debug_latest.txt"), s_log->primaryFile);
    Log::Info("[DebugSessionLog] primary={}", s_log->primaryFile);
}

// The copy that a player can find and send. Only phones have the folder: elsewhere it must not be made,
// and that isn't worth a warning.
void OpenPublic(const std::string& stamp, const std::string& header) {
    if (!Files::FolderExists(DownloadDir)) return;
    std::string error;
    s_log->publicFile = Open(PublicDownloadDir, "session_", stamp, header, error);
    if (s_log->publicFile.empty()) {
        return Log::Warning("[DebugSessionLog] public Download path unavailable: {}", error);
    }
    Files::Write(Files::Join(PublicDownloadDir, "latest.txt"),
                 "primary=" + s_log->primaryFile + "\npublic=" + s_log->publicFile + "\n");
    Log::Info("[DebugSessionLog] public={}", s_log->publicFile);
}

void EnsureReady() {
    if (s_log->ready) return;
    s_log->ready = true;
    const LocalTime now = Dates::Now();
    const std::string header = "=== session start " + Dates::Iso8601(now) + " ver=" + Application::Version() +
                               " engine=" + Application::EngineVersion() + " platform=" + Application::PlatformName() +
                               " ===\n";
    OpenPrimary(Dates::Stamp(now), header);
    OpenPublic(Dates::Stamp(now), header);
}

void SessionLog::WriteWaiting() {
    if (waiting.empty()) return;
    AppendTo(primaryFile);
    AppendTo(publicFile);
    waiting.clear();
}

// Doesn't wait for an fsync, which would hold up a frame at every heartbeat. What is written survives a crash of the
// game all the same, though not a power cut.
void SessionLog::AppendTo(const std::string& path) {
    if (path.empty()) return;
    std::string error;
    if (Files::Append(path, waiting, &error)) return;
    const int count = ++writeFailCount;
    if (count < 4 || count % 30 == 0) {
        Log::Warning("[DebugSessionLog] append fail #{} path={} err={}", count, path, error);
    }
}

}  // namespace

void DebugSessionLog::Note(std::string_view family, std::string_view location, std::string_view message,
                           std::string_view dataJson) {
    const int64_t timestamp = Dates::UtcMilliseconds();
    JsonWriter record(256);
    record.BeginObject()
        .Member("sessionId", std::string_view(SessionId))
        .Member("hypothesisId", family)
        .Member("location", location)
        .Member("message", message);
    record.Key("data").Raw(dataJson.empty() ? "{}" : dataJson);
    record.Member("timestamp", timestamp).EndObject();
    EnsureReady();
    s_log->waiting.append(record.Text()) += '\n';
    if (s_log->waiting.size() > MostWaiting) s_log->WriteWaiting();
}

void DebugSessionLog::Write(std::string_view family, std::string_view location, std::string_view message,
                            std::string_view dataJson) {
    Note(family, location, message, dataJson);
    s_log->WriteWaiting();
    if (family == "FZ1" || family == "FZ2" || family == "FZ3") {
        Log::Info("[DbgSess] {} {} {}", family, location, message);
    }
}

const std::string& DebugSessionLog::PrimaryLogFile() { return s_log->primaryFile; }
