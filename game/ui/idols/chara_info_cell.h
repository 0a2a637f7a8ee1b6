#pragma once

#include "game/api/records/chapter.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/training/parameter_row.h"
#include "platform/ui/controls/button.h"

namespace HttpRequest::Minigame {
struct SvMinigameBase;
}

namespace Vexa::Common::UI {

// An idol of the unit with her six parameters, as the chapter's calendar tells about her: what they are worth
// in the chapter's mini-game, or how far they have grown. Each row is filled once.
class CellAdvCharaInfo final : public platform::Component {
 public:
  FIELDS(jobText, paramScrpt, parameter_list, iconRoot, ConditionIcon, button, sprManager)
  using PartsParameter = Scenes::Training::Calendar::Menu::IdolInfo::PartsParameter;
  using Node = platform::Node;
  using Game = platform::Shared<const ::HttpRequest::Minigame::SvMinigameBase>;

  // The row with values, and the one with levels; none while the screens' resources are closed.
  static platform::Ref<Node> LoadInfo();
  static platform::Ref<Node> LoadTotal();
  static platform::Ref<CellAdvCharaInfo> Create(const platform::Ref<Node>& original,
                                                const platform::Ref<Node>& parent,
                                                const platform::Ref<SpriteManager>& sprites);

  void setSprManager(const platform::Ref<SpriteManager>& sprites) { sprManager = sprites; }
  // Where the idol's icon belongs.
  platform::Ref<Node> getIconRoot() const { return iconRoot; }
  // `baseData` is null in a chapter without a mini-game. `_isActiveIconDisp` marks what the game uses.
  void setParameterList(const Game& baseData, const ::HttpRequest::Adv::SvAdvChara& chara,
                        bool _isActiveIconDisp);
  void setTotalParameterList(const ::HttpRequest::Adv::SvAdvChara& chara);
  // Without a text the line is hidden.
  void setJobText(const std::optional<std::string>& txt);
  // 0 is the worst. Below 0 there is no mark.
  void setConditionImage(int cond);

 private:
  // The line for that parameter, with its icon.
  PartsParameter& nextRow(int number);

  platform::Ref<platform::Text> jobText;
  platform::Ref<PartsParameter> paramScrpt;  // the template's line, later the last one
  platform::Ref<Node> parameter_list, iconRoot;
  platform::Ref<platform::Image> ConditionIcon;
  platform::Ref<platform::Button> button;
  platform::Ref<SpriteManager> sprManager;
};

}  // namespace Vexa::Common::UI
