/*
 * Answers the requests about idols' styles and costumes; each handler is a constant object that
 * takes the request and the player. The style screens share one path: the worn styles are gathered
 * from the idols, compared with the master rows of their present and next level, and marked where
 * gold and ingredients suffice. Enhancing checks the request first, then takes the payment, raises
 * the level and hands out what the next row adds. Both requests that dress an idol go through one
 * check before she changes.
 */
#include "game/api/player/styling.h"

#include "game/api/records/parameters.h"
#include "server/home/styling.h"

// Styles, which raise the level caps of an idol's parameters, and costumes.

namespace server {
namespace {

using namespace ::HttpRequest::Chara;

// Null means that the style has no such level, which callers read as the end of its levels.
const SvCharaStyleBase* styleAt(int id, int level) {
  for (auto& style : master().CharacterStyle)
    if (style->id == id && style->level == level) return style.get();
  return nullptr;
}

auto equipped(const SvChara& idol) {
  // These are the idol's own records, shared and not copied, so a level raised through one of them
  // shows on the idol.
  std::vector<std::shared_ptr<SvEquipInfo>> styles;
  for (auto& style : {idol.style->style1, idol.style->style2, idol.style->style3})
    if (style) styles.push_back(style);
  return styles;
}

// The row of a style's present level tells what the next one costs.
std::shared_ptr<SvCharaStyle> shown(const Player& player, const SvChara& idol, const SvEquipInfo& style) {
  auto* base = styleAt(style.id, style.level);
  auto* next = styleAt(style.id, style.level + 1);
  auto shown = std::make_shared<SvCharaStyle>();
  shown->id = style.id;
  shown->level = style.level;
  shown->max_level = style.max_level;
  shown->chara_id = idol.id;
  shown->type = style.type;
  shown->recipe_list.clear();
  if (base) shown->name = base->name;
  shown->lv_max = !base || !next;
  // Past this point both rows exist, which the price below relies on. A style whose present row is
  // unknown leaves here as if it were at its highest level.
  if (shown->lv_max) return shown;

  shown->next_level = next->level;
  shown->next_name = next->name;
  shown->lv_up = player.count(ItemDef::GOLD) >= base->coin;
  if (auto* recipe = find(master().Recipe, base->recipe_id))
    for (auto& need : recipe->list) {
      int has = player.count(need->k);
      shown->recipe_list.push_back(copyOf(SvCharaStyleRecipe{need->k, need->v, has}));
      // Gold alone is not enough: with the price in hand but 2 of 3 needed pieces, lv_up turns
      // false, and later pieces cannot bring it back.
      shown->lv_up &= has >= need->v;
    }
  return shown;
}

Records<SvCharaStyle> styles(const Player& player) {
  Records<SvCharaStyle> list(0);
  for (auto& idol : player.charas)
    for (auto& style : equipped(*idol)) list.push_back(shown(player, *idol, *style));
  return list;
}
// Marks those that can rise now.
Records<SvStyleBadge> badges(const Records<SvCharaStyle>& styles) {
  Records<SvStyleBadge> list(0);
  for (auto& style : styles)
    if (style->lv_up) list.push_back(copyOf(SvStyleBadge{style->chara_id, style->id}));
  return list;
}

const PlayerAnswer<StyleTopRequest> kTop([](const auto&, Player& player) {
  StyleTopResponse reply;
  reply.footer = player.footer();
  // The mark is for the styles here, so new clothes have another one.
  reply.footer->equip->is_new = std::exchange(reply.footer->equip->is_badge, canStyleRise(player));
  return reply;
});
template <class Reply>
Reply showStyles(Player& player) {
  Reply reply;
  reply.style_list = styles(player);
  reply.badge_list = badges(reply.style_list);
  reply.footer = player.footer();
  return reply;
}
const PlayerAnswer<StyleEquipInfoRequest> kEquip([](const auto&, Player& player) {
  return showStyles<StyleEquipInfoResponse>(player);
});
const PlayerAnswer<StyleMergeRequest> kMerge([](const auto&, Player& player) {
  return showStyles<StyleMergeResponse>(player);
});
const PlayerAnswer<StyleListRequest> kList([](const auto&, Player& player) {
  StyleListResponse reply;
  reply.style_list.clear();
  for (auto& idol : player.charas)
    for (auto& style : equipped(*idol))
      reply.style_list.push_back(
          copyOf(SvCharaStyleList{style->id, style->level, style->max_level, style->type}));
  return reply;
});

const PlayerAnswer<StyleMergeExecRequest> kEnhance([](const auto& asked, Player& player) {
  SvChara* idol = nullptr;
  std::shared_ptr<SvEquipInfo> style;
  // idol and style are set together, so testing idol below covers style as well.
  for (auto& one : player.charas)
    for (auto& worn : equipped(*one))
      if (worn->id == asked.style_id) idol = one.get(), style = worn;
  auto* base = styleAt(asked.style_id, asked.level);
  auto* next = base ? styleAt(asked.style_id, asked.level + 1) : nullptr;
  // The request names the level it starts from. Once a style went from 1 to 2, the same request
  // sent again still says 1 and is refused instead of being charged for another level. This has to
  // stay ahead of the first payment.
  if (!idol || style->level != asked.level || !next)
    throw Refused{Code::ILLEGAL_ARGUMENT, "このスタイルは強化できません。"};

  StyleMergeExecResponse reply;
  reply.item = player.pay(ItemDef::GOLD, base->coin);
  if (auto* recipe = find(master().Recipe, base->recipe_id))
    for (auto& need : recipe->list)
      for (auto& stack : player.pay(need->k, need->v)) reply.item.push_back(stack);

  ++style->level;
  Util::SvRewardPack pack;
  // Only the difference between the rows is granted: 10 before and 15 after raise the cap by 5.
  // Parameter types count from 1, the arrays from 0.
  auto before = raisesOf(*base), after = raisesOf(*next);
  for (int type = 1; type <= kParameters; ++type)
    if (int more = after[type - 1] - before[type - 1]; more > 0)
      player.raiseParamMax(pack, idol->id, type, more);
  if (next->costume_id != 0)
    player.give(pack, prizeOf(GameDef::PRIZE_TYPE_COSTUME, next->costume_id, 1), AddCauseDef::NONE);
  player.note("style");
  reply.chara = copyOf(*idol);
  // Built anew, since the gold and pieces just spent may be what another style needed.
  reply.badge_list = badges(styles(player));
  return reply;
});

// ---------------------------------------------------------------- costumes

const PlayerAnswer<CharaCostumeRequest> kWardrobe([](const auto&, Player& player) {
  CharaCostumeResponse reply;
  reply.badge_costume_list.clear();
  reply.badge_chara_list.clear();
  for (auto& mark : player.seeMarks("costume")) {
    reply.badge_costume_list.push_back(copyOf(SvCostumeTopCosBadge{mark.id, mark.sub}));
    // An idol with several new costumes gets a single mark, while each costume keeps its own.
    auto isHers = [&](auto& badge) { return badge->chara_id == mark.id; };
    if (std::ranges::none_of(reply.badge_chara_list, isHers))
      reply.badge_chara_list.push_back(copyOf(SvCostumeTopCharaBadge{mark.id}));
  }
  reply.footer = player.footer();
  return reply;
});

// 0 takes the costume off.
void wear(Player& player, int chara, int costume) {
  auto* idol = player.chara(chara);
  // Reads idol without a check, so it may run only after the null test, as the order in the
  // condition below ensures.
  auto hasIt = [&] {
    auto& list = idol->style->costume_list;
    return std::ranges::find(list, costume, [](auto& one) { return one->id; }) != list.end();
  };
  if (!idol || (costume != 0 && !hasIt())) throw Refused{Code::ILLEGAL_ARGUMENT, "この衣装は着られません。"};
  idol->style->equip_costume_id = costume;
  player.note("costume");
}
const PlayerAnswer<CharaCostumeEditRequest> kWear([](const auto& asked, Player& player) {
  wear(player, asked.chara_id, asked.costume_id);
  CharaCostumeEditResponse reply;
  // wear() has thrown by now if there is no such idol.
  reply.chara_list.push_back(copyOf(*player.chara(asked.chara_id)));
  return reply;
});
const PlayerAnswer<CharaCostumeSelectRequest> kSelect([](const auto& asked, Player& player) {
  wear(player, asked.chara_id, asked.costume_id);
  return CharaCostumeSelectResponse();
});

}  // namespace

bool canStyleRise(const Player& player) { return !badges(styles(player)).empty(); }

}  // namespace server
