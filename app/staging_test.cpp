#include <gmock/gmock.h>

#include <set>

#include "app/testing/chapter_game.h"
#include "game/data/card_data.h"
#include "game/shop/staging/gacha_art_manager.h"

namespace {

using Status = GachaArtManager::GachaStatus;
using Wind = GachaArtManager::WindType;

// Photo shoots as they are staged, with photos of the test's choice. EVERY_HALF=1 leaves a picture of each
// half second.
class StagingTest : public ChapterGame {
 protected:
  struct Photo {
    int rarity, seems;  // classes
    int idol = 1;       // the group of idols on it
  };
  void enter() {
    startAtHome();
    for (auto* child : platform::Node::any("UI")->children()) child->setActive(false);
  }
  static CardData::Ref cardOf(const Photo& photo) {
    for (auto& [id, base] : Vexa::Context::data().basedata()->GetCardBaseAll())
      if (std::max(base->rarity - 3, 0) == photo.rarity && base->group_id == photo.idol)
        return CardData::create(id);
    return {};
  }
  void stage(const std::vector<Photo>& photos, Wind wind = Wind::Normal, const std::string& birthday = "") {
    if (stage_) stage_->node().remove();
    name_ = "staging_" + std::to_string(photos.size()) + "_" + std::to_string(photos.back().rarity);
    shots_ = 0;
    seen_ = {};
    stage_ = platform::Templates::create("Prefabs/UI/Gacha/gacha_timeline")->component<GachaArtManager>();
    CardData::List cards;
    for (auto& photo : photos) {
      stage_->m_rarity[cards.size()] = photo.rarity;
      stage_->m_changeRarity.push_back(photo.seems);
      stage_->m_changes[cards.size()] = photo.rarity != photo.seems;
      cards.push_back(cardOf(photo));
      ASSERT_TRUE(cards.back());
    }
    stage_->Init(cards);
    stage_->m_count = static_cast<int>(cards.size());
    stage_->m_windType = wind;
    stage_->m_birthday = birthday;
    isStarted_ = false;
    ASSERT_TRUE(waitsFor("the idols", [&] { return stage_->IsReady() || (passes(1), false); }));
  }
  // Notes which photos have filled the screen.
  void passes(int count) {
    while (count-- > 0) {
      frames(1);
      int photo = 0;
      for (auto* child : stage_->node().children()) {
        if (!child->name().starts_with("rarity_")) continue;
        if (child->active()) seen_.insert(photo);
        ++photo;
      }
      if (++frame_ % 15 == 0 && getenv("EVERY_HALF")) shot(name_ + platform::format("_{0:000}", ++shots_));
    }
  }
  void tap() {
    (std::exchange(isStarted_, true) ? stage_->m_skip : stage_->m_start) = true;
    passes(1);
  }

  platform::Ref<GachaArtManager> stage_;
  std::string name_;
  std::set<int> seen_;
  int shots_ = 0, frame_ = 0;
  bool isStarted_ = false;
};

// Whoever only taps when nothing more happens sees all.
TEST_F(StagingTest, EachPhotoHasItsMoment) {
  enter();
  auto waitsForTap = [&](int longest) {
    passes(longest);
    tap();
  };
  // A photo that seems to be a plain one, on a birthday.
  stage({{2, 0}}, Wind::Rainbow, "gacha_birthday_a1");
  shot("staging_birthday");
  waitsForTap(15);
  passes(60);
  EXPECT_EQ(stage_->status(), Status::Screenshot);
  shot("staging_shutter");
  tap();
  passes(60);
  shot("staging_rises");
  EXPECT_THAT(seen_, testing::IsEmpty());
  passes(150);
  EXPECT_THAT(seen_, testing::ElementsAre(0));
  shot("staging_silhouette");
  waitsForTap(60);
  passes(180);
  EXPECT_FALSE(stage_->m_end);
  shot("staging_best");
  tap();
  EXPECT_TRUE(stage_->m_end);
}

// Photos of one and of several idols; a frame that doesn't exist; taps so fast, or so slow.
TEST_F(StagingTest, TapsLeadThroughAllPhotos) {
  enter();
  std::vector<Photo> ten;
  for (int i = 0; i < 11; ++i) ten.push_back({i % 3, i % 2 ? 0 : i % 3, i + 1});
  for (int pause : {0, 1, 7, 40, 130}) {
    SCOPED_TRACE(pause);
    pause == 7 ? stage({{1, 1}, {2, 2, 108}}, Wind::Gold, "none") : stage(ten, Wind::Gold);
    const int count = pause == 7 ? 2 : 11;
    int taps = 0;
    for (; !stage_->m_end && taps < 100; ++taps) {
      tap();
      passes(pause);
    }
    EXPECT_TRUE(stage_->m_end);
    EXPECT_EQ(std::ssize(seen_), count);
  }
}

}  // namespace
