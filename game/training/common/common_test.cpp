/*
 * Tests the stored switches of the auto-play mode, the tap mask and the folding menu. The switches
 * are checked across a simulated restart, which separates what was saved from what was only set.
 * Mask and menu are driven by presses and clicks with frames in between, and their callbacks are
 * counted or written to a string, so that the order of events is compared too.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/training/common/auto_play.h"
#include "game/training/common/common_menu_btn.h"
#include "game/training/common/tap_mask.h"
#include "platform/files/save_data.h"
#include "platform/files/testing/scratch_data.h"

namespace Vexa::Scenes::Training {
namespace {

using Type = ADVAutoPlayManager::AutoPlayType;

// ---------------------------------------------------------------- the AUTO mode's switches

class AutoPlayTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Ends the running instance so that the next one reads its switches from storage, as after a
  // restart of the game.
  static ADVAutoPlayManager& anew() {
    EndsWithStart::endAll();
    return ADVAutoPlayManager::Instance();
  }
  platform::ScratchData folder;
};

TEST_F(AutoPlayTest, AnswersNothingWhileItIsOff) {
  auto& play = anew();
  // The status is the switch alone, while isAutoPlayType() also wants the mode to be on.
  // AUTO_ROUTE is set from the start, yet counts only after isAutoPlay becomes true.
  EXPECT_TRUE(play.getAutoPlayTypeStatus(Type::AUTO_ROUTE));
  EXPECT_FALSE(play.getAutoPlayTypeStatus(Type::SKIP_MEMBER_PRODUCE));
  EXPECT_FALSE(play.isAutoPlayType(Type::AUTO_ROUTE));
  play.isAutoPlay = true;
  EXPECT_TRUE(play.isAutoPlayType(Type::AUTO_ROUTE));
}

TEST_F(AutoPlayTest, KeepsWhatWasStoredAndKnowsNewerSwitches) {
  // Set but not saved, so the restart in the next line brings back the earlier value.
  anew().setAutoPlayType(Type::AUTO_ROUTE, false);
  EXPECT_TRUE(anew().getAutoPlayTypeStatus(Type::AUTO_ROUTE)) << "stored before it was asked to";

  using Old = std::map<int, bool>;
  // A save with just three numbers in it. The manager must still answer for switches that such a
  // save doesn't mention.
  platform::SaveData::save(ADVAutoPlayManager::AUTOSETTING_IDENTIFIER,
                           Old{{0, false}, {2, true}, {10, false}});
  auto& play = anew();
  EXPECT_FALSE(play.getAutoPlayTypeStatus(Type::AUTO_SKIP_DRAMA));
  EXPECT_FALSE(play.getAutoPlayTypeStatus(Type::SKIP_BLOCK));
  EXPECT_TRUE(play.getAutoPlayTypeStatus(Type::SKIP_DAILY));
  EXPECT_FALSE(play.getAutoPlayTypeStatus(Type::SKIP_UNREAD_DAILY));

  play.setAutoPlayType(Type::AUTO_MG, false);
  // Unlike the change at the top of this test, this one is saved and so outlives the restart.
  play.SaveLocal();
  EXPECT_FALSE(anew().getAutoPlayTypeStatus(Type::AUTO_MG));
}

// ---------------------------------------------------------------- masks and menus

class TrainingPartsTest : public QRVFW::uGUI::ScreenTest {};

TEST_F(TrainingPartsTest, AMaskRunsItsActionOnceOrEveryTime) {
  // The first of three taps comes before there is an action and doesn't use up the single run. The
  // other two count 1 with isOnce and 2 without. The callback itself may run any number of times,
  // so the limit is the mask's.
  for (bool isOnce : {true, false}) {
    auto mask = Calendar::UI::MaskView::Create({}, {}, QRVFW::uGUI::Layer::UI, isOnce);
    int taps = 0;
    auto tap = [&] {
      frames(2);
      hold(mask->node(), 2);
    };
    tap();  // nothing to do yet
    mask->tapEvent = platform::Callback<>::always([&] { ++taps; });
    tap();
    tap();
    EXPECT_EQ(taps, isOnce ? 1 : 2);
    // Gone before the next round, so that the old mask can't take the taps meant for the new one.
    mask->Destroy();
  }
}

TEST_F(TrainingPartsTest, OneWindowOfTheMenuIsOpenAtATime) {
  auto menu = QRVFW::uGUI::Manager::Create("Prefabs/UI/Adv/ui_adv_menu_btn")->add<Common::CommonMenuBtn>();
  std::string told;
  std::vector<platform::Ref<Common::CommonMenu>> entries;
  for (int i = 0; i < 10; ++i) {
    entries.push_back(menu->AddMenuContent("Event"));
    entries[i]->OnOpen.add(
        platform::Callback<int>::always([&](int id) { told += "+" + std::to_string(id); }));
    entries[i]->OnClose.add(
        platform::Callback<int>::always([&](int id) { told += "-" + std::to_string(id); }));
  }
  // The menu holds ten entries; an eleventh gets an empty reference.
  EXPECT_FALSE(menu->AddMenuContent("Event"));
  frames(1);
  entries[0]->button->click();
  EXPECT_EQ(told, "") << "it is folded";

  menu->menuBtn()->click();
  // Time to unfold, as the entries don't react before that.
  frames(30);
  entries[1]->button->click();
  entries[2]->button->click();
  // Opening entry 2 closes entry 1 first, hence "-1" ahead of "+2".
  EXPECT_EQ(told, "+1-1+2");
  entries[2]->button->click();
  entries[0]->button->click();
  menu->menuBtn()->click();
  // A click on the open entry closes it ("-2"), entry 0 then opens ("+0"), and folding the menu
  // closes what is still open ("-0").
  EXPECT_EQ(told, "+1-1+2-2+0-0");

  // Hidden in the middle of its way, it can be used again.
  menu->node().setActive(false);
  frames(1);
  menu->node().setActive(true);
  // The click above had only begun to fold the menu when it was hidden. Shown again it counts as
  // folded, so the next click unfolds it.
  EXPECT_FALSE(entries[0]->isEnable());
  menu->menuBtn()->click();
  frames(30);
  EXPECT_TRUE(menu->IsOpen());
  EXPECT_TRUE(entries[9]->isEnable());
}

}  // namespace
}  // namespace Vexa::Scenes::Training
