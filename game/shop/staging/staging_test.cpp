#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/shop/staging/gacha_art_manager.h"
#include "platform/templates/templates.h"

namespace {

using Status = GachaArtManager::GachaStatus;

// Photo shoots on a device that has none of their pictures and idols.
class StagingTest : public QRVFW::uGUI::ScreenTest {
 protected:
  StagingTest() {
    platform::Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    Vexa::addMasterData(
        R"({"Card":[{"id":3,"rarity":3,"group_id":1},{"id":4,"rarity":4,"group_id":1},{"id":5,"rarity":5,"group_id":1}]})");
  }
  // By their stars; `seems` is the class that the first one has until it rises.
  void stage(const std::vector<int>& photos, std::optional<int> seems = {}) {
    if (stage_) stage_->node().remove();
    stage_ = platform::Templates::create("Prefabs/UI/Gacha/gacha_timeline")->component<GachaArtManager>();
    CardData::List cards;
    for (int stars : photos) {
      const int kind = stars - 3;
      stage_->m_rarity[cards.size()] = kind;
      stage_->m_changeRarity.push_back(cards.empty() ? seems.value_or(kind) : kind);
      stage_->m_changes[cards.size()] = stage_->m_changeRarity.back() != kind;
      cards.push_back(CardData::create(stars));
    }
    stage_->Init(cards);
    stage_->m_count = static_cast<int>(cards.size());
  }
  bool isSeen(const char* path) const { return stage_->node().find(path)->activeInTree(); }
  bool showsPhoto() const {
    return std::ranges::any_of(stage_->node().children(), [](platform::Node* child) {
      return child->name().starts_with("rarity_") && child->active();
    });
  }

  platform::Ref<GachaArtManager> stage_;
};

// However long its frames are, the flash comes with the player's tap.
TEST_F(StagingTest, TheShutterWaits) {
  for (float frame : {1 / 60.f, 1 / 30.f, 1 / 13.f, 0.3f}) {
    SCOPED_TRACE(frame);
    stage({3});
    frames(100);
    ASSERT_TRUE(stage_->IsReady());
    stage_->m_start = true;
    frames(static_cast<int>(3 / frame), frame);
    EXPECT_EQ(stage_->status(), Status::Screenshot);
    EXPECT_FALSE(isSeen("photo01/flash"));
    EXPECT_TRUE(isSeen("photo01/ui_base_window/root"));
    stage_->m_skip = true;
    frames(2);
    EXPECT_TRUE(isSeen("photo01/flash"));
  }
}

// A photo that rises is chosen twice before it fills the screen.
TEST_F(StagingTest, PhotosRiseBeforeTheyAreShown) {
  stage({5, 3}, 0);
  frames(100);
  stage_->m_start = true;
  frames(60);
  stage_->m_skip = true;
  frames(80);  // of the 65 that others need
  EXPECT_FALSE(showsPhoto());
  frames(60);
  EXPECT_TRUE(showsPhoto());
  EXPECT_EQ(stage_->current(), 0);
  for (int taps = 0; !stage_->m_end && taps < 20; ++taps) {
    stage_->m_skip = true;
    frames(10);
  }
  EXPECT_TRUE(stage_->m_end);
  EXPECT_EQ(stage_->current(), 1);
}

// Before it rests, a tap only brings it there.
TEST_F(StagingTest, ATapOnAPhotoAtRestGoesOn) {
  for (bool rests : {false, true}) {
    SCOPED_TRACE(rests);
    stage({3, 3});
    frames(100);
    stage_->m_start = true;
    frames(120);
    for (int i = 0; !showsPhoto() && i < 10; ++i) {
      stage_->m_skip = true;
      frames(10);
    }
    ASSERT_TRUE(showsPhoto());
    frames(rests ? 150 : 1);
    stage_->m_skip = true;
    frames(2);
    EXPECT_EQ(stage_->current(), rests ? 1 : 0);
  }
}

TEST_F(StagingTest, WithoutPhotosItIsOver) {
  stage({});
  frames(2);
  EXPECT_TRUE(stage_->IsLoadEnd());
  EXPECT_TRUE(stage_->m_end);
}

}  // namespace
