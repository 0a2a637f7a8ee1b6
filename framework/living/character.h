#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/living/life.h"
#include "framework/living/springs.h"
#include "platform/ui/graphic.h"

namespace platform {
class Shape;
}
namespace QRVFW::Thread {
template <class T>
class AsyncResult;
}

namespace QRVFW::Living {

struct Figure;

// How a place lights people. Colours are multiplied with theirs; white changes nothing.
struct Light {
  platform::Color lit{1, 1, 1, 1}, shade{0.95f, 0.94f, 0.99f, 1};  // towards the light, and away from it
  platform::Color edge{0.36f, 0.34f, 0.28f, 1};                    // added where the light meets an edge
  platform::Color air{1, 1, 1,
                      0};  // of the background at that spot; its opacity is how much of it people take on
  platform::Vec2 direction{-0.85f, 0.5f};  // to the light, y upwards
};

// A drawn idol who breathes, blinks, looks around and speaks, in one draw call. The object stands between the
// eyes; a head is about 240 units high. It takes the colour of its graphic: one with less opacity fades as
// one picture.
class Character final : public platform::Graphic {
 public:
  MEMBERS_AFTER(Graphic, idol, pose, costume, expression)
  enum class Pose { Rest = 1, Heart, Chin, Raised };  // a hand on the heart, at the chin, raised

  Character();
  ~Character() override;

  // `idol` is an alias like "a1", 1 are everyday clothes. What is drawn comes from the worker pool; until
  // isLoaded nothing shows.
  void show(const std::string& idol, int pose = 1, int costume = 1);
  const std::string& idol() const { return idol_; }
  bool isLoaded() const { return figure_ != nullptr; }

  // By the number that stories use, or by name. It is there within a quarter of a second.
  void setExpression(int number);
  void setExpression(std::string_view name);
  int expression() const { return expression_; }
  // "nod", "shake", "lean_in", "step_back", "wave"; over any expression.
  void move(std::string_view motion);
  bool isMoving() const { return life_.isMoving(); }
  // "up", "down", "away", "out" (at the player), until another one; "" ends it.
  void look(std::string_view where);
  // Turns to a place in the world: to whoever speaks. A look goes before.
  void lookAt(platform::Vec3 place);
  void stopLookingAt();
  // From the voice, 0 to 1 (framework/sound/lip_sync.h).
  void setMouthOpen(float open) { life_.setMouthOpen(open); }
  // What a tap gets: an expression and a motion, never the same twice in a row.
  void answerTap();

  // Glasses, or what else somebody wears on hair and face.
  void showExtra(bool shown) { life_.showExtra(shown); }
  // Written into its material, where they can be changed one by one as well.
  void setLight(const Light& light);

  // In the world, where effects belong.
  platform::Vec3 headPlace() const;  // above the eyes
  platform::Vec3 bodyPlace() const;  // on the chest

  void awake() override;
  void update() override;
  void lateUpdate() override;

  void populate(platform::Mesh&) override {}
  bool hasBody() const override { return true; }
  void drawBody(Pass pass, const platform::Camera& camera) override;
  void tellReach(std::vector<platform::Vec4>& places) const override;

 private:
  struct Drawn;
  void take();
  platform::Vec3 placeOf(float x, float y, bool head) const;

  std::string idol_;
  int pose_ = 1, costume_ = 1, expression_ = 0;
  std::shared_ptr<Thread::AsyncResult<Drawn>> loading_;
  std::shared_ptr<const Figure> figure_;
  std::unique_ptr<platform::Shape> shape_;
  std::vector<float> points_;
  Life life_;
  Springs springs_;
  bool attends_ = false;
  platform::Vec3 attention_{0};
};

}  // namespace QRVFW::Living
