#pragma once

#include "game/ui/screen/debug_page.h"
#include "platform/timeline/director.h"

namespace Vexa::Scenes::Show {

// Plays the songs' shows of content/shows with five idols, each on its own stage. The buttons go on to the
// next section, hold it, and go back and forth by a bar.
class View final : public DebugView {
 public:
  OPERATIONS(OnShow, OnSection, OnHold, OnBack, OnOn)

  void OnShow();
  void OnSection();
  void OnHold();
  void OnBack() { go(-1.5); }
  void OnOn() { go(1.5); }

  void start() override { show(); }
  void update() override;

 private:
  void show() override;
  void go(double seconds);

  platform::Ref<platform::Director> director_;
  int show_ = 0;
  std::string section_;
};

class Scene final : public DebugPage {
 public:
  Scene() : DebugPage("Prefabs/Scenes/Show/ShowScene") {}
};

}  // namespace Vexa::Scenes::Show
