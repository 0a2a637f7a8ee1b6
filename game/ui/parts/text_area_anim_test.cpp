/*
 * Drives the component with fixed time steps and compares the markup that reaches the text
 * control. steps() collects what is shown after each frame of one character's time, and the tests
 * cover tags, leftover time and skipping.
 */
#include "game/ui/parts/text_area_anim.h"

#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"

namespace Vexa::Scenes::Drama {
namespace {

using platform::Loop;

class TextAreaAnimTest : public QRVFW::uGUI::ScreenTest {
 protected:
  TextAreaAnimTest() {
    auto node = platform::Node::create("text");
    anim = node->add<TextAreaAnim>();
    anim->target = node->add<platform::Text>();
    anim->speed = 0.1f;
    Loop::frame(0);  // it starts by itself
  }

  std::vector<std::string> steps(const std::string& text, const std::string& head = {}) {
    anim->SetText(text, head);
    anim->Start();
    std::vector<std::string> shown;
    // The bound of 20 frames ends the loop if a text never finishes.
    while (!anim->IsFinished() && shown.size() < 20) {
      Loop::frame(0.1f);
      shown.push_back(anim->target->text());
    }
    return shown;
  }
  platform::Ref<TextAreaAnim> anim;
};

TEST_F(TextAreaAnimTest, TagsStayWholeAndClosed) {
  using testing::ElementsAre;
  EXPECT_THAT(steps("<color=red>海へ</color>！"),
              ElementsAre("<color=red>海</color>", "<color=red>海へ</color>", "<color=red>海へ</color>！"));
  EXPECT_THAT(steps("あ", "<color=black><size=24>"), ElementsAre("<color=black><size=24>あ</size></color>"));
  // The trailing tag waits for a second step, though it adds no character.
  EXPECT_THAT(steps("あ<b>"), ElementsAre("あ", "あ<b></b>"));
  EXPECT_THAT(steps("a<b"), ElementsAre("a", "a<b"));  // never closed
}

TEST_F(TextAreaAnimTest, TypesAtItsSpeedAndCanBeSkipped) {
  anim->SetText("しおみの港");
  EXPECT_EQ(anim->target->text(), "");
  anim->Start();
  // 0.25 s at 0.1 s each pays for two characters and leaves 0.05 s; the next 0.06 s makes that
  // 0.11 s, enough for a third.
  Loop::frame(0.25f);
  EXPECT_EQ(anim->target->text(), "しお");
  Loop::frame(0.06f);  // with what was left over
  EXPECT_EQ(anim->target->text(), "しおみ");
  anim->Skip();
  EXPECT_TRUE(anim->IsFinished());
  EXPECT_EQ(anim->target->text(), "しおみの港");

  anim->speed = TextAreaAnim::TEXT_SPEED_SKIP;
  EXPECT_EQ(steps("灯台").size(), 1u);
}

}  // namespace
}  // namespace Vexa::Scenes::Drama
