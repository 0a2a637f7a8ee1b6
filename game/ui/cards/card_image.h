#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/data/card_data.h"
#include "game/ui/cards/light_parts.h"
#include "game/ui/parts/touch_parts.h"
#include "game/ui/parts/tweens.h"
#include "platform/animation/animator.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI::CardImage {

// A photo card, wherever the game shows one. The template decides its size, and which of the parts it has:
//
//   auto card = QRVFW::uGUI::Manager::Create<CardImage::View>(CardImage::View::SMALL, {.root = slot});
//   card->SetCardData(photo);
//   card->SetMask(true, "セット済");
//
// It can be given another card at any time; the marks that its owner has set stay.
class View final : public platform::Component {
 public:
  using Node = platform::Node;
  template <class T>
  using Ref = platform::Ref<T>;
  using Nodes = std::vector<Ref<Node>>;
  using PartsList = Scenes::PhotoStrengthen::PartsList;
  using Card = CardData::Ref;
  using Label = std::optional<std::string>;
  enum class CardSize : std::int32_t { _S, _M, _L };

  static constexpr const char* SMALL = "Prefabs/UI/Common/card_s_ui";
  static constexpr const char* MEDIUM = "Prefabs/UI/Common/card_m_ui";
  static constexpr int NO_ATTRIBUTE = 10;  // the place of its mark among the attributes'

  // The hearts of the photo's stories: those that are open are full, the next one fills up.
  struct hartObj {
    FIELDS(root, image)
    Ref<Node> root;
    std::vector<Ref<platform::Image>> image;  // each in its holder
    void setUp(int rank, int max, float rate) const;
  };
  // An attribute that glows when it is the one that counts.
  struct flashAttrIcon {
    FIELDS(twScale, twObj, trans, property_image)
    Ref<uGUITweenScale> twScale;
    Ref<Node> twObj, trans;
    Ref<platform::Image> property_image;
    void set(std::shared_ptr<platform::Sprite> mark, bool flashes) const;
    void clear() const;
  };

  FIELDS(partsRoot, partsList, card_size, card_image, name_image, name_text, name_sub_text,
         rarity_objects_base, rarity_objects, story_rank, property_image_base, property_image,
         property_sprite, propertyIcon, new_object, select_object, limit_root_object, limit_up_object,
         limit_up_num_text, limit_max_object, limit_up_panel, limit_count_base, limit_count, base_norm,
         base_sp, blank_object, mask_object, mask_text, fav_object, evolution_objects_base, evolution_objects,
         card_level_bsse, card_when_max_bsse, card_level, card_when_max, editing_base, editing_text,
         editing_anim, sign_base, sign_image, level_base, special_mark)

  // ---- the card

  // `attrID` is the attribute that flashes. None shows that there is no card.
  void SetCardData(const Card& card, int attrID = -1);
  int CardId() const { return cardID; }  // of the master data; -1 before the first card
  // An empty slot, where a card can be put.
  void enableNoPhotoFrame();
  // The picture of another bloom stage; -1: of its own.
  void SetEvoPhotoImage(const Card& card, int evo);
  void SetLevelNum(int lv, int max);  // small cards only
  void SetLimitCount(int count);
  void disableNormalLimitBreak() { show(limit_count_base, false); }
  void disableLevel() { show(level_base, false); }

  // ---- the signature, which medium and large cards get when they are fully grown

  void SetCheckSign(const Card& card);
  // Without a card only its place is shown, when `forced`.
  void SetSign(const Card& card, bool forced);

  // ---- hearts in place of attributes, stars and level

  void setStoryRankIcon(const Card& card);
  void enableStoryRankIcon(bool on);
  void setStoryRankParam(int rank, int max, float rate) { story_rank.setUp(rank, max, rate); }

  // ---- marks of the card's owner

  // Where the other parts come from when they are needed.
  void setPartsList(const Ref<PartsList>& parts) { partsList = parts; }
  // A caption on small cards; none removes it.
  void SetPhotoText(const Label& text, bool anim = false);
  // A cover. No text keeps the one before.
  void SetMask(bool enable, const Label& text = {});
  bool isMask() const { return mask_object && mask_object->active(); }
  void EnebleSelectFrame(bool on) { show(on ? p_select_object() : select_object, on); }
  // Returns what holds the badge.
  Ref<Node> EnableNewIcon(bool on);
  void SetFav(bool on) { show(fav_object, on); }
  // How often its limit was broken just now, or that it can't be any more.
  void SetLimitBreakMark(int up, bool max, bool panel);
  // Callers may tell these, too; the picture doesn't show them.
  void SetLimitBreakPoint(const Card&, int) {}
  void SetNumber(int) {}
  // Cards with a bonus in a running event bear a mark, unless it has been forbidden.
  void SetSpecialMark(bool on) { show(special_mark, on && isSpecialMarkDisp); }
  bool SpecialMarkDisp() const { return isSpecialMarkDisp; }
  void SpecialMarkDisp(bool allowed) { isSpecialMarkDisp = allowed; }

  // ---- parts that few cards need: each is made when it is first asked for, and another can take its place

  Ref<Node>& p_rarity_objects_base();
  Ref<Node>& p_evolution_objects_base();
  Nodes& p_rarity_objects() { return p_rarity_objects_base(), rarity_objects; }
  Nodes& p_evolution_objects() { return p_evolution_objects_base(), evolution_objects; }
  Ref<Node>& p_mask_object();
  Ref<Node>& p_select_object();
  void rarityObjectBase(bool on) { show(on ? p_rarity_objects_base() : rarity_objects_base, on); }
  void evolutionObjectBase(bool on) { show(on ? p_evolution_objects_base() : evolution_objects_base, on); }
  void MaskObjectBase(bool on) { show(on ? p_mask_object() : mask_object, on); }

  // A long press opens the window that tells all about the card.
  void AddCardDetail(const Card& card);

 private:
  using Light = PartsList::Part PartsList::*;
  static void show(const Ref<Node>& object, bool on) {
    if (object) object->setActive(on);
  }
  bool isSmall() const { return card_size == CardSize::_S; }
  bool isLarge() const { return card_size == CardSize::_L; }

  void loadPicture(const std::string& name) { load(card_image, picture, name); }
  // None for "". `latest` is the name that was asked for last.
  void load(const Ref<platform::RawImage>& image, std::string& latest, const std::string& name);
  void setName(const Card& card);
  void setAttributes(const Card& card);
  std::shared_ptr<platform::Sprite> markOf(int attribute) const;
  void setBackground(const Card& card);
  void setLevel(const Card& card);
  void showLevel(const std::string& text, bool atMaximum);
  void setStars(const Card& card);
  void showStars();
  // Makes a part that is missing. Returns what belongs to it; nothing when it was there, or can't be had.
  Nodes make(Ref<Node>& part, Light kind);

  Ref<Node> partsRoot;
  Ref<PartsList> partsList;
  CardSize card_size = CardSize::_S;
  Ref<platform::RawImage> card_image, name_image;
  Ref<platform::Text> name_text, name_sub_text;
  Ref<Node> rarity_objects_base, evolution_objects_base;  // the stars before and after the bloom
  Nodes rarity_objects, evolution_objects;
  hartObj story_rank;
  Ref<Node> property_image_base;
  std::array<Ref<platform::Image>, 2> property_image;
  std::vector<std::shared_ptr<platform::Sprite>> property_sprite;  // by attribute
  std::vector<flashAttrIcon> propertyIcon;
  Ref<Node> new_object, select_object, fav_object, special_mark;
  Ref<Node> limit_root_object, limit_up_object, limit_max_object, limit_up_panel;
  Ref<platform::Text> limit_up_num_text;
  Ref<Node> limit_count_base;
  Nodes limit_count;                           // the mark of each count, from 1
  Ref<Node> base_norm, base_sp, blank_object;  // behind no card, behind a card, and in place of one
  Ref<Node> mask_object, editing_base;
  Ref<platform::Text> mask_text, editing_text;
  Ref<platform::Animator> editing_anim;
  Ref<Node> level_base, card_level_bsse, card_when_max_bsse;  // the plate, and its look at the highest level
  Ref<platform::Text> card_level, card_when_max;
  Ref<Node> sign_base;
  Ref<platform::RawImage> sign_image;

  bool hasCard = false, isEvo = false, isSpecialMarkDisp = true, isEnableStoryRankIcon = false;
  int cardID = -1, propertyFlashIcon = -1;
  std::string picture, background, signature;  // those that were asked for last
  Ref<ButtonLongPress> detailPress;
};

// Covers a slot that isn't open yet, and says from which level on it will be.
class ViewLock final : public platform::Component {
 public:
  FIELDS(comment, txt)
  void setUnlockText(int level);

 private:
  std::string comment = "プロデューサー\nランク{0}で\n開放";
  platform::Ref<platform::Text> txt;
};

}  // namespace Vexa::Common::UI::CardImage
