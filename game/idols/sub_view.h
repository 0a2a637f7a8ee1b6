#pragma once

#include "framework/core/mode.h"
#include "game/ui/idols/unit_table.h"
#include "platform/render/texture.h"

// The idols' screen has two pages, one with all units and one with a single idol, which take turns below the
// same bars. This is what they share.
namespace Vexa::Scenes::IdolInfo {

// The steps of the scene; UnitInfo and IdolInfo stand for its pages. `Scene` has their handlers.
struct Steps {
  STATES(SubState, None, Wait, Main, UnitInfo, IdolInfo, DeckEditMain, DeckEdit)
};
using SubState = Steps::SubState;

namespace UI {

// What the scene and its pages know together. The player comes back to it from other screens.
struct ViewData {
  using Logos = std::vector<std::shared_ptr<platform::Texture>>;
  std::vector<GroupCharaList> unitList = getGroupList();
  Logos logoList;       // by unit; one may be missing
  int selectPage = 0;   // of the units
  int selectChara = 0;  // her id, since what is known of her is replaced at times; 0: nobody
};

class UISubView : public platform::Component {
 public:
  using Data = std::shared_ptr<ViewData>;
  // Of its title bar.
  struct TitleTextKey {
    FIELDS(header, description)
    std::string header, description;
  };

  // Once.
  virtual void Init(platform::Callback<SubState> onChange) { onChangeSubScene = std::move(onChange); }
  // Hides it, with all that the last `Setup` made.
  virtual void Clear() = 0;
  virtual void Setup(Data data) = 0;
  void ChangeSubScene(SubState next) { onChangeSubScene(next); }

 private:
  platform::Callback<SubState> onChangeSubScene;
};

}  // namespace UI
}  // namespace Vexa::Scenes::IdolInfo
