// Every test process keeps its files in a folder of its own, which goes when the process ends: tests never touch the
// player's progress, and processes that run side by side never meet.
#include <unistd.h>

#include "Engine/Base/Files.h"
#include "Tests/Support/ProjectRoot.h"

namespace {

struct TemporaryFolders {
    std::string Path = "/tmp/tests-" + std::to_string(getpid());

    TemporaryFolders() {
        Files::Delete(Path);
        Folders::SetPersistentData(Files::Join(Path, "data"));
        Folders::SetTemporaryCache(Files::Join(Path, "cache"));
        Folders::SetApplicationData(ProjectRoot());
        Files::CreateFolder(Folders::PersistentData());
        Files::CreateFolder(Folders::TemporaryCache());
    }
    ~TemporaryFolders() { Files::Delete(Path); }
} s_folders;

}  // namespace
