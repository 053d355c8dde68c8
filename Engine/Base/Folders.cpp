// Where files lie on this machine.
#include <pwd.h>
#include <unistd.h>

#include <array>
#include <cstdlib>
#include <filesystem>
#include <system_error>

#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"

namespace fs = std::filesystem;

namespace Folders {

namespace {

std::string ProgramPath() {
    std::error_code ignored;
    return fs::read_symlink("/proc/self/exe", ignored).string();
}

// What was shipped lies beside the program or in a folder above it, as it does after a build.
std::string FindShipped() {
    for (std::string folder = Files::Parent(ProgramPath()); !folder.empty(); folder = Files::Parent(folder)) {
        if (Files::FolderExists(folder + "/Resources") || Files::FolderExists(folder + "/StreamingAssets")) {
            return folder;
        }
        if (folder == "/") break;
    }
    std::error_code ignored;
    return fs::current_path(ignored).string();
}

// From $HOME, else from the list of users: services and some launchers start programs without $HOME.
std::string HomeFolder() {
    const char* const home = std::getenv("HOME");
    if (home && *home) return home;
    passwd entry;
    passwd* found = nullptr;
    std::array<char, 4096> texts;
    getpwuid_r(getuid(), &entry, texts.data(), texts.size(), &found);
    return found && found->pw_dir ? found->pw_dir : "";
}

// Each user's own folder of a kind: from the environment, else below the home folder.
std::string UserFolder(const char* variable, const char* belowHome) {
    const char* const chosen = std::getenv(variable);
    if (chosen && *chosen == '/') return chosen;  // relative ones are to be ignored
    const std::string home = HomeFolder();
    std::error_code ignored;
    return home.empty() ? fs::temp_directory_path(ignored).string() : Files::Join(home, belowHome);
}

struct State {
    std::string application = Files::Name(ProgramPath());
    std::string persistent, cache, shipped, resources, streaming;
};
State& Shared() {
    static State s_state;
    return s_state;
}

const std::string& Created(std::string& folder, const char* variable, const char* belowHome) {
    if (!folder.empty()) return folder;
    folder = Files::Join(UserFolder(variable, belowHome), Shared().application);
    std::string error;
    if (!Files::CreateFolder(folder, &error)) Log::Warning("Nothing can be kept in " + error);
    return folder;
}

}  // namespace

const std::string& PersistentData() { return Created(Shared().persistent, "XDG_DATA_HOME", ".local/share"); }
const std::string& TemporaryCache() { return Created(Shared().cache, "XDG_CACHE_HOME", ".cache"); }
const std::string& ApplicationData() {
    if (Shared().shipped.empty()) SetApplicationData(FindShipped());
    return Shared().shipped;
}
const std::string& Resources() { return ApplicationData(), Shared().resources; }
const std::string& StreamingAssets() { return ApplicationData(), Shared().streaming; }

void SetApplicationName(const std::string& name) { Shared().application = name; }
void SetPersistentData(const std::string& path) { Shared().persistent = path; }
void SetTemporaryCache(const std::string& path) { Shared().cache = path; }
void SetApplicationData(const std::string& path) {
    Shared().shipped = path;
    Shared().resources = Files::Join(path, "Resources");
    Shared().streaming = Files::Join(path, "StreamingAssets");
}

}  // namespace Folders
