#include "Boot/ShippedFiles.h"

#include "Engine/Base/Files.h"
#include "Engine/Text/Font.h"

namespace {

struct File {
    const char* path;  // from the folder of the application
    uint64_t size;
};
constexpr File All[] = {
#include <ShippedFiles.inc>  // written by the build
};

constexpr const char* ChineseFont = "Resources/Fonts/NotoSansSC-Regular.otf";

}  // namespace

std::string ShippedFiles::FirstMissing() {
    for (const File& file : All) {
        if (Files::Size(Files::Join(Folders::ApplicationData(), file.path)) != file.size) return file.path;
    }
    // A power cut during the installation can leave a file of the right size that holds only zeros. Without a picture
    // the game can be played, without its texts it can't.
    if (!Font::FromFile(Files::Join(Folders::ApplicationData(), ChineseFont))) return ChineseFont;
    return "";
}
