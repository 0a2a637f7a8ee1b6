/*
 * Builds a small stage of 3D figures and plays one motion on all of them. show() throws the old
 * stage away and makes floor, figures and camera anew for the current group, idol, clothes and
 * turn. It then gives the figures the screen's controller and calls play(), which picks the motion
 * and writes the label. OnMotion needs only play(), so the stage stays as it is.
 */
#include "game/debug/figures_scene.h"

#include "framework/core/scene_tools.h"
#include "game/chara/combine_mesh.h"
#include "platform/models/solid.h"
#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"

KNOWN(Vexa::Scenes::Figures::Scene)
KNOWN(Vexa::Scenes::Figures::View)

namespace Vexa::Scenes::Figures {

using platform::Node;
using platform::Ref;
using platform::Vec2;
using platform::Vec3;

namespace {

// The lengths 18 and 8 are written as plain numbers in OnIdol, OnClothes and show(), and must
// follow these lists.
constexpr const char* kIdols[] = {"a1", "a2", "a3", "a4", "a5", "b1", "b2", "b3", "b4",
                                  "c1", "c2", "c3", "c4", "d1", "d2", "d3", "e1", "e2"};
constexpr const char* kClothes[] = {"0000100", "0000200", "0000300", "0000301",
                                    "0000302", "0000303", "0000304", "0000400"};
// Each lists what the idols do on a screen.
constexpr const char* kScreens[] = {"Motions",
                                    "Single",
                                    "PairB",
                                    "ctl_minilive_deck_A00_1",
                                    "ctl_deck_out",
                                    "Reaction",
                                    "ctl_mg00_sa_5",
                                    "Waitingroom_stand",
                                    "Waitingroom_sitdown",
                                    "Waitingroom_normal",
                                    "Waitingroom_energy",
                                    "ctl_mg01_cutin",
                                    "ctl_climax_reaction_01",
                                    "ctl_ResultSDChara_01"};
// The order is that of kPlaces and kNods in show(), which are indexed by group_.
enum Group { All, Five, One };

}  // namespace

void View::OnScreen() {
  // Another screen has other motions, so it begins with its first.
  motion_ = 0;
  next(screen_, static_cast<int>(std::size(kScreens)));
}

void View::OnMotion() {
  ++motion_;
  play();
}

void View::add(int idol, Vec3 place) {
  // Clothes that give no figure leave a gap in the row, and figures_ is then shorter than the
  // group.
  Ref<Node> figure = VexaCombineMesh::Make(kIdols[idol], kClothes[clothes_], stage_).m_Base;
  if (!figure) return;
  figure->setLocalPosition(place);
  figure->setLocalEuler({0, static_cast<float>(turn_), 0});
  figures_.push_back(figure->add<platform::Animator>());
}

void View::play() {
  std::string text = std::string(kIdols[idol_]) + "  " + kClothes[clothes_] + "  " + kScreens[screen_];
  // The first figure speaks for all, as they share a controller. Without figures or states only
  // the label is written.
  auto states =
      figures_.empty() ? std::vector<std::string>() : QRVFW::Common::GetClipNames(*figures_.front());
  if (!states.empty()) {
    // motion_ just keeps counting and is wrapped here: with three states, 4 plays number 1.
    const std::string& state = states[motion_ % states.size()];
    for (auto& figure : figures_) figure->play(state);
    text += ": " + state;
  }
  label->setText(text);
}

void View::show() {
  if (stage_) stage_->remove();
  // The animators went with the stage, so the references to them must go too.
  figures_.clear();
  stage_ = Node::create("FiguresStage");

  auto floor = std::make_shared<platform::Material>("ground");
  floor->set("tint", platform::Color{0.86f, 0.84f, 0.93f, 1});
  Node::create("floor", stage_)->add<platform::Solid>()->setModel(platform::Model::ground({40, 40}, floor));

  // Nine to a row. The first row stands 0.75 higher and further back, with x from 3.68 to -3.68;
  // the second is closer together, from 3 to -3.
  if (group_ == All)
    for (int i = 0; i < 18; ++i)
      add(i, {(i % 9 - 4) * (i < 9 ? -0.92f : -0.75f), i < 9 ? 0.75f : 0, i < 9 ? -1.5f : 0.3f});
  // Starts with the chosen idol and wraps round: 16 gives 16, 17, 0, 1, 2. Every other one stands
  // 0.7 further back.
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

  // Must come before play(), which reads the motions from the controller.
  for (auto& figure : figures_) figure->setController(kScreens[screen_]);
  play();
}

}  // namespace Vexa::Scenes::Figures
