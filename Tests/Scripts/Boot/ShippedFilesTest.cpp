// An incomplete installation is noticed at the start.
#include "Boot/ShippedFiles.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "Engine/Base/Files.h"
#include "Tests/Support/ProjectRoot.h"

namespace {

TEST(ShippedFiles, NamesAFileThatIsMissingCutOffOrUnreadable) {
    EXPECT_EQ(ShippedFiles::FirstMissing(), "");

    const std::string before = Folders::ApplicationData(), copy = Files::Join(Folders::TemporaryCache(), "installed");
    Files::Delete(copy);
    Files::CreateFolder(copy);
    // Resources are really copied, because files in them get damaged below; a link is enough for
    // StreamingAssets, which stay as they are.
    std::filesystem::copy(ProjectRoot() + "/Resources", copy + "/Resources", std::filesystem::copy_options::recursive);
    std::filesystem::create_directory_symlink(ProjectRoot() + "/StreamingAssets", copy + "/StreamingAssets");
    Folders::SetApplicationData(copy);
    // The untouched copy has to pass first, or the later findings might come from the copying.
    EXPECT_EQ(ShippedFiles::FirstMissing(), "");
    const std::string font = "Resources/Fonts/DejaVuSans.ttf";
    // The file still exists with 1000 bytes, so looking for its name alone wouldn't find the
    // damage.
    std::filesystem::resize_file(Files::Join(copy, font), 1000);
    EXPECT_EQ(ShippedFiles::FirstMissing(), font);
    Files::Delete(Files::Join(copy, font));
    EXPECT_EQ(ShippedFiles::FirstMissing(), font);
    // FirstMissing names a single file, so the font has to be back before another one can be
    // examined.
    std::filesystem::copy_file(Files::Join(before, font), Files::Join(copy, font));

    const std::string chinese = "Resources/Fonts/NotoSansSC-Regular.otf";
    Files::Write(Files::Join(copy, chinese), std::string(*Files::Size(Files::Join(copy, chinese)), '\0'));
    EXPECT_EQ(ShippedFiles::FirstMissing(), chinese) << "of the right size, but all zeros";
    // The folder is a setting of the whole process, which later tests use too.
    Folders::SetApplicationData(before);
}

}  // namespace
