/*
 * Shows a living idol: loads its figure in the background, moves it every frame and draws it. show
 * starts a load on the worker pool, and update takes the finished result over. lateUpdate then
 * steps life_, derives the stance and the springs from its values and writes the moved points into
 * the shape, which drawBody draws. Until both a shape and points are there, nothing is drawn.
 * Expressions, motions and looks only change life_, and lighting only the material.
 */
#include "framework/living/character.h"

#include "framework/core/thread_pool.h"
#include "framework/living/figure.h"
#include "framework/living/stance.h"
#include "platform/core/clock.h"
#include "platform/core/node.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/shape.h"
#include "platform/render/texture.h"
#include "platform/render/texture_pixels.h"

KNOWN(QRVFW::Living::Character)

namespace QRVFW::Living {

using platform::Vec2;
using platform::Vec3;
using platform::Vec4;

struct Character::Drawn {
  std::shared_ptr<const Figure> figure;
  std::shared_ptr<platform::Texture> picture;

  // The picture is unpacked here, so that nothing waits for it when it is drawn.
  static Drawn read(const std::string& idol, int pose, int costume) {
    auto figure = Figure::read(idol, pose, costume);
    auto pixels = figure ? figure->pixels(idol, costume) : std::nullopt;
    // An empty result makes take clear figure and shape, so a failed load hides the character.
    if (!pixels) return {};
    return {figure, platform::Texture::make(std::move(*pixels))};
  }
};

Character::Character() {
  auto material = std::make_shared<platform::Material>("living");
  material->seeThrough = true;
  setMaterial(std::move(material));
  // Writes into the material, so it has to follow setMaterial.
  setLight({});
  setTouchable(false);
}

Character::~Character() = default;

void Character::awake() {
  // A copy has that of its original, with the picture.
  setMaterial(std::make_shared<platform::Material>(*material()));
  // The copy keeps the parameter from being idol_ itself, which show assigns.
  if (!idol_.empty()) show(std::string(idol_), pose_, costume_);
}

void Character::show(const std::string& idol, int pose, int costume) {
  // A new pose or costume of an idol already on show keeps life_ running, so movement doesn't
  // start over.
  if (!figure_ || idol != idol_) {
    // Each idol has a rhythm of its own.
    unsigned seed = 7;
    // Wraps around on long names, which is harmless for a seed. "a1" gives 7 * 31 + 97 = 314, then
    // 314 * 31 + 49 = 9783.
    for (char letter : idol) seed = seed * 31 + static_cast<unsigned char>(letter);
    life_ = Life(seed, Acting::get().bearing(idol));
    // The new Life knows no expression yet, so the current one is handed to it again.
    setExpression(expression_);
  }
  idol_ = idol, pose_ = pose, costume_ = costume;
  // Replaces a load still under way, so only the latest call counts; the old figure stays until
  // then. The task captures copies and not this, so it doesn't depend on the character's lifetime.
  loading_ = Thread::ThreadPool::Invoke([idol, pose, costume] { return Drawn::read(idol, pose, costume); });
}

void Character::take() {
  if (!loading_ || !loading_->isCompleted()) return;
  // Emptied here so that each result is taken once.
  Drawn drawn = std::exchange(loading_, nullptr)->result();
  figure_ = drawn.figure;
  shape_ = figure_ ? figure_->shape() : nullptr;
  if (figure_) material()->set("picture", drawn.picture);
}

void Character::setExpression(int number) {
  auto& expressions = Acting::get().expressions;
  // A number out of range leaves the current expression. Unknown names arrive here as -1.
  if (number < 0 || number >= static_cast<int>(expressions.size()))
    return platform::Log::error("living characters have no expression " + std::to_string(number));
  expression_ = number;
  life_.express(expressions[number]);
}

void Character::setExpression(std::string_view name) { setExpression(Acting::get().number(name)); }

void Character::move(std::string_view motion) {
  if (auto* found = Acting::get().motion(motion)) life_.move(*found);
}

void Character::look(std::string_view where) {
  // An unknown name gives null as well, so it is logged and passed on just like "".
  life_.look(where.empty() ? nullptr : Acting::get().look(where));
}

// Kept in world space and converted in each update, so the gaze stays on the place while the
// character moves.
void Character::lookAt(Vec3 place) { attends_ = true, attention_ = place; }

void Character::stopLookingAt() {
  attends_ = false;
  life_.stopAttending();
}

void Character::answerTap() {
  if (auto* answer = life_.answer()) {
    setExpression(answer->expression);
    move(answer->motion);
  }
}

void Character::setLight(const Light& light) {
  constexpr float kReach = 9;  // pixels of the picture that an edge's light is wide
  auto& values = *material();
  auto inAir = [&air = light.air](platform::Color color) {
    // Blends the factor from 1 towards the air by its opacity. Own 0.9 in air of 0.5 at opacity
    // 0.4 gives 0.9 * 0.8 = 0.72; opacity 0 leaves the colour alone.
    auto tone = [&air](float own, float around) { return own * (1 + (around - 1) * air.a); };
    return platform::Color{tone(color.r, air.r), tone(color.g, air.g), tone(color.b, air.b), 1};
  };
  values.set("_Ambient", inAir(light.shade));
  values.set("_Ambient2", inAir(light.lit));
  values.set("_Ambient3", platform::Color{0, 0, 0, 1});
  values.set("_Specular", light.edge);
  values.set("_GradScale", 1.f);
  values.set("_Filter", platform::Color{1, 1, 1, 0});
  values.set("_ColorScale", 1.f);
  values.set("_ClampScale", 1.f);
  for (const char* picture : {"_Tex2", "_Tex3", "_Tex4", "_Tex5"})
    values.set(picture, std::shared_ptr<platform::Texture>());
  values.set("_GradScale2", 1.f);
  values.set("_GlobalTexColor", platform::Color{0, 0, 0, 0});
  values.set("_AnimationScale", 0.f);
  values.set("_Speed", 1.f);
  values.set("_Light", light.direction * kReach);
}

void Character::update() {
  take();
  // setLight sets this to 0, so the time is written only after somebody has changed it in the
  // material.
  auto* sway = material()->value("_AnimationScale");
  if (sway && std::get<float>(*sway) != 0)
    material()->set("_Time", static_cast<float>(platform::Clock::time()));
  if (attends_) {
    // As if others stood a little nearer to the player, so that faces stay visible.
    constexpr float kDepth = 420;
    Vec3 there = node().toLocal(attention_);
    // Local y points up while nod counts downwards, hence the minus. A place 420 to the right and
    // 100 below gives 45 and about 13 degrees; the first is then held at 40.
    float right = glm::degrees(std::atan2(there.x, kDepth)),
          down = glm::degrees(std::atan2(-there.y, kDepth));
    life_.attend(std::clamp(right, -40.f, 40.f), std::clamp(down, -18.f, 18.f));
  }
}

// After whoever moves it, so that hair follows in the same frame.
void Character::lateUpdate() {
  if (!figure_) return;
  float seconds = platform::Clock::delta();
  life_.step(seconds);
  const Values& values = life_.values();
  Stance stance(values);
  Vec2 crown = stance.onHead(0, -60, 40);
  // Turning and swaying pull sideways on top of the crown's own place: turn 10 and sway 0.5 add 11
  // + 4 = 15.
  springs_.step(crown.x + 1.1f * values.turn, 12 * values.hip + 0.9f * values.body_turn + 8 * values.sway,
                crown.y, seconds);
  Points::move(*figure_, values, springs_, points_);
  shape_->setMoving({2, 2, 1}, points_);
}

void Character::drawBody(Pass pass, const platform::Camera&) {
  if (pass != Pass::SeeThrough || !shape_ || points_.empty()) return;
  const platform::Mat4& matrix = node().matrix();
  Vec4 rows[3];
  // The matrix is indexed by column first, so this gathers its upper three rows, each with its
  // share of the translation last.
  for (int i = 0; i < 3; ++i) rows[i] = {matrix[0][i], matrix[1][i], matrix[2][i], matrix[3][i]};
  platform::Renderer::draw(*shape_, 0, *material(), rows);
}

void Character::tellReach(std::vector<Vec4>& places) const {
  float scale = node().scale().x;
  // Three overlapping spheres down the body, from 300 above the eyes to 1040 below. A mirrored
  // node has a negative scale, but a radius can't be negative.
  for (float y : {0.f, -370.f, -740.f}) places.emplace_back(node().toWorld({0, y, 0}), 300 * std::abs(scale));
}

Vec3 Character::headPlace() const { return placeOf(0, -70, true); }
Vec3 Character::bodyPlace() const { return placeOf(0, 230, false); }

// Uses the values of the last step, so before lateUpdate it tells the previous frame's place.
// Stance counts y downwards and the node upwards, hence the changed sign.
Vec3 Character::placeOf(float x, float y, bool head) const {
  Stance stance(life_.values());
  Figure::Point point{};
  point.chest = point.shoulders = 1;
  Vec2 place = head ? stance.onHead(x, y, 40) : stance.onBody(point, x, y, 40);
  return node().toWorld({place.x, -place.y, 0});
}

}  // namespace QRVFW::Living
