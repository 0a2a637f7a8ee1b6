/*
 * Draws a photo card at one of three sizes, switching parts on and off to suit the card it is
 * given. SetCardData is the way in: it notes whether there is a card, asks for the pictures, fills
 * the plates and finally lets the story hearts decide what stays visible. Pictures arrive later,
 * so the name asked for last is kept and checked on arrival. Stars, cover, frame and caption may
 * be missing from the template; they are made from the parts list when first needed. Parts that a
 * template lacks are null and mostly skipped.
 */
#include "game/ui/cards/card_image.h"

#include "framework/ui/manager.h"
#include "game/common/common_load.h"
#include "game/ui/cards/card_detail.h"
#include "platform/values/format.h"

KNOWN(Vexa::Common::UI::CardImage::View)
KNOWN(Vexa::Common::UI::CardImage::ViewLock)

namespace Vexa::Common::UI::CardImage {

using platform::Ref;
using platform::Sprite;
using platform::Texture;
using Loader = Util::Loader::Manager;

namespace {

constexpr const char* kGroup = "CardImage";

template <class List>
void showFirst(const List& objects, int count) {
  // Null entries take no place in the count: with {a, null, b, c} and a count of 2, a and b are
  // shown and c is hidden.
  for (int i = 0; auto& object : objects)
    if (object) object->setActive(i++ < count);
}

}  // namespace

// ---------------------------------------------------------------- the card

void View::SetCardData(const Card& card, int attrID) {
  // Set before anything else, because enableStoryRankIcon reads it to tell whether there are parts
  // to switch.
  hasCard = card != nullptr;
  show(blank_object, !hasCard);
  // An empty slot ends here, so cardID keeps the id of the card before, and the level, caption,
  // hearts and bonus mark aren't touched; enableNoPhotoFrame hides those itself.
  if (!card) {
    loadPicture({});
    show(rarity_objects_base, false);
    show(evolution_objects_base, false);
    show(property_image_base, false);
    show(base_norm, true);
    show(base_sp, false);
    return;
  }
  // Must come before setAttributes, which compares each attribute with it to choose the one that
  // glows.
  propertyFlashIcon = attrID;
  cardID = card->base_data->id;
  loadPicture(card_size == CardSize::_L ? card->icon_l() : isSmall() ? card->icon_s() : card->icon_m());
  if (!isLarge()) {
    setName(card);
    setAttributes(card);
    show(base_norm, false);
    show(base_sp, true);
    setBackground(card);
    if (isSmall()) setLevel(card);
    setStars(card);
    // The caption goes with every new card on small cards, so an owner who wants one sets it again
    // after SetCardData.
    SetPhotoText({});
    SetSpecialMark(card->hasEventBonus());
  }
  SetCheckSign(card);
  // Comes last: setAttributes and setLevel have just switched their plates on, and with hearts
  // enabled this hides them again.
  setStoryRankIcon(card);
}

void View::load(const Ref<platform::RawImage>& image, std::string& latest, const std::string& name) {
  // The same name is skipped only while its image is enabled; a disabled image is asked for again.
  if (!image || (name == latest && image->enabled())) return;
  latest = name;
  image->setEnabled(false);
  if (name.empty()) return;
  // Asking for "" doesn't cancel a load that is under way. `latest` is held by reference, so this
  // sees the name wanted on arrival, not the one wanted at the request; it must be a member that
  // lives as long as the view.
  auto arrived = [image, &latest](const auto&) {
    if (latest.empty()) image->setEnabled(false);  // it isn't wanted any more
  };
  Loader::LoadTexture(name + ".png", kGroup, image, {this, arrived});
}

void View::SetEvoPhotoImage(const Card& card, int evo) {
  // A negative stage means the card's own, or 0 for a card without player data. A stage that has
  // no icon, such as 2 where there are two icons (0 and 1), clears the picture.
  if (evo < 0) evo = card->data ? card->data->evo : 0;
  auto& icons = card->base_data->icon;
  if (evo >= static_cast<int>(icons.size()) || !icons[evo]) return loadPicture({});
  auto& icon = *icons[evo];
  loadPicture(isLarge() ? icon.l : isSmall() ? icon.s : icon.m);
}

void View::setName(const Card& card) {
  bool hasPlate = card->use_tex();
  if (name_image) {
    // The plate is the parent of the image or text, so the parent is switched. Exactly one of the
    // two plates is meant to show: the drawn name if the card has one, else the written one.
    name_image->node().parent()->setActive(hasPlate);
    if (hasPlate) name_image->setTexture(platform::Asset::builtIn(card->tex_icon())->as<Texture>());
  }
  if (!name_text) return;
  name_text->node().parent()->setActive(!hasPlate);
  name_text->setText(card->group_name());
  if (name_sub_text) name_sub_text->setText(card->group ? card->group->name_sub : std::string());
}

void View::setBackground(const Card& card) {
  auto image = base_sp ? base_sp->componentBelow<platform::RawImage>(true) : nullptr;
  if (!image) return;
  bool bloomed = card->data && card->data->evo > 0;
  // A small card of rarity 4 that has bloomed gives "S/img_card_bg_s_4_1.png".
  std::string name = platform::format("{0}/img_card_bg_{1}_{2}_{3}.png", isSmall() ? "S" : "M",
                                      isSmall() ? "s" : "m", card->base_data->rarity, bloomed ? 1 : 0);
  if (name == background && image->picture()) return;
  // Noted before loading starts, because the callback compares its own name with this one.
  background = name;
  if (!image->picture()) image->setEnabled(false);  // nobody sees a white card meanwhile
  MGCommonLoad<Texture>("Assets/DownloadAssets/AssetBundle/Images/Card/CardBG/" + name, {},
                        {this, [this, image, name](const std::shared_ptr<Texture>& loaded) {
                           // Loads may finish in another order than they were started; a
                           // background for an earlier card is dropped here.
                           if (name != background) return;
                           image->setEnabled(true);
                           image->setTexture(loaded);
                         }});
}

void View::enableNoPhotoFrame() {
  // Without a card SetCardData returns early, so what it leaves alone is hidden below.
  SetCardData({});
  SetPhotoText({});
  show(level_base, false);
  SetSpecialMark(false);
  show(story_rank.root, false);
  show(limit_count_base, false);
}

// ---------------------------------------------------------------- attributes

std::shared_ptr<Sprite> View::markOf(int attribute) const {
  // A negative attribute becomes a huge unsigned number, so the one comparison rejects it as well
  // as one past the end.
  auto place = static_cast<std::size_t>(attribute);
  return place < property_sprite.size() ? property_sprite[place] : nullptr;
}

void View::setAttributes(const Card& card) {
  auto& attributes = card->base_data->attr;
  bool has = !attributes.empty() && attributes[0] > 0, hasSecond = has && attributes.size() > 1;
  // 0 means that the place is unused. Attributes {2, 3} give {2, 3}; an empty list or {0} gives
  // {10, 0}, the mark for no attribute and a hidden second place.
  const int ids[] = {has ? attributes[0] : NO_ATTRIBUTE, hasSecond ? attributes[1] : 0};
  show(property_image_base, true);
  for (std::size_t i = 0; i < 2; ++i) {
    if (i < propertyIcon.size()) {
      // A card can be filled again while it glows, and set() never turns a glow off, so each icon
      // is reset first. The mark for no attribute doesn't glow, even if its number was asked for.
      propertyIcon[i].clear();
      if (ids[i]) propertyIcon[i].set(markOf(ids[i]), has && ids[i] == propertyFlashIcon);
    }
    if (!property_image[i]) continue;
    if (ids[i]) property_image[i]->setSprite(markOf(ids[i]));
    property_image[i]->node().setActive(ids[i] != 0);
  }
  if (card_size == CardSize::_M && property_image_base) show(property_image_base->find("02"), hasSecond);
}

void View::flashAttrIcon::set(std::shared_ptr<Sprite> mark, bool flashes) const {
  if (property_image) property_image->setSprite(std::move(mark));
  if (!flashes) return;
  if (twScale) twScale->setEnabled(true);
  show(twObj, true);
}

void View::flashAttrIcon::clear() const {
  if (twScale) twScale->setEnabled(false);
  show(twObj, false);
  // The tween may have been stopped halfway, which would leave the mark at an odd size.
  if (trans) trans->setLocalScale({1, 1, 1});
}

// ---------------------------------------------------------------- growth

void View::setLevel(const Card& card) {
  show(level_base, true);
  if (card->data) {
    SetLevelNum(card->data->lv, card->data->max_lv);
    SetLimitCount(card->data->limit_break);
  } else {
    // Without player data there is no level to tell, so it shows as level 1 with an open maximum
    // and no limit breaks.
    showLevel("Lv 1/--", false);
    show(limit_count_base, false);
  }
}

void View::SetLevelNum(int lv, int max) {
  if (!isSmall()) return;
  // The space keeps one-digit levels as wide as the others: 5 of 40 gives "Lv 5/40", 40 of 40
  // gives "Lv40/40" in the look for the maximum. A maximum below 1 is written "--".
  std::string text = lv < 10 ? "Lv " : "Lv";
  text.append(std::to_string(lv)).append("/").append(max < 1 ? "--" : std::to_string(max));
  showLevel(text, lv == max);
}

void View::showLevel(const std::string& text, bool atMaximum) {
  show(level_base, true);
  show(card_level_bsse, !atMaximum);
  show(card_when_max_bsse, atMaximum);
  for (auto& label : {card_level, card_when_max})
    if (label) label->setText(text);
}

void View::SetLimitCount(int count) {
  show(limit_count_base, count > 0);
  // Only the mark of this very count is shown: 2 shows the second mark and hides the first.
  for (int i = 1; auto& mark : limit_count) show(mark, i++ == count);
}

void View::SetLimitBreakMark(int up, bool max, bool panel) {
  show(limit_root_object, up > 0 || max);
  // The root hides everything below it, so the inner parts can keep their old state.
  if (up <= 0 && !max) return;
  show(limit_max_object, max);
  show(limit_up_object, !max);
  if (limit_up_num_text && !max) limit_up_num_text->setText(std::to_string(up) + "回目");
  show(limit_up_panel, panel);
}

void View::setStars(const Card& card) {
  // Remembered because showStars is also called from enableStoryRankIcon, where no card is at
  // hand.
  isEvo = card->data && card->data->evo > 0;
  // The p_ getters make the set of stars if it is missing. That has to happen before showStars,
  // which uses the bare fields and would skip a set not yet made.
  showFirst(isEvo ? p_evolution_objects() : p_rarity_objects(), card->base_data->rarity);
  showStars();
}

// ---------------------------------------------------------------- signature

void View::SetCheckSign(const Card& card) {
  if (isSmall()) return;
  // Both conditions are needed: at level 60 of 60 but with 3 of 4 limit breaks there is no
  // signature yet.
  bool isGrown = card && card->data && card->data->lv >= card->data->max_lv &&
                 card->data->limit_break >= card->limitbreak_max;
  if (isGrown)
    SetSign(card, false);
  else
    show(sign_base, false);
}

void View::SetSign(const Card& card, bool forced) {
  if (isSmall()) return;
  show(sign_base, card || forced);
  // A card without a group asks for "", which hides the image while its place stays visible.
  if (card) load(sign_image, signature, card->group ? card->group->sign : std::string());
}

// ---------------------------------------------------------------- hearts

void View::hartObj::setUp(int rank, int max, float rate) const {
  for (int i = 0; auto& heart : image) {
    if (heart) {
      heart->node().parent()->setActive(i < max);
      heart->setEnabled(true);
      // With rank 2, max 4 and rate 0.5, hearts 0 and 1 are full, 2 is half full, 3 is empty, and
      // holders from 4 on are hidden.
      heart->setFillAmount(i > rank ? 0 : i == rank ? rate : 1);
    }
    // Counts missing hearts too, so that the others keep their rank.
    ++i;
  }
}

void View::setStoryRankIcon(const Card& card) {
  if (!card || !story_rank.root || story_rank.image.empty()) return;
  story_rank.setUp(card->episode_rank(), card->episode_max_rank(), card->episode_point_rate());
  enableStoryRankIcon(isEnableStoryRankIcon);
}

void View::enableStoryRankIcon(bool on) {
  // Kept even without a card, so that the next SetCardData applies it. Going on with an empty slot
  // would bring back its attribute and level plates.
  isEnableStoryRankIcon = on;
  if (!hasCard) return;
  show(property_image_base, !on);
  showStars();
  show(level_base, !on);
  show(story_rank.root, on);
}

void View::showStars() {
  show(rarity_objects_base, !isEnableStoryRankIcon && !isEvo);
  show(evolution_objects_base, !isEnableStoryRankIcon && isEvo);
}

// ---------------------------------------------------------------- marks

View::Nodes View::make(Ref<Node>& part, Light kind) {
  // An empty result means that the part was there already or couldn't be made, so callers keep the
  // list they have. After a failure `part` is still null and the next call tries again.
  if (part || !partsList || !((*partsList).*kind)) return {};
  auto made = ((*partsList).*kind)->getObj(partsRoot);
  if (!made) return {};
  part = &made->node();
  return made->getObjList();
}

Ref<View::Node>& View::p_rarity_objects_base() {
  if (auto made = make(rarity_objects_base, &PartsList::rarityImage); !made.empty()) rarity_objects = made;
  return rarity_objects_base;
}

Ref<View::Node>& View::p_evolution_objects_base() {
  if (auto made = make(evolution_objects_base, &PartsList::evolutionImage); !made.empty())
    evolution_objects = made;
  return evolution_objects_base;
}

Ref<View::Node>& View::p_mask_object() {
  if (auto made = make(mask_object, &PartsList::maskObj); !made.empty())
    mask_text = made[0]->component<platform::Text>();
  return mask_object;
}

Ref<View::Node>& View::p_select_object() {
  make(select_object, &PartsList::select_base);
  return select_object;
}

void View::SetPhotoText(const Label& text, bool anim) {
  if (!isSmall()) return;
  bool has = text && !text->empty();
  if (has) {
    // Reached only when there is text, so removing a caption never makes the part just to hide it.
    if (auto made = make(editing_base, &PartsList::editingObj); !made.empty()) {
      editing_text = made[0]->component<platform::Text>();
      editing_anim = made[0]->component<platform::Animator>();
    }
    if (editing_text) editing_text->setText(*text);
  }
  show(editing_base, has);
  if (!has || !anim || !editing_anim) return;
  editing_anim->setEnabled(true);
  editing_anim->setTrigger("active");
}

void View::SetMask(bool enable, const Label& text) {
  MaskObjectBase(enable);
  if (!enable || !mask_object) return;
  // Siblings are drawn in order, the last on top, so the cover is moved to the end each time it is
  // shown.
  mask_object->setAsLast();
  if (text && mask_text) mask_text->setText(*text);
}

Ref<View::Node> View::EnableNewIcon(bool on) {
  if (!new_object) return {};
  // The badge is made once, below its holder; later calls only switch the holder.
  if (on && new_object->children().empty())
    QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_icon_new", {.root = new_object});
  new_object->setActive(on);
  return new_object;
}

void View::AddCardDetail(const Card& card) {
  if (!detailPress) detailPress = node().add<ButtonLongPress>();
  // Drops the listener of an earlier call, or one press would open a window for each. The press
  // opens the card given here, whatever SetCardData shows later. A picture chosen in that window
  // is set without a flashing attribute.
  detailPress->onLongPress.clear();
  detailPress->onLongPress.add(
      {this, [this, card] {
         Scenes::CardDetail::hooks().open(
             card, {.change_disp = {this, [this](const Card& changed) { SetCardData(changed); }}});
       }});
}

// ---------------------------------------------------------------- a slot that isn't open

void ViewLock::setUnlockText(int level) { txt->setText(platform::format(comment, level)); }

}  // namespace Vexa::Common::UI::CardImage
