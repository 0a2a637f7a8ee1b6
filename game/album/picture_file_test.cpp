/*
 * Writes a real image into a scratch data folder and reads it back as a texture, then damages the
 * same file and asks again, and last asks for a file that isn't there.
 */
#include "game/album/picture_file.h"

#include <gtest/gtest.h>

#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/render/bitmap.h"

namespace Vexa::Scenes::EpisodeChapter::UI {
namespace {

TEST(CardCellContent, ShowsOnlyWhatCanBeDecoded) {
  platform::ScratchData data;
  std::string file = (platform::Folders::data() / "photo.png").string();
  ASSERT_TRUE(platform::Bitmap(3, 2, {1, 0, 0, 1}).write(file));
  auto picture = CardCellContent::PngToTex2D(file);
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->width(), 3);
  EXPECT_EQ(picture->height(), 2);

  std::string bytes = CardCellContent::LoadBytes(file);
  // A PNG keeps its width in four big-endian bytes from offset 16, so this turns 3 into 0x7F0003.
  bytes[17] = '\x7F';  // it claims to be eight million pixels wide
  ASSERT_FALSE(platform::Files::write(file, bytes));
  EXPECT_FALSE(CardCellContent::PngToTex2D(file));
  EXPECT_FALSE(CardCellContent::PngToTex2D(file + ".missing"));
  EXPECT_EQ(CardCellContent::LoadBytes(file + ".missing"), "");
}

}  // namespace
}  // namespace Vexa::Scenes::EpisodeChapter::UI
