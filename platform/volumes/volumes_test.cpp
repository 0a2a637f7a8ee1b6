/*
 * Places capsules in an otherwise empty world and checks what lines, a flying object and a screen
 * point meet there. The geometry is chosen so that the expected shares and orders can be worked
 * out by hand.
 */
#include <gmock/gmock.h>

#include "platform/volumes/volume.h"

namespace platform {
namespace {

class VolumesTest : public testing::Test {
 protected:
  // The list of volumes outlives a test, so it is emptied before and after each one.
  VolumesTest() { Loop::reset(); }
  ~VolumesTest() override { Loop::reset(); }
  static Ref<Volume> add(std::string name, Vec3 place, float radius, float height) {
    auto volume = Node::create(std::move(name))->add<Volume>();
    volume->node().setPosition(place);
    volume->setSize(radius, height);
    return volume;
  }
  static std::vector<std::string> names(const std::vector<Volume::Hit>& hits) {
    std::vector<std::string> names;
    for (auto& hit : hits) names.push_back(hit.volume->node().name());
    return names;
  }
};

TEST_F(VolumesTest, CapsulesAreMetWhereTheyAre) {
  add("upright", {10, 0, 0}, 1, 6);
  auto lying = add("lying", {20, 0, 0}, 1, 6);
  // Turned about z it stretches along x from 17 to 23 and reaches only 1 high, so a line at height
  // 2 misses it.
  lying->node().setLocalEuler({0, 0, 90});
  auto at = [](float y, float radius = 0) { return names(Volume::along({0, y, 0}, {100, y, 0}, radius)); };
  EXPECT_THAT(at(0), testing::ElementsAre("upright", "lying"));
  EXPECT_THAT(at(2), testing::ElementsAre("upright"));
  // The upper end's centre is at 2 with radius 1, so the top is at 3. A line at 3.2 passes above
  // it, but a ball of 0.5 still touches.
  EXPECT_THAT(at(2.9f), testing::ElementsAre("upright"));  // its round end
  EXPECT_THAT(at(3.2f), testing::IsEmpty());
  EXPECT_THAT(at(3.2f, 0.5f), testing::ElementsAre("upright"));
  // The lying one begins at 17 of 100.
  EXPECT_FLOAT_EQ(Volume::along({0, 0, 0}, {100, 0, 0})[1].share, 0.17f);
  EXPECT_EQ(Volume::along({10, 0, 0}, {10, 0, 0}).size(), 1u);  // inside, without a way
}

TEST_F(VolumesTest, WhoFliesMeetsEachOnceHoweverFast) {
  add("Capsule_1", {50, 0, 0}, 2, 8);
  add("Capsule_2", {110, 0, 0}, 2, 8);
  auto cheer = Node::create("cheer")->add<Traveller>();
  std::vector<std::string> met;
  cheer->onMeet.add({cheer.get(), [&](Ref<Volume> volume) { met.push_back(volume->node().name()); }});
  // This frame only records the start, from which the first jump is measured.
  Loop::frame(0.03f);
  // The jump to 133 passes both. At 134 it touches neither, which forgets them, so the way back to
  // 50 meets them again in reverse order. At 50.5 it is still inside the first, which is not told
  // twice.
  for (float x : {133.f, 134.f, 50.f, 50.5f}) {
    cheer->node().setPosition({x, 0, 0});
    Loop::frame(0.03f);
  }
  EXPECT_THAT(met, testing::ElementsAre("Capsule_1", "Capsule_2", "Capsule_2", "Capsule_1"));
}

TEST_F(VolumesTest, TheFirstUnderAPointOfTheScreenCounts) {
  auto camera = Node::create("camera")->add<Camera>();
  camera->setOrthographic(false);
  camera->node().setPosition({0, 0, -10});
  // The farther one is added first, so the order of adding can't produce the expected result.
  auto far = add("far", {0, 0, 5}, 1, 2), near = add("near", {0, 0, 0}, 0.5f, 1);
  Vec2 middle = kScreenSize / 2.f;
  EXPECT_EQ(Volume::under(middle, *camera), near);
  near->node().setActive(false);
  EXPECT_EQ(Volume::under(middle, *camera), far);
  EXPECT_FALSE(Volume::under({5, 5}, *camera));
}

}  // namespace
}  // namespace platform
