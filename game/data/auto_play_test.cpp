/*
 * Checks the defaults of the switches, the gate that isAutoPlay puts before them, and how stored
 * values mix with defaults. The tests get their manager from anew(), so that each call reads the
 * save data again.
 */
#include "game/data/auto_play.h"

#include "framework/ui/testing/screen_test.h"
#include "platform/files/save_data.h"
#include "platform/files/testing/scratch_data.h"

namespace Vexa::Scenes::Training {
namespace {

using Type = ADVAutoPlayManager::AutoPlayType;

class AutoPlayTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // A reference from an earlier call must not be used after this one.
  static ADVAutoPlayManager& anew() {
    EndsWithStart::endAll();
    return ADVAutoPlayManager::Instance();
  }
  platform::ScratchData folder;
};

TEST_F(AutoPlayTest, AnswersNothingWhileItIsOff) {
  auto& play = anew();
  EXPECT_TRUE(play.getAutoPlayTypeStatus(Type::AUTO_ROUTE));
  EXPECT_FALSE(play.getAutoPlayTypeStatus(Type::SKIP_MEMBER_PRODUCE));
  EXPECT_FALSE(play.isAutoPlayType(Type::AUTO_ROUTE));
  play.isAutoPlay = true;
  EXPECT_TRUE(play.isAutoPlayType(Type::AUTO_ROUTE));
}

TEST_F(AutoPlayTest, KeepsWhatWasStoredAndKnowsNewerSwitches) {
  anew().setAutoPlayType(Type::AUTO_ROUTE, false);
  EXPECT_TRUE(anew().getAutoPlayTypeStatus(Type::AUTO_ROUTE)) << "stored before it was asked to";

  using Old = std::map<int, bool>;
  // The keys are numbers of AutoPlayType: 0 is AUTO_SKIP_DRAMA, 2 SKIP_BLOCK and 10
  // SKIP_UNREAD_DAILY, each with the opposite of its default. SKIP_DAILY, 9, is left out and must
  // come up true.
  platform::SaveData::save(ADVAutoPlayManager::AUTOSETTING_IDENTIFIER,
                           Old{{0, false}, {2, true}, {10, false}});
  auto& play = anew();
  EXPECT_FALSE(play.getAutoPlayTypeStatus(Type::AUTO_SKIP_DRAMA));
  // Stored as true, but the constructor erases it after loading.
  EXPECT_FALSE(play.getAutoPlayTypeStatus(Type::SKIP_BLOCK));
  EXPECT_TRUE(play.getAutoPlayTypeStatus(Type::SKIP_DAILY));
  EXPECT_FALSE(play.getAutoPlayTypeStatus(Type::SKIP_UNREAD_DAILY));

  play.setAutoPlayType(Type::AUTO_MG, false);
  play.SaveLocal();
  EXPECT_FALSE(anew().getAutoPlayTypeStatus(Type::AUTO_MG));
}

}  // namespace
}  // namespace Vexa::Scenes::Training
