/*
 * Tests models from the bytes of a file to the pixels of a picture. File builds a small binary
 * glTF file in memory, create() has Templates read it under the name "flag" and hands out a copy
 * of the resulting object. Tests of damage change a piece of the JSON first. Those that look at
 * pixels or draw calls open a headless window, set up a camera and run a frame before they read
 * the result. The fixture resets the Loop before and after each test, so that objects of one don't
 * reach the next.
 */
#include <gmock/gmock.h>

#include <cstring>

#include "platform/animation/motion.h"
#include "platform/models/light.h"
#include "platform/models/ribbons.h"
#include "platform/models/solid.h"
#include "platform/models/springs.h"
#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/window.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace platform {
namespace {

// A square of 2 x 2 on a bone that stands 1 to the figure's left, with a second bone that swings below it.
struct File {
  // The text stays open at its end: bytes() adds the buffer views and the buffer, whose sizes it
  // knows only then. Nodes, accessors and views refer to each other by index, so their order
  // matters; joints 2 and 3 are pole and tip.
  std::string json = R"({"asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}], "nodes": [
      {"name": "flag", "children": [1, 2]}, {"name": "cloth", "mesh": 0, "skin": 0},
      {"name": "pole", "translation": [1, 0, 0], "children": [3]},
      {"name": "tip", "translation": [0, -1, 0], "extras": {"components": "<SpringBone stiffness='0.3'/>"}}],
    "skins": [{"joints": [2, 3], "inverseBindMatrices": 4}],
    "meshes": [{"name": "cloth", "primitives": [{"material": 0, "indices": 3, "attributes":
      {"POSITION": 0, "JOINTS_0": 1, "WEIGHTS_0": 2}}]}],
    "materials": [{"name": "red", "extras": {"shader": "ground", "outline": 0, "values": {"tint": [1, 0, 0, 1], "_RimScale": 0.5}}}],
    "animations": [{"name": "lift", "channels": [{"sampler": 0, "target": {"node": 2, "path": "translation"}}],
      "samplers": [{"input": 5, "output": 6}]}],
    "accessors": [{"bufferView": 0, "componentType": 5126, "count": 4, "type": "VEC3"},
      {"bufferView": 1, "componentType": 5121, "count": 4, "type": "VEC4"},
      {"bufferView": 2, "componentType": 5126, "count": 4, "type": "VEC4"},
      {"bufferView": 3, "componentType": 5123, "count": 6, "type": "SCALAR"},
      {"bufferView": 4, "componentType": 5126, "count": 2, "type": "MAT4"},
      {"bufferView": 5, "componentType": 5126, "count": 2, "type": "SCALAR"},
      {"bufferView": 6, "componentType": 5126, "count": 2, "type": "VEC3"}],)";

  // Writes the header, then the JSON chunk, then the binary chunk. Lengths are taken from the text
  // as it is now, so with() may change its size.
  std::string bytes() const {
    std::string data, views;
    // Each call makes the next buffer view, so the calls stand in the order of the accessors. The
    // numbers of one call must share a type. The data is filled up to a multiple of 4 bytes, which
    // the stated length leaves out.
    auto add = [&](auto... numbers) {
      std::array values{numbers...};
      views += (views.empty() ? "" : ",") + std::string(R"({"buffer": 0, "byteOffset": )") +
               std::to_string(data.size()) + R"(, "byteLength": )" + std::to_string(sizeof values) + "}";
      data.append(reinterpret_cast<const char*>(values.data()), sizeof values);
      data.resize((data.size() + 3) / 4 * 4);
    };
    using Byte = std::uint8_t;
    using Short = std::uint16_t;
    add(0.f, -1.f, 0.f, 2.f, -1.f, 0.f, 2.f, 1.f, 0.f, 0.f, 1.f, 0.f);
    // Every corner hangs on joint 0 of the skin, the pole, with the full weight given below. The
    // tip carries none.
    add(Byte(0), Byte(0), Byte(0), Byte(0), Byte(0), Byte(0), Byte(0), Byte(0), Byte(0), Byte(0), Byte(0),
        Byte(0), Byte(0), Byte(0), Byte(0), Byte(0));
    add(1.f, 0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f);
    add(Short(0), Short(1), Short(2), Short(2), Short(3), Short(0));
    // Column by column, the inverse of where each bone stands in the file: (-1, 0, 0) undoes the
    // pole at (1, 0, 0), and (-1, 1, 0) the tip at (1, -1, 0).
    add(1.f, 0.f, 0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 0.f, 1.f, 0.f, -1.f, 0.f, 0.f, 1.f,  //
        1.f, 0.f, 0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 0.f, 1.f, 0.f, -1.f, 1.f, 0.f, 1.f);
    add(0.f, 1.f);
    // The pole rises from y = 0 to y = 2 within the one second given above.
    add(1.f, 0.f, 0.f, 1.f, 2.f, 0.f);
    std::string text = json + R"("bufferViews": [)" + views + R"(], "buffers": [{"byteLength": )" +
                       std::to_string(data.size()) + "}]}";
    // Chunks must end at a multiple of 4 bytes; JSON is filled up with spaces, which change
    // nothing in it.
    text.resize((text.size() + 3) / 4 * 4, ' ');
    std::string file = "glTF";
    auto number = [&](std::size_t value) {
      auto four = static_cast<std::uint32_t>(value);
      file.append(reinterpret_cast<const char*>(&four), 4);
    };
    // 28 is the header of 12 bytes and two chunk heads of 8 each.
    number(2), number(28 + text.size() + data.size());
    number(text.size()), file += "JSON" + text;
    // The explicit length keeps the zero byte, which would otherwise end the string.
    number(data.size()), file += std::string("BIN\0", 4) + data;
    return file;
  }
  // Changes the first occurrence only. `old` must occur, or replace() throws out_of_range.
  File with(const std::string& old, const std::string& changed) const {
    File other = *this;
    other.json.replace(json.find(old), old.size(), changed);
    return other;
  }
};

class Models : public testing::Test {
 protected:
  Models() { Loop::reset(); }
  ~Models() override { Loop::reset(); }
  Ref<Node> create(const File& file = {}) {
    // Without this, a failed read would hand out the model of an earlier call.
    model = nullptr;
    Templates::read("flag", file.bytes(), [this](std::shared_ptr<Node> root) { model = std::move(root); });
    return model ? Node::copy(model.get()) : Ref<Node>();
  }
  std::shared_ptr<Node> model;
};

TEST_F(Models, AreTemplatesWithMaterialsOfTheirOwn) {
  Ref<Node> flag = create();
  ASSERT_TRUE(flag);
  EXPECT_EQ(flag->find("pole/tip")->position(), Vec3(-1, -1, 0));  // the file's left is +x, ours -x
  EXPECT_FLOAT_EQ(flag->find("pole/tip")->component<SpringBone>()->stiffness(), 0.3f);
  auto solid = flag->find("cloth")->component<Solid>();
  EXPECT_THAT(solid->bones(), testing::ElementsAre(flag->find("pole"), flag->find("pole/tip")));
  std::vector<Vec4> reach;
  solid->tellReach(reach);
  ASSERT_EQ(reach.size(), 1u);
  // Only the pole carries corners, so there is one entry. Their middle is (1, 0, 0) in the file,
  // mirrored to -1, and each corner is 1 away from it in x and in y, hence the root of 2.
  EXPECT_EQ(reach[0], Vec4(-1, 0, 0, std::sqrt(2.f)));

  auto rimOf = [](const Ref<Solid>& shown) {
    return std::get<float>(*shown->material(0).value("_RimScale"));
  };
  // The second copy is taken before any change and the third between two changes. Each must keep
  // the value of its moment, which shows that copies share no own material.
  Ref<Node> second = Node::copy(flag);
  solid->ownMaterial("red")->set("_RimScale", 2.f);
  Ref<Node> third = Node::copy(flag);
  solid->ownMaterial("red")->set("_RimScale", 3.f);
  EXPECT_EQ(rimOf(solid), 3);
  EXPECT_EQ(rimOf(second->componentBelow<Solid>()), 0.5f);
  EXPECT_EQ(rimOf(third->componentBelow<Solid>()), 2);
  EXPECT_EQ(solid->ownMaterial("blue"), nullptr);
}

TEST_F(Models, DamageCostsThatPieceOnly) {
  // Each change spoils the mesh in another way, while the nodes stay whole. The first "count": 4
  // is that of the positions, so the indices 2 and 3 then point past the end.
  for (auto& [old, changed] : std::vector<std::pair<std::string, std::string>>{
           {R"("count": 6)", R"("count": 60000)"},  // ends too early
           {R"("count": 4)", R"("count": 2)"},      // corners that aren't there
           {R"("joints": [2, 3])", R"("joints": [])"},
           {R"("POSITION": 0)", R"("POSITION": 77)"}}) {
    Ref<Node> flag = create(File().with(old, changed));
    ASSERT_TRUE(flag) << changed;
    EXPECT_TRUE(flag->find("pole/tip")) << changed;
    EXPECT_FALSE(flag->componentBelow<Solid>()) << changed;
  }
  // Without its quotes the key makes the JSON unreadable, which costs the whole file. A tint that
  // is too short doesn't even cost the mesh.
  EXPECT_FALSE(create(File().with("\"scenes\"", "scenes")));
  EXPECT_TRUE(create(File().with(R"("tint": [1, 0, 0, 1])", R"("tint": [1])"))->componentBelow<Solid>());
}

TEST_F(Models, MotionsMoveBones) {
  Ref<Node> flag = create();
  auto lift = Motion::get("lift");
  ASSERT_TRUE(lift);
  Pose pose(*flag);
  // Halfway through the motion y is 1, between 0 and 2; x is the mirrored 1.
  pose.add(*lift, 0.5f);
  pose.apply();
  EXPECT_EQ(flag->find("pole")->localPosition(), Vec3(-1, 1, 0));
  Held before = pose.shown();
  pose.addHeld(before, 1);
  // The held pose has y = 1 and the motion's end y = 2. A weight of 0.25 goes a quarter of the
  // way: 1 + 0.25 * (2 - 1) = 1.25.
  pose.add(*lift, 1, 0.25f);
  pose.apply();
  EXPECT_EQ(flag->find("pole")->localPosition(), Vec3(-1, 1.25f, 0));
}

TEST_F(Models, SpringsSwingAndComeToRest) {
  Ref<Node> flag = create(), tip = flag->find("pole/tip");
  flag->add<Springs>();
  auto wait = [](int frames) {
    while (frames--) Loop::frame(1 / 30.f);
  };
  // Two seconds, for the spring to settle before its rest is noted.
  wait(60);
  Quat rest = tip->localRotation();
  flag->setLocalPosition({500, 0, 0});  // the whole figure may stand anywhere
  wait(1);
  // The axis has length 1, so this length is the angle between now and rest, in radians.
  EXPECT_LT(glm::length(glm::axis(tip->localRotation() * glm::inverse(rest)) *
                        glm::angle(tip->localRotation() * glm::inverse(rest))),
            0.01f);
  // The cosine of half the angle to the rest: 1 means no turn, and 0.999 is about 5 degrees. abs()
  // makes q and -q count as the same turn.
  auto away = [&] { return std::abs(glm::dot(tip->localRotation(), rest)); };
  flag->find("pole")->setLocalPosition({-1.3f, 0, 0});
  // The pole has moved by 0.3, but paused springs must not answer. The pause is for all springs,
  // so it has to end before the swing can be seen.
  Springs::pauseAll(true);
  wait(2);
  EXPECT_GT(away(), 0.9999f);
  Springs::pauseAll(false);
  wait(2);
  EXPECT_LT(away(), 0.999f);
  wait(90);
  EXPECT_GT(away(), 0.9999f);
}

// A body hides what is behind it, also in a canvas; there it is cut and fades as a whole.
TEST_F(Models, HideWhatIsBehindThem) {
  ASSERT_TRUE(Window::openHeadless());
  auto camera = Node::create("camera")->add<Camera>();
  camera->node().setPosition({0, 0, -500});
  // Draws a frame and gives the red and blue of the pixel x columns from the middle. The flag is
  // red and the plate blue, so the pair tells which is in front.
  auto red = [](int x) {
    Loop::frame(0.03f);
    Bitmap picture = Window::picture().value();
    const std::uint8_t* at = picture.at(667 + x, 375);
    return std::vector<int>{at[0], at[2]};
  };
  using testing::ElementsAre;
  Ref<Node> flag = create();
  flag->setLocalScale(Vec3(100));  // from -200 to 0
  auto plate = Node::create("plate");
  plate->add<Rect>()->setSizeDelta({600, 100});
  plate->add<Image>()->setColor({0, 0, 1, 1});
  // The camera stands at z = -500 and looks towards +z, so 300 is behind the flag and -300 before
  // it.
  plate->setLocalPosition({0, 0, 300});
  EXPECT_THAT(red(-100), ElementsAre(255, 0));
  EXPECT_THAT(red(100), ElementsAre(0, 255));
  plate->setLocalPosition({0, 0, -300});
  EXPECT_THAT(red(-100), ElementsAre(0, 255));

  auto canvas = Node::create("canvas");
  canvas->add<Canvas>()->setCamera(camera);
  auto group = Node::create("group", canvas);
  group->add<CanvasGroup>()->setAlpha(0.5f);
  flag->setParent(group);
  Node::copy(flag, group)->setLocalPosition({0, 0, 50});  // hidden by the first, also while they fade
  // Half of red over blue is 127.5 of each. If the copy behind showed through, red would be about
  // 191.
  EXPECT_THAT(red(-100), ElementsAre(128, 127));
}

// A lamp that goes by lights what it passes; ribbons tear in the end. Both follow their object's opacity.
TEST_F(Models, ShowsMoveLampsAndRibbons) {
  ASSERT_TRUE(Window::openHeadless());
  Node::create("camera")->add<Camera>()->node().setPosition({0, 0, -500});
  // With the ordinary light at 0, what is bright can only be lit by the lamp.
  Node::create("light")->add<Light>()->setStrength(0);
  create()->setLocalScale(Vec3(200));  // from -400 to 0
  Templates::read(
      "lamp",
      R"(<node><CanvasGroup alpha="0"/><PassingLight from="-400" to="0" width="60"/><node name="post"/></node>)",
      [this](std::shared_ptr<Node> root) { model = std::move(root); });
  auto lamp = Node::copy(model.get());
  // Sets how far the lamp has come and tells whether the body is bright at x = -300 and at x =
  // -100. On the way from -400 to 0 these are the places at 0.25 and 0.75.
  auto lit = [&](float way) {
    lamp->component<CanvasGroup>()->setAlpha(way);
    Loop::frame(0.03f);
    Bitmap seen = Window::picture().value();
    return std::pair(seen.at(667 - 300, 375)[0] > 100, seen.at(667 - 100, 375)[0] > 100);
  };
  EXPECT_EQ(lit(0), std::pair(false, false));
  EXPECT_FALSE(lamp->find("post")->active());
  EXPECT_EQ(lit(0.25f), std::pair(true, false));
  EXPECT_EQ(lit(0.75f), std::pair(false, true));
  EXPECT_TRUE(lamp->find("post")->active());

  auto ribbons = Node::create("ribbons")->add<Ribbons>();
  auto hand = ribbons->node().add<CanvasGroup>();
  // The vertices are marked first so that mesh() is built for the opacity of this moment.
  auto lowest = [&] {
    ribbons->markVertices();
    return std::ranges::min(ribbons->mesh().vertices, {}, [](auto& vertex) { return vertex.place.y; })
        .place.y;
  };
  float whole = lowest();
  EXPECT_GT(whole, -2);
  hand->setAlpha(0.2f);
  // At an opacity of 0.2 the ribbons are torn by 0.8, and a loose end has fallen by 3.2 * 0.8 *
  // 0.8, about 2.
  EXPECT_LT(lowest(), whole - 0.5f);
}

// A camera draws only what it may see, of pictures as of bodies.
TEST_F(Models, WhatIsOutsideOfThePictureCostsNothing) {
  ASSERT_TRUE(Window::openHeadless());
  Node::create("camera")->add<Camera>()->node().setPosition({0, 0, -500});
  Ref<Node> flag = create(), plate = Node::create("plate");
  plate->add<Rect>()->setSizeDelta({600, 100});
  plate->add<Image>();
  auto calls = [](const Ref<Node>& object, float x) {
    object->setLocalPosition({x, 0, 0});
    Loop::frame(0.03f);
    return Renderer::counts().drawCalls;
  };
  // The order counts: the second call leaves the flag far outside, so `one` is the cost of the
  // rest, the plate included.
  int both = calls(flag, 0), one = calls(flag, 5000);
  EXPECT_LT(one, both);
  // The plate is 600 wide, so at 900 it begins at 600. At 5000 it is gone, and with it the single
  // draw call that it costs.
  EXPECT_EQ(calls(plate, 900), one);  // its edge is still seen
  EXPECT_EQ(calls(plate, 5000), one - 1);
}

}  // namespace
}  // namespace platform
