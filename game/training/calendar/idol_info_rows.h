#pragma once

#include "game/api/records/chapter.h"
#include "game/data/card_data.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/window/base_window.h"

namespace HttpRequest::Minigame {
struct SvMinigameBase;
struct SvMinigameTypeBase;
}  // namespace HttpRequest::Minigame

namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo {

// Above the idols: the kind of the chapter's mini-game, and the parameters that it asks for.
class AdvCharaInfoTitle final : public platform::Component {
 public:
  FIELDS(titleIconObj, iconBase, subParamRoot, subParamImage, sprManager)
  void setIconType(const platform::Ref<Vexa::Common::UI::SpriteManager>& sprites,
                   const ::HttpRequest::Minigame::SvMinigameTypeBase& type);
  void setSubParam(const ::HttpRequest::Minigame::SvMinigameBase& game);

 private:
  std::vector<platform::Ref<platform::Node>> titleIconObj;  // by the kind, from 1
  std::vector<platform::Ref<platform::Image>> iconBase;
  platform::Ref<platform::Node> subParamRoot;
  platform::Ref<platform::Image> subParamImage;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;
};

// An idol with the photos of her deck.
class PhotoList final : public platform::Component {
 public:
  FIELDS(charaRoot, cardRoot)
  static constexpr int DECK_CARD_NUM = 5;
  void charaSet(const ::HttpRequest::Adv::SvAdvChara& idol, bool allowJumpStory);

 private:
  void addPhoto(int cardId, bool allowJumpStory);
  void OnLongPressPhoto(int cardId, bool allowJumpStory);

  platform::Ref<platform::Node> charaRoot, cardRoot;
  CardDetail::Hooks::Window cardDetailView;
};

// Those who can fill a guest's place.
class ShiftCharaView final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, contentRoot, iconHangCell)
  static platform::Ref<ShiftCharaView> Create(const char* path, const ::HttpRequest::Array<int>& idols,
                                              platform::Callback<> closed);

 private:
  platform::Ref<platform::Node> contentRoot, iconHangCell;  // the latter is a line, to be copied
};

}  // namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo
