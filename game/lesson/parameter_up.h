#pragma once

#include "game/api/play/event_end.h"
#include "game/ui/cards/card_image.h"
#include "platform/animation/animator.h"
#include "platform/core/callback.h"

// Small effects for the moment in which something has grown.

namespace Vexa::Scenes::Drama::UI {

// A photo flashes up for a few seconds.
class ParameterUpCard final : public platform::Component {
 public:
  FIELDS(cardAnim, effeBase)
  using NodeRef = platform::Ref<platform::Node>;
  // `effeObject` is the template of the effect; the card is one of the player's, by its id in the master
  // data.
  void SetObject(const NodeRef& effeObject, int id);
  // The first active object of that name, itself first.
  static NodeRef GetObjectsInChildren(const NodeRef& go, const std::string& name);
  void PlayAnime();

 private:
  void PlayAnime2();
  void show(bool entering, const char* trigger);
  void StopAnimeStop() { node().setActive(false); }
  static platform::Routine later(float seconds, platform::Callback<> act);

  platform::Ref<platform::Animator> cardAnim, anim, animEff;
  NodeRef effeBase, sCardBase, animEffObject;
  platform::Ref<Common::UI::CardImage::View> _v_s;
};

// An idol's face with what she has gained.
class ParameterUpChara final : public platform::Component {
 public:
  struct ParaUpItem {
    FIELDS(gameObj, iconImg, paramText)
    platform::Ref<platform::Node> gameObj;
    platform::Ref<platform::Image> iconImg;
    platform::Ref<platform::Text> paramText;
  };
  FIELDS(charaImg, iconAnim, paraList)
  // `ended` comes when it has left again.
  void SetData(const ::HttpRequest::Adv::SvAdvCharaUpParam& upParam, platform::Callback<> ended);
  void playAnime();

 private:
  void playAnime2();
  static platform::Routine SimpleWaitCb(platform::Callback<> cb, float wait);

  platform::Ref<platform::RawImage> charaImg;
  platform::Ref<platform::Animator> iconAnim;
  std::vector<ParaUpItem> paraList;
  platform::Callback<> cb;
};

}  // namespace Vexa::Scenes::Drama::UI
