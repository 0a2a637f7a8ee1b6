/*
 * Runs particle systems on a canvas frame by frame and compares their particles and meshes with
 * numbers worked out by hand. The fixture resets the loop around each test and builds systems from
 * XML text, so reading the fields is tested along with the motion. Time passes through Loop::frame
 * or stepByHand.
 */
#include <gmock/gmock.h>

#include "platform/core/loop.h"
#include "platform/particles/particle_system.h"
#include "platform/render/camera.h"
#include "platform/templates/xml_fields.h"
#include "platform/ui/canvas.h"

namespace platform {
namespace {

class ParticlesTest : public testing::Test {
 protected:
  // The reset also empties the list of active cameras, so the one created here is the first.
  ParticlesTest() {
    Loop::reset();
    Node::create("camera")->add<Camera>();
    canvas = Node::create("canvas");
    canvas->add<Canvas>();
  }
  ~ParticlesTest() override { Loop::reset(); }
  // The text must close the opening tag itself with ">", and child elements may follow it. The
  // node stays inactive while fields are read, since a system plays when shown and its burst would
  // otherwise use default values.
  Ref<ParticleSystem> make(const std::string& fields, const Ref<Node>& parent) {
    auto node = Node::create("sparks", parent);
    node->setActive(false);
    auto system = node->add<ParticleSystem>();
    pugi::xml_document xml;
    xml.load_string(("<ParticleSystem " + fields + "</ParticleSystem>").c_str());
    XmlFields source(xml.first_child(), [](const std::string& fault) { ADD_FAILURE() << fault; });
    ParticleSystem::eachField(*system,
                              [&](std::string_view name, auto& field) { readField(source, name, field); });
    node->setActive(true);
    return system;
  }
  Ref<Node> canvas;
};

TEST_F(ParticlesTest, TheyAreThrownFlyAndEnd) {
  auto sparks =
      make(R"(burst="3" rate="10" lifetime="0.5 0.5" speed="100 100" direction="0" spread="0" gravity="0 -100"
      size="10 10"><sizes><item>1</item><item>0</item></sizes><colors><item>#FFFFFF</item><item>#FFFFFF00</item></colors>)",
           canvas);
  EXPECT_EQ(sparks->particles().size(), 3u);
  Loop::frame(0.25f);
  EXPECT_EQ(sparks->particles().size(), 5u);
  const Particle& first = sparks->particles()[0];
  // Gravity changes the velocity before the place: 0.25 * -100 = -25, then 0.25 * -25 = -6.25.
  EXPECT_EQ(first.place, Vec3(25, -6.25f, 0));
  EXPECT_EQ(sparks->sizeOf(first), 5);
  EXPECT_EQ(sparks->colorOf(first).a, 0.5f);
  EXPECT_EQ(sparks->mesh().vertices.size(), 5u * 6);

  sparks->particles()[0].place = {7, 0, 0};  // what others change is what is seen
  sparks->markVertices();
  // The size is 5 at half its life, so the lower left corner lies 2.5 from the centre: 7 - 2.5 =
  // 4.5.
  EXPECT_EQ(sparks->mesh().vertices[0].place, Vec3(4.5f, -2.5f, 0));

  for (int i = 0; i < 3; ++i) Loop::frame(0.25f);
  // Four frames fill the default duration of 1 second, but the last particles live 0.5 seconds
  // longer.
  EXPECT_FALSE(sparks->playing());
  EXPECT_TRUE(sparks->alive());
  for (int i = 0; i < 2; ++i) Loop::frame(0.25f);
  EXPECT_FALSE(sparks->alive());
  EXPECT_TRUE(sparks->mesh().vertices.empty());

  sparks->node().setActive(false);
  sparks->node().setActive(true);
  EXPECT_EQ(sparks->particles().size(), 3u);
}

TEST_F(ParticlesTest, AnEffectLivesAsLongAsItsParts) {
  auto outer = make(R"(duration="0.1">)", canvas);
  auto inner = make(R"(burst="1" duration="0.1" lifetime="1 1">)", &outer->node());
  Loop::frame(0.2f);
  EXPECT_FALSE(outer->playing());
  EXPECT_TRUE(outer->alive());
  inner->stop();
  EXPECT_TRUE(outer->alive());
  inner->clear();
  EXPECT_FALSE(outer->alive());
}

TEST_F(ParticlesTest, ThrownIntoTheWorldTheyStayBehind) {
  auto trail = make(R"(burst="1" space="World" speed="0 0" size="2 2" lifetime="9 9">)", canvas);
  trail->node().setPosition({100, 0, 0});
  Loop::frame(0.1f);
  // The mesh is in the object's coordinates: 0 - 100, less half the size of 2, gives -101.
  EXPECT_EQ(trail->mesh().vertices[0].place, Vec3(-101, -1, 0));
}

TEST_F(ParticlesTest, ThoseStepsByHandMoveNothingElse) {
  auto sparks =
      make(R"(rate="10" lifetime="5 5" speed="10 10" direction="0" spread="0" duration="9">)", canvas);
  sparks->stepByHand(1.05f, true);
  // 1.05 seconds at 10 a second make 10.5, and the half stays owed.
  EXPECT_EQ(sparks->particles().size(), 10u);
  float way = sparks->particles()[0].place.x;
  Loop::frame(0.5f);
  EXPECT_EQ(sparks->particles()[0].place.x, way);
  sparks->stepByHand(0.5f);
  EXPECT_NEAR(sparks->particles()[0].place.x, way + 5, 0.01f);
  sparks->setMost(3);
  sparks->setStartColors({{0, 1, 0, 1}});
  sparks->setSource({{0, 0, 7}, {1, 0, 7}, {0, 1, 7}});
  sparks->stepByHand(0.5f, true);
  // Half a second would throw five, but the limit is three.
  ASSERT_EQ(sparks->particles().size(), 3u);
  EXPECT_EQ(sparks->particles()[0].place.z, 7);
  EXPECT_EQ(sparks->particles()[0].color, (Color{0, 1, 0, 1}));
}

}  // namespace
}  // namespace platform
