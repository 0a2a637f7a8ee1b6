/*
 * Plays a choice between two photos, from the first tap to the closed result. The windows are
 * copied from the drama scene's template, and frames are run by count, so the test pins down when
 * a tap counts, when the choice is made and when the result can be left. The result takes over the
 * chosen frame from the choice window, which is closed only afterwards.
 */
#include "framework/sound/se_player.h"
#include "framework/ui/testing/screen_test.h"
#include "game/story/engine/script_engine.h"
#include "game/story/windows/choice_frame.h"
#include "game/story/windows/choice_result.h"
#include "game/ui/parts/fade_mask.h"
#include "platform/render/bitmap.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::Drama {
namespace {

class PhotoChoice : public QRVFW::uGUI::ScreenTest {
 protected:
  // A window of the story's own template.
  template <class T>
  static platform::Ref<T> window(const char* name) {
    // The named part is copied out of the scene, and the copy gets a canvas of its own and is
    // switched on.
    auto scene = platform::Templates::get("Prefabs/Scenes/Drama/DramaScene");
    auto made = platform::Node::copy(scene->find(name), QRVFW::uGUI::Manager::Root());
    made->add<platform::Canvas>();
    made->setActive(true);
    return made->component<T>();
  }
  static bool sounds() {
    return QRVFW::CRI::Sound::SE::Player::GetSource(0)->status() == platform::SoundStatus::Playing;
  }
};

TEST_F(PhotoChoice, AChosenPhotoShowsWhatItDid) {
  openWindow();
  platform::Window::setDrawing(true);
  QRVFW::CRI::Sound::SE::Player::Initialize(platform::Node::create("sounds"));
  auto choice = window<ChoiceFrame>("choice_card");
  ChoiceFrame::Pictures photos;
  for (platform::Color colour : {platform::Color(0.5f, 0.7f, 0.9f, 1), platform::Color(0.9f, 0.7f, 0.5f, 1)})
    photos.push_back(platform::Texture::make(platform::Bitmap(268, 300, colour)));
  choice->SetChoiceFrames({"朝の波止場", "夕方の灯台"}, photos, {false, true});
  // Index 1 is the second photo, whose text the result must show below.
  choice->OnClickID(1);
  EXPECT_EQ(choice->ChoiceID(), -1) << "too early to be meant";
  frames(20);
  picture("photo_choice");
  choice->OnClickID(1);
  frames(1);
  EXPECT_TRUE(sounds());
  frames(29);
  // 30 frames after the tap that counts, the choice is still open; by frame 38 it must be made.
  EXPECT_FALSE(choice->IsChoiced());
  frames(8);
  ASSERT_TRUE(choice->IsChoiced());

  auto result = window<ChoiceResult>("choice_result");
  result->OpenChoiceResult(choice->GetChoiceFrame(), "b1", "c3", 1);
  choice->Close();
  EXPECT_EQ(textAt(result->node(), "card/Text"), "夕方の灯台");
  EXPECT_TRUE(result->node().find("card/Card")->component<platform::RawImage>()->enabled());
  frames(50);
  // Too early to go on: `next` is still off after 50 frames, and the press comes after 75.
  EXPECT_FALSE(result->node().find("next")->active());
  frames(25);
  picture("photo_result");
  press("次へ");
  frames(20);
  EXPECT_TRUE(result->IsAnimEnd());
  result->Close();
  EXPECT_TRUE(result->node().find("idols")->children().empty());
}

}  // namespace
}  // namespace Vexa::Scenes::Drama
