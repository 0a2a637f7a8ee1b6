#include "game/debug/figures_scene.h"

#include "game/common/camera_registry.h"
#include "game/debug/plain_figure.h"
#include "platform/models/solid.h"
#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::Figures::Scene)
KNOWN(Vexa::Scenes::Figures::View)

namespace Vexa::Scenes::Figures {

using platform::Node;
using platform::Ref;
using platform::Vec2;
using platform::Vec3;

namespace {

constexpr const char* kIdols[] = {"a1", "a2", "a3", "a4", "a5", "b1", "b2", "b3", "b4",
                                  "c1", "c2", "c3", "c4", "d1", "d2", "d3", "e1", "e2"};
constexpr const char* kClothes[] = {"0000100", "0000200", "0000400"};
// "": everyone's own stance.
constexpr const char* kMotions[] = {"",            "idle",       "walk",       "wave", "bow",  "cheer", "dance_reach",
                                    "dance_heart", "dance_kick", "dance_star", "run",  "clap", "sit",   "tired"};
enum Group { All, Five, One };

}  // namespace

void View::OnMotion() { next(motion_, static_cast<int>(std::size(kMotions))); }

void View::next(int& what, int count) {
  what = (what + 1) % count;
  show();
}

void View::add(int idol, Vec3 place) {
  std::string name = kIdols[idol];
  Ref<Node> figure = makeFigure(name, kClothes[clothes_], stage_);
  if (!figure) return;
  figure->setLocalPosition(place);
  figure->setLocalEuler({0, static_cast<float>(turn_), 0});
  std::string motion = kMotions[motion_];
  figures_.push_back({figure, platform::Pose(*figure), motion.empty() ? "stance_" + name : motion});
}

void View::show() {
  if (stage_) stage_->remove();
  figures_.clear();
  stage_ = Node::create("FiguresStage");

  auto floor = std::make_shared<platform::Material>("ground");
  floor->set("tint", platform::Color{0.86f, 0.84f, 0.93f, 1});
  Node::create("floor", stage_)->add<platform::Solid>()->setModel(platform::Model::ground({40, 40}, floor));

  if (group_ == All)
    for (int i = 0; i < 18; ++i)
      add(i, {(i % 9 - 4) * (i < 9 ? -0.92f : -0.75f), i < 9 ? 0.75f : 0, i < 9 ? -1.5f : 0.3f});
  if (group_ == Five)
    for (int i = 0; i < 5; ++i) add((idol_ + i) % 18, {(i - 2) * -0.85f, 0, i % 2 ? -0.35f : 0.35f});
  if (group_ == One) add(idol_, Vec3(0));

  auto camera = Node::create("camera", stage_)->add<platform::Camera>();
  camera->setOrthographic(false);
  camera->setDepth(-10);
  camera->setRange(0.1f, 60);
  camera->setBackground({0.74f, 0.78f, 0.94f, 1});
  camera->setFieldOfView(group_ == One ? 20 : 24);
  constexpr Vec3 kPlaces[] = {{0, 2.2f, 9.6f}, {0, 1.1f, 6.6f}, {0, 0.95f, 4.6f}};
  camera->node().setLocalPosition(kPlaces[group_]);
  constexpr float kNods[] = {7, 4.5f, 2};
  camera->node().setLocalEuler({kNods[group_], 180, 0});

  std::string text = std::string(kIdols[idol_]) + "  " + kClothes[clothes_] + "  " + kMotions[motion_];
  label->setText(text);
}

void View::lateUpdate() {
  time_ += platform::Clock::delta();
  for (Figure& figure : figures_)
    if (auto motion = platform::Motion::get(figure.motion)) {
      figure.pose.add(*motion, motion->length > 0 ? std::fmod(time_, motion->length) : 0);
      figure.pose.apply();
    }
}

void View::destroy() {
  if (stage_) stage_->remove();
}

void Scene::OnStartScene() {
  constexpr int kBehind = -1000;
  if (page_) return;
  page_ = platform::Templates::create("Prefabs/Scenes/Figures/FiguresScene");
  Util::Cam::Manager::AttachCanvasCamera(page_, "UICamera", kBehind);
}

void Scene::OnDestroyScene() {
  if (page_) page_->remove();
}

}  // namespace Vexa::Scenes::Figures
