/*
 * Applies a reward pack to the player's data and describes its prizes for the screen. add() first
 * brings the caches up to date, then wraps each prize record. What a prize looks like is worked
 * out anew at each call: look() chooses by type from the master data, and name(), text() and the
 * icon methods put the record's own words or a pack's picture before that. card(), item() and the
 * skill getters lead from the prize to what the player now has.
 */
#include "game/data/prize_data.h"

#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "game/data/cache.h"
#include "game/data/chara_data.h"
#include "game/data/context.h"
#include "game/data/hooks.h"
#include "platform/values/format.h"

using namespace HttpRequest;
using QRVFW::Server::GameDef;
using QRVFW::Server::IconDef;
using Vexa::Context;

namespace {

const Vexa::BaseDataManager& master() { return *Context::data().basedata(); }

std::string iconFile(int id, int sub) {
  auto icon = master().GetIconBase(id, sub);
  return icon ? icon->file : std::string();
}

}  // namespace

// Other types leave pp_icon and prizepack empty. A pack wraps its entries with this same
// constructor, so packs may hold packs.
PrizeData::PrizeData(const std::shared_ptr<SvPrize>& prize) : sv_data(prize) {
  if (type() != GameDef::PRIZE_TYPE_PRIZEPACK) return;
  pp_icon = prize->pp_icon;
  prizepack = Vexa::collect(prize->pack,
                            [](auto& entry) { return entry ? std::make_shared<PrizeData>(entry) : nullptr; });
}

PrizeData::List PrizeData::add(const platform::Shared<Util::SvRewardPack>& reward) {
  if (!reward) return {};
  // The caches come before the prizes, so that whoever gets the list can already reach the new
  // cards, items and skills through it.
  CardData::update(reward->card);
  ItemData::update(reward->item);
  LinkSkillData::update(reward->link_skill);
  CharaSkillData::update(reward->chara_skill);
  CharaData::update(reward->chara_lv_max);
  CharaData::update(reward->costume);
  // Called even when the reward has no cp, so whatever is set as this hook must cope with null.
  Vexa::dataHooks().addCp(reward->cp);
  return Vexa::collect(reward->prize,
                       [](auto& prize) { return prize ? std::make_shared<PrizeData>(prize) : nullptr; });
}

// ---------------------------------------------------------------- how it looks

PrizeData::Look PrizeData::look() const {
  auto& all = master();
  switch (type()) {
    case GameDef::PRIZE_TYPE_CARD:
      // Made from the master data, so it works for a card that the player doesn't have. The
      // picture goes by rarity: card 10 with rarity 3 gets the icon with sub 3.
      if (auto card = CardData::create(id()))
        return {card->name_full(), platform::format("{0}枚", num()),
                iconFile(IconDef::P_ICON_CARD, card->base_data->rarity)};
      // Without master data the count is still shown.
      return {{}, platform::format("{0}枚", num()), {}};
    case GameDef::PRIZE_TYPE_ITEM:
      if (auto item = all.GetItemData(id())) return {item->name, item->text, item->icon_s};
      break;
    case GameDef::PRIZE_TYPE_CP:
      return {all.GetMessage("CP_NAME"), all.GetMessage("CP_TEXT"), iconFile(IconDef::CP_S, id())};
    case GameDef::PRIZE_TYPE_PRIZEPACK: return {{}, {}, packIcon(&PrizeData::icon_s)};
    case GameDef::PRIZE_TYPE_CHAPTER: {
      auto chapter = all.GetChapterData(id());
      return {chapter ? chapter->name : "", {}, iconFile(IconDef::CHAPTER_S, 0)};
    }
    case GameDef::PRIZE_TYPE_LINKSKILL:
      if (auto skill = all.GetLinkSkillBase(id())) return {skill->name, skill->text, skill->icon};
      break;
    // The id is that of a pack, which joins an idol and a skill: 50 leads to idol 1 and skill 5.
    // The name needs both, text and picture just the skill.
    case GameDef::PRIZE_TYPE_CHARASKILL: {
      auto pack = all.GetCharaSkillPackBase(id());
      auto skill = pack ? all.GetCharaSkillBase(pack->skill) : nullptr;
      return {CharaSkillData::makeName(pack.get()), skill ? skill->text : "", skill ? skill->icon : ""};
    }
    case GameDef::PRIZE_TYPE_VOICE: {
      auto voice = all.GetVoiceBase(id());
      return {voice ? voice->name : "", {}, iconFile(IconDef::VOICE_S, 0)};
    }
    case GameDef::PRIZE_TYPE_STORY: {
      auto story = all.GetStoryData(id());
      return {story ? story->name : "", all.GetMessage("PRIZE_TYPE_9_TEXT"), iconFile(IconDef::STORY_S, 0)};
    }
    case GameDef::PRIZE_TYPE_CHARAPARA_MAX:
      // The id stands for a pair, and its param_id chooses the picture; words can come from the
      // record alone.
      if (auto pair = all.GetCharaParamPairData(id()))
        return {{}, {}, iconFile(IconDef::CHARAPARAMAX_S, pair->param_id)};
      break;
    case GameDef::PRIZE_TYPE_COSTUME: {
      auto costume = all.GetCharaCostumeBase(id());
      return {costume ? costume->name : "", all.GetMessage("PRIZE_TYPE_11_TEXT"),
              costume ? costume->icon : ""};
    }
    case GameDef::PRIZE_TYPE_RANK_ICON: {
      auto icon = all.GetRankingIconData(id());
      return {icon ? icon->name : "", all.GetMessage("PRIZE_TYPE_13_TEXT"), icon ? icon->file : ""};
    }
    case GameDef::PRIZE_TYPE_MINIGAME: {
      auto game = all.GetMinigameBase(id());
      // The picture belongs to the game's type, so games of one type share it.
      return {game ? game->name : "", all.GetMessage("PRIZE_TYPE_14_TEXT"),
              game ? iconFile(IconDef::MINIGAME_S, game->type) : ""};
    }
  }
  // Reached by types without a case and by ids that the master data lacks; all three parts are
  // then empty.
  return {};
}

std::string PrizeData::name() const { return sv_data->name.empty() ? look().name : sv_data->name; }
std::string PrizeData::text() const { return sv_data->text.empty() ? look().text : sv_data->text; }
std::string PrizeData::icon_s() const { return look().icon; }

// Only these three types have such a text. An item or card missing from the master data falls
// through to the empty one.
std::string PrizeData::gettext() const {
  if (type() == GameDef::PRIZE_TYPE_CP) return master().GetMessage("CP_GET_TEXT");
  if (type() == GameDef::PRIZE_TYPE_ITEM)
    if (auto item = master().GetItemData(id())) return item->get_text;
  if (type() == GameDef::PRIZE_TYPE_CARD)
    if (auto card = master().GetCardBase(id())) return card->get_text;
  return {};
}

std::string PrizeData::icon_m() const {
  // A card has a middle picture of its own, while its small one just shows the rarity.
  if (type() == GameDef::PRIZE_TYPE_CARD) return CardData::makeIconM(master().GetCardBase(id()).get());
  return type() == GameDef::PRIZE_TYPE_PRIZEPACK ? packIcon(&PrizeData::icon_m) : icon_s();
}

std::string PrizeData::icon_p() const {
  // All costumes share one picture here, unlike in icon_s(), which shows the costume's own.
  if (type() == GameDef::PRIZE_TYPE_COSTUME) return iconFile(IconDef::P_ICON_COSTUME, 0);
  return type() == GameDef::PRIZE_TYPE_PRIZEPACK ? packIcon(&PrizeData::icon_p) : icon_s();
}

// The caller passes its own method, so that the first entry is asked for the same size. If that
// entry is a pack too, the search goes on inside it; an empty pack ends it with an empty string.
std::string PrizeData::packIcon(std::string (PrizeData::*icon)() const) const {
  if (!pp_icon.empty()) return pp_icon;
  return prizepack.empty() ? std::string() : ((*prizepack.front()).*icon)();
}

// ---------------------------------------------------------------- what it has become

CardData::Ref PrizeData::card() const { return is_user_entity() ? CardData::getByBaseId(id()) : nullptr; }
ItemData::Ref PrizeData::item() const {
  // The record's item is the uniq_id of the stack, not the id in the master data: the prize with
  // id 1 may point to stack 900. 0 means no stack, and an expired one gives null as well.
  return is_user_entity() && sv_data->item != 0 ? ItemData::getByUniqId(sv_data->item) : nullptr;
}
LinkSkillData::Ref PrizeData::link_skill() const {
  return is_user_entity() && type() == GameDef::PRIZE_TYPE_LINKSKILL ? LinkSkillData::getByBaseId(id())
                                                                     : nullptr;
}
CharaSkillData::Ref PrizeData::chara_skill() const {
  // Looked up by pack, as the prize's id names the pack and not the skill.
  return is_user_entity() && type() == GameDef::PRIZE_TYPE_CHARASKILL ? CharaSkillData::getByPackId(id())
                                                                      : nullptr;
}
