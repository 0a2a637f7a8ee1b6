/*
 * Checks that templates find their sprites, colours and text sizes by name, and that a texture is
 * dropped when unused and comes back on demand. The fixture writes a small content folder to disk
 * and points Folders at it, collects log messages for the tests to compare, and puts the former
 * folder back at the end.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "platform/files/folders.h"
#include "platform/render/bitmap.h"
#include "platform/templates/templates.h"
#include "platform/ui/image.h"
#include "platform/ui/look.h"
#include "platform/ui/text.h"

namespace platform {
namespace {

using testing::ElementsAre;

// A content folder with one atlas of two sprites.
class UiContent : public testing::Test {
 protected:
  UiContent() : before_(Folders::content()) {
    Loop::reset();
    // Has to come before the first write(), which puts its files below the current content folder.
    Folders::setContent("build/test_ui_content");
    write("look/look.xml", R"(<look>
      <color name="ink" value="#2B2D52"/> <color name="odd" value="blue"/> <text name="title" size="34"/>
    </look>)");
    write("art/sprites.xml", R"(<sprites><picture file="ui.png">
      <sprite name="icon/star" rect="0 0 20 10" scale="2"/>
      <sprite name="panel" rect="20 0 44 32" margin="4 6 4 2" border="10 12 10 8" scale="2" pivot="0 1"/>
    </picture></sprites>)");
    write("templates/a.xml", R"(<node>
      <node name="icon" width="10" height="10"><Image sprite="icon/star" color="ink"/></node>
      <node name="panel" width="100" height="60"><Image sprite="panel"/></node>
      <node name="title" width="100" height="40"><Text text="港" size="title" color="#FF0000" align="UpperLeft"/></node>
      <node name="lost"><Image sprite="no/such"/></node>
    </node>)");
    // 64 by 32 just holds both sprites: the panel begins at 20 and is 44 wide and 32 high.
    Bitmap(64, 32, {1, 1, 1, 1}).write("build/test_ui_content/art/ui.png");
    log_ = Log::subscribe([this](const Log::Line& line) { logged.push_back(line.message); });
  }
  ~UiContent() override {
    Log::unsubscribe(log_);
    Templates::clear();
    Loop::reset();
    Folders::setContent(before_);
  }
  static void write(const std::string& path, std::string_view text) {
    std::filesystem::path file = Folders::content() / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }

  std::vector<std::string> logged;

 private:
  std::filesystem::path before_;
  int log_ = 0;
};

TEST_F(UiContent, TemplatesNameSpritesColoursAndSizes) {
  Look::read();
  auto made = Templates::create("a");
  auto icon = made->find("icon")->component<Image>(), panel = made->find("panel")->component<Image>();
  EXPECT_EQ(icon->color(), (Color{0x2B / 255.f, 0x2D / 255.f, 0x52 / 255.f, 1}));
  // The rect of 20 by 10 is divided by the scale of 2.
  EXPECT_EQ(icon->sprite()->size(), Vec2(10, 5));
  EXPECT_EQ(icon->texture(), panel->texture());
  EXPECT_EQ(made->find("title")->component<Text>()->fontSize(), 34);
  EXPECT_EQ(Node::copy(made)->find("icon")->component<Image>()->sprite(), icon->sprite());

  // Shadow and glow stand outside the object, and the shape fills it.
  Vec2 low(1000), high(-1000);
  for (const Vertex& vertex : panel->mesh().vertices)
    low = glm::min(low, Vec2(vertex.place)), high = glm::max(high, Vec2(vertex.place));
  // The object reaches 50 and 30 from its centre. The margins 4 6 4 2, halved by the scale, add 2
  // on the left, 3 below, 2 on the right and 1 above.
  EXPECT_EQ(low, Vec2(-52, -33));
  EXPECT_EQ(high, Vec2(52, 31));
  // The size leaves the margins out: (44 - 8) / 2 = 18 and (32 - 8) / 2 = 12.
  EXPECT_EQ(panel->sprite()->size(), Vec2(18, 12));

  EXPECT_FALSE(Sprite::exists("no/such"));
  EXPECT_EQ(Sprite::get("no/such")->texture().get(), made->find("lost")->component<Image>()->texture());
  // Exactly these two lines in this order: the look is read before the template is made, and
  // asking for the missing sprite again logs nothing more.
  EXPECT_THAT(logged, ElementsAre("the look's colour odd doesn't read", "no sprite no/such"));
}

// Templates are cached and hold their sprites, but not the graphics card.
TEST_F(UiContent, PicturesThatAreNoLongerDrawnAreLetGoAndComeBack) {
  auto icon = Sprite::get("icon/star"), panel = Sprite::get("panel");
  // A weak pointer, so that the test itself doesn't keep the texture alive.
  std::weak_ptr<Texture> sheet = icon->texture();
  for (int second = 0; second < 30; ++second) {
    // Only the panel is asked for, yet the star's texture must stay, as both are cut from one
    // picture.
    panel->texture();
    Loop::frame(1);
  }
  EXPECT_FALSE(sheet.expired()) << "a part of it is still shown";
  for (int second = 0; second < 30; ++second) Loop::frame(1);
  EXPECT_TRUE(sheet.expired());
  // The sprite outlives its texture, and asking it again brings one back.
  EXPECT_TRUE(icon->texture());
}

}  // namespace
}  // namespace platform
