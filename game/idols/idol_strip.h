#pragma once

#include <string>
#include <vector>

#include "framework/core/mode.h"
#include "game/api/records/chapter.h"
#include "game/api/records/chara_master.h"
#include "game/chara/face_photo.h"
#include "game/ui/idols/colour_assign.h"
#include "platform/animation/animator.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::MemberProduce {

// How many photos a deck has.
struct PhotoList {
  FIELDS(root, photo, txt)
  void setPhotoNum(int count) const;
  void isEnable(bool on) const { root->setActive(on); }

  platform::Ref<platform::Node> root;
  std::vector<platform::Ref<platform::Node>> photo;
  platform::Ref<platform::Text> txt;
};

// What a column of the unit shows of its idol: her unit's colours, her face from the first photo of her deck,
// her name, the deck's name and how many photos there are.
class IdolStrip final : public platform::Component {
 public:
  STATES(State, None, LoadWait, FadeIn)
  FIELDS(base_normal, base_shift, chara_mask, shift_mask, img, portrait, faceDetector, photoInfo, charaTxt,
         anim, deckName, deckShiftName, cast_item, cast_icon, cast_text, _baseColor, _nameColor)

  using Idol = std::shared_ptr<const ::HttpRequest::Chara::SvCharaBase>;
  using Cards = ::HttpRequest::Array<int>;

  void baseInit(int entryNum);
  // A place for guests, which is free until one has come.
  void setGuest(bool isFree);
  void setFree(bool isFree);
  // What she does on the day's stage, and the parameter for it; no text for none.
  void setCast(const std::string& text, std::shared_ptr<platform::Sprite> parameter);
  void setIdol(const Idol& idol);
  // The name is kept while it is hidden. Units count from 1.
  void setPresetIdolName(bool isDisp, int unitId, const std::string& name);
  void setDeckName(const std::string& name);
  // The look of a fixed idol's deck name, or that of a guest's.
  void EnableDeckName(bool fixed);
  void DisableDeckName();
  void setPhotoNum(int count) { photoInfo.setPhotoNum(count); }
  void setPhotoNum(const Cards& cards);
  void setPhotoNum(const ::HttpRequest::Adv::SvAdvDeck& deck) { setPhotoNum(deck.card_id_list); }
  // Her face from the first of these photos that is hers; without any, her portrait.
  void setStripByDeckHeadImage(const Idol& idol, const Cards& cards);
  void faceDetectorDoIt(const std::string& photo);
  // Of the frames below `parent`, one for each unit, shows that of this one.
  static void SetUnitFrame(const platform::Ref<platform::Node>& parent, int unitId);

  // Its place has been chosen, or another one has.
  void select(bool on);
  // Steps back while another one is chosen.
  void shade(bool on);
  int groupEntryNum() const { return groupEntryNum_; }

  // The steps of a photo that comes in.
  void LoadWait_Init();
  void LoadWait_Proc();
  void FadeIn_Init();
  void FadeIn_Proc();
  void update() override { mode_.proc(); }

 private:
  void showPortrait();
  void hidePhoto();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<platform::Node> base_normal, base_shift, chara_mask, shift_mask, cast_item;
  platform::Ref<platform::Image> cast_icon;
  platform::Ref<platform::RawImage> img, portrait;
  platform::Ref<VexaFaceDetector> faceDetector;
  PhotoList photoInfo;
  platform::Ref<platform::Text> charaTxt, deckName, deckShiftName, cast_text;
  platform::Ref<platform::Animator> anim;
  platform::Ref<IdolInfo::UI::ColorAssign> _baseColor, _nameColor;
  float count = 0;
  std::string loadFile;  // the photo that is shown
  Idol idol_;
  int groupEntryNum_ = 0;
};

}  // namespace Vexa::Scenes::Training::MemberProduce
