#include "platform/models/solid.h"
#include "platform/render/material.h"

// What the actors of a film stand on: level, of one colour, `size` metres wide and deep.
class FilmGround final : public platform::Component {
 public:
  FIELDS(size, tint)

  void awake() override {
    auto painted = std::make_shared<platform::Material>("ground");
    painted->set("tint", tint);
    node().add<platform::Solid>()->setModel(platform::Model::ground(size, painted));
  }

 private:
  platform::Vec2 size{12, 10};
  platform::Color tint;
};
KNOWN(FilmGround)
