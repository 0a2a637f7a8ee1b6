/*
 * Drives two benches, one for small idols and one for drawn ones, mostly by setting their controls
 * or calling their methods instead of tapping. Models load over several frames, so a change of
 * idol is followed by a wait before the result is checked. Both tests start as a new player, go
 * from Home to the bench and must find the way back there.
 */
#include "app/testing/whole_game.h"
#include "game/chara/sd_character.h"
#include "game/debug/drawn_viewer.h"
#include "game/debug/model_editor.h"
#include "platform/ui/controls/slider.h"

namespace {

using platform::Node;
using Vexa::Common::SDCharacter;

// The developers' benches for the idols, in a game that has its files.
class Viewers : public WholeGame {
 protected:
  void open(const char* scene) {
    switchOn();
    ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}) && comes("Home"));
    QRVFW::Scene::Manager::ChangeSceneNoReturn(scene);
    ASSERT_TRUE(comes(scene));
    frames(3);
  }
  static std::string textOf(const char* name) {
    return Node::any(name)->componentBelow<platform::Text>(true)->text();
  }
  static std::vector<platform::Ref<SDCharacter>> idols() {
    return Node::any("idols")->componentsBelow<SDCharacter>(true);
  }
  static bool all(std::size_t count) {
    // The number has to match exactly: that way the wait also covers idols which should have gone,
    // not just those still loading.
    return waitsFor("idols", [=] {
      auto there = idols();
      return there.size() == count && std::ranges::all_of(there, [](auto& idol) { return idol->IsLoadEnd; });
    });
  }
  template <class T>
  static T& control(const char* name) {
    // Dereferences without a check, so the bench must be open and the name must belong to a
    // control of type T.
    return *Node::any(name)->component<T>();
  }
};

TEST_F(Viewers, SmallIdolsStandOnTheBench) {
  using platform::Dropdown;
  using platform::Slider;
  open("MiniGame.MGCharaViewer");
  auto editor = Node::any("MGCharaViewer(Clone)")->component<Vexa::Scenes::ModelViewer::ModelEditorMain>();
  ASSERT_TRUE(all(1));
  frames(20);
  shot("bench_small");

  // Everybody in one line; the second slot leaves them where they are.
  control<Dropdown>("mDropdownChara").setValue(18);
  ASSERT_TRUE(all(18));
  // From here the idol list acts on the second slot, so one more idol joins the line: 18 + 1 = 19.
  control<Dropdown>("mCharNo").setValue(1);
  control<Dropdown>("mDropdownChara").setValue(2);
  ASSERT_TRUE(all(19));
  std::size_t models = SDCharacter::GetModelListKey().size();
  // The models take the entries 0 to models - 1, which makes the count itself the index of the
  // entry after them. The slot's single idol gives way to one for each model, hence 18 + models.
  control<Dropdown>("mDropdownID").setValue(static_cast<int>(models));  // "ALL"
  ASSERT_TRUE(all(18 + models));
  control<Dropdown>("mDropdownID").setValue(0);
  editor->CharaDelete();
  EXPECT_TRUE(all(18));

  // Fields and bars tell the same.
  editor->CharaOffsetSetX("7.5");
  EXPECT_FLOAT_EQ(control<Slider>("mCharaOffsetX").value(), 0.75f);
  editor->CharaOffsetSetX("far");
  EXPECT_FLOAT_EQ(control<Slider>("mCharaOffsetX").value(), 0.75f);
  control<Slider>("mCharaOffsetX").setValue(0.25f);
  EXPECT_EQ(control<platform::InputField>("mCharaOffsetInputX").text(), "-7.50");
  control<Slider>("mCharaOffsetX").setValue(0.36f);
  editor->CharaOffsetSetZ("9");

  // One icon at a time, then the usual view, which can go with an idol and outlives her.
  auto fieldOfView = [&] { return editor->mMainCamera->fieldOfView(); };
  control<platform::Toggle>("mIconModeA").setOn(true);
  control<platform::Toggle>("mIconModeB").setOn(true);
  EXPECT_FALSE(control<platform::Toggle>("mIconModeA").isOn());
  EXPECT_EQ(fieldOfView(), 10);
  control<platform::Toggle>("mIconModeB").setOn(false);
  EXPECT_EQ(fieldOfView(), 30);
  // Back to the first slot, whose idols are replaced below while the camera hangs on one of them.
  // The camera's node has to be taken out from under the idols first, or it would go with them.
  control<Dropdown>("mCharNo").setValue(0);
  control<platform::Toggle>("mCharaCamera").setOn(true);
  EXPECT_TRUE(editor->mRotateObj->isBelow(*Node::any("idols")));
  control<Dropdown>("mDropdownChara").setValue(18);
  EXPECT_FALSE(editor->mRotateObj->isBelow(*Node::any("idols")));
  ASSERT_TRUE(all(18));
  control<platform::Toggle>("mCharaCamera").setOn(false);

  // A thing comes, and the bench goes on.
  control<Dropdown>("mAcceSlot").setValue(2);
  editor->AcceLoad();
  EXPECT_EQ(control<Dropdown>("mAcceSlot").options().size(), 4u);
  // The thing hangs beside the 18 idols under the same node, which makes 19 children.
  ASSERT_TRUE(waitsFor("bag", [] { return Node::any("idols")->children().size() == 19; }));
  for (int stage = 0; stage < 23; ++stage) {
    control<Dropdown>("mBGTggle").setValue(stage);
    editor->ChngeBG();
    // Exactly one child means that the old stage went when the new one came.
    EXPECT_EQ(Node::any("MGCharaViewer(Clone)")->find("world/stage")->children().size(), 1u) << stage;
  }
  control<Dropdown>("mBGTggle").setValue(0);
  frames(20);
  shot("bench_all");

  ASSERT_TRUE(taps({"keep/txt"}));
  auto pictures = files() / "files/pictures";
  ASSERT_FALSE(std::filesystem::is_empty(pictures));
  auto kept = platform::Bitmap::read(std::filesystem::directory_iterator(pictures)->path());
  ASSERT_TRUE(kept);
  // An empty picture could be written and read just as well, so at least one value must differ
  // from zero.
  EXPECT_TRUE(std::ranges::any_of(kept->pixels, [](int part) { return part != 0; }));

  frames(15);
  for (bool down : {true, false}) platform::InputFeed::escape(down);
  EXPECT_TRUE(comes("Home"));
}

TEST_F(Viewers, DrawnIdolsAreShownWithAllThatTheyCanDo) {
  open("MiniGame.MGCharaViewer2D");
  auto viewer =
      Node::any("VexaLive2DViewer(Clone)")->component<Vexa::Scenes::Live2DViewer::VexaLive2DViewer>();
  auto waits = [&] { return waitsFor("model", [&] { return viewer->isLoadEnd(); }); };
  frames(2);
  ASSERT_TRUE(waits());
  EXPECT_EQ(textOf("caption"), "A1_p1_c1_1 通常 0");
  ASSERT_TRUE(taps({"next/txt"}));
  EXPECT_EQ(textOf("caption"), "A1_p1_c1_2 喜び 1");
  // The number at the caption's end is the motion's place. From 1 the first step back leads to 0
  // and the second wraps round to 4, the last of this pose.
  for (int i = 0; i < 2; ++i) viewer->Prev();
  EXPECT_EQ(textOf("caption"), "A1_p1_c1_5 驚き 4");
  viewer->OnValueChanged(3);
  frames(20);
  shot("bench_drawn");

  // The fifth motion isn't there in another pose; a pose that nobody has leaves her there.
  viewer->SetPose(1);
  ASSERT_TRUE(waits());
  EXPECT_EQ(textOf("caption"), "A1_p2_c1_1 照れ 5");
  viewer->SetPose(7);
  frames(5);
  ASSERT_TRUE(waits());
  EXPECT_EQ(textOf("caption"), "A1_p2_c1_1 照れ 5");
  viewer->ShowLive2D(17);
  frames(2);
  ASSERT_TRUE(waits());
  EXPECT_TRUE(Node::any("E2_p2_c1"));
  for (int place = 0; place < 4; ++place) {
    viewer->ChagneBG();
    // Picks the values 3, 7, 11 and 15, one after each change of background.
    viewer->OnValueChanged(place * 4 + 3);
    frames(10);
  }
  ASSERT_TRUE(taps({"back"}));
  EXPECT_TRUE(comes("Home"));
}

}  // namespace
