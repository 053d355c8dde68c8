#include "Boot/ShippedFiles.h"

#include "Engine/Base/Files.h"

namespace {

struct File {
    const char* path;  // from the folder of the application
    uint64_t size;
};
constexpr File All[] = {
#include <ShippedFiles.inc>  // written by the build
};

}  // namespace

std::string ShippedFiles::FirstMissing() {
    for (const File& file : All) {
        if (Files::Size(Files::Join(Folders::ApplicationData(), file.path)) != file.size) return file.path;
    }
    return "";
}
