#pragma once

#include "framework/scene/base.h"
#include "platform/timeline/director.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Show {

// Plays a show of content/shows with five idols on a plain stage. The buttons go on to the next section, hold it, and go
// back and forth by a bar.
class View final : public platform::Component {
 public:
  FIELDS(label)
  OPERATIONS(OnShow, OnSection, OnHold, OnBack, OnOn)

  void OnShow();
  void OnSection();
  void OnHold();
  void OnBack() { go(-1.5); }
  void OnOn() { go(1.5); }

  void start() override { show(); }
  void update() override;
  void destroy() override;

 private:
  void show();
  void go(double seconds);

  platform::Ref<platform::Text> label;
  platform::Ref<platform::Node> stage_;
  platform::Ref<platform::Director> director_;
  int show_ = 0;
  std::string section_;
};

class Scene final : public QRVFW::Scene::Base {
 public:
  void OnStartScene() override;
  void OnDestroyScene() override;

 private:
  platform::Ref<platform::Node> page_;
};

}  // namespace Vexa::Scenes::Show
