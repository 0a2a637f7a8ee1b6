/*
 * Turns a prize into changes of the player and a record of them in a reward pack. `Player::give`
 * is the centre: it keeps a place in pack.prize, lets the prize's type choose what to do, and
 * fills the place at the end. The helpers change the player and note old and new values in the
 * pack's own lists, and some call `give` again for coins or materials that come along. `send`
 * gives nothing yet; it only puts the prize among the presents, which `waitingPresents` filters by
 * their limit.
 */
#include "platform/values/format.h"
#include "server/home/growth.h"
#include "server/home/player.h"
#include "server/play/stage.h"

// How prizes become a player's own.

namespace server {
namespace {

using Pack = Util::SvRewardPack;
using Prize = Util::SvPrize;

// Stacks are told apart by id and limit together, so the same item with another limit gets a stack
// of its own. A new stack starts at 0, which makes the reported old number right without a special
// case: 5 and a prize of 3 gives 8 with old 5, a first prize of 3 gives 3 with old 0.
void giveItem(Player& player, Pack& pack, Prize& prize) {
  auto stack = std::ranges::find_if(
      player.items, [&](auto& stack) { return stack->id == prize.id && stack->limit == prize.limit; });
  if (stack == player.items.end()) {
    player.items.push_back(copyOf(Item::SvItem{++player.last_id, prize.id, 0, prize.limit}));
    // push_back may move the list's storage, so the iterator is taken anew.
    stack = player.items.end() - 1;
  }
  int old = std::exchange((*stack)->num, (*stack)->num + prize.num);
  // `prize` is the caller's copy, which goes into pack.prize afterwards, so the stack's id reaches
  // the pack that way.
  prize.item = (*stack)->uniq_id;
  pack.item.push_back(copyOf(Item::SvItemGet{copyOf(**stack), old}));
}

// A second one adds to the limit break, and pays a bonus that names the card.
void giveCard(Player& player, Pack& pack, const Prize& prize) {
  auto* base = find(master().Card, prize.id);
  // An id that the master data doesn't have gives nothing.
  if (!base) return;
  Card::SvCard* card = player.card(prize.id);
  bool isNew = !card;
  if (isNew) {
    player.cards.push_back(std::make_shared<Card::SvCard>());
    card = player.cards.back().get();
    card->base_id = prize.id;
    card->lv = 1;
    player.mark("card", prize.id);
    player.mark("album", prize.id, 0);
    auto* group = find(master().CharacterGroup, base->group_id);
    for (int idol : group ? group->list : Array<int>()) player.note("photo", 1, idol);
  }
  auto got = std::make_shared<Card::SvCardPrize>();
  // Has to be read before the next line raises it.
  got->old_limit_break = card->limit_break;
  // The first copy leaves the limit break alone, and further ones stop at the rarity's maximum.
  // The level cap depends on it, so it is worked out again right after.
  if (!isNew) card->limit_break = std::min(card->limit_break + 1, cardLimitBreakMax(base->rarity));
  card->max_lv = cardLvMax(base->rarity, card->limit_break);
  ++card->num;
  // Copied once every change is made, so the pack shows the card as it is now, beside its old
  // limit break.
  static_cast<Card::SvCard&>(*got) = *card;
  pack.card.push_back(got);
  if (isNew) return;

  // Paid for every further copy, even when the limit break is already at its maximum. These are
  // items, so the nested `give` doesn't come back here.
  for (auto& bonus : rules<Growth>().duplicate) {
    if (bonus->rarity != base->rarity) continue;
    for (auto [item, num] : {std::pair(ItemDef::GOLD, bonus->gold),
                             {ItemDef::CARD_MERGE_POINT, bonus->point},
                             {ItemDef::EVOLUTION_ITEM_CMN_R5, bonus->material}}) {
      Prize paid = prizeOf(GameDef::PRIZE_TYPE_ITEM, item, num);
      paid.cause_a = prize.id;
      if (num > 0) player.give(pack, paid, AddCauseDef::LIMITBREAK_RESOURCE);
    }
  }
}

// A skill that the player has rises by one level; beyond the highest it is worth coins.
template <class Gets, class Skills, class Skill>
void giveSkill(Player& player, Pack& pack, Gets& gets, Skills& skills, const Skill& fresh,
               const std::function<int(int lv)>& needed) {
  // The template serves both kinds of skill: where the type has a chara_id, the same skill of
  // another idol is a different one.
  auto known = std::ranges::find_if(skills, [&](auto& skill) {
    if constexpr (requires { skill->chara_id; })
      if (skill->chara_id != fresh.chara_id) return false;
    return skill->id == fresh.id;
  });
  bool isNew = known == skills.end();
  // A new skill is stored as it came and then takes the same rise as a known one, starting from
  // the level in `fresh`.
  if (isNew) {
    skills.push_back(copyOf(fresh));
    known = skills.end() - 1;
  }
  Skill& skill = **known;
  auto& get = *gets.emplace_back(std::make_shared<typename Gets::value_type::element_type>());
  // The values before the rise; `get.skill` below holds those after it.
  static_cast<Util::SvLvExpUp&>(get) = {skill.lv, skill.exp, skill.max_exp, 0};
  if (skill.lv < skill.max_lv)
    ++skill.lv;
  else
    player.give(pack, prizeOf(GameDef::PRIZE_TYPE_ITEM, ItemDef::GOLD, rules<Growth>().skill.over_gold),
                AddCauseDef::LINKSKILL_OVERLV);
  // Asked with the level just reached, since it is what the next one takes. 0 at the top, where
  // there is no next one.
  skill.max_exp = skill.lv < skill.max_lv ? needed(skill.lv) : 0;
  get.skill = copyOf(skill);
}

void giveCostume(Player& player, Pack& pack, const Prize& prize) {
  auto* costume = find(master().CharacterCostume, prize.id);
  auto* idol = costume ? player.chara(costume->character_id) : nullptr;
  // Nothing happens for an unknown costume, an idol that the player lacks or a costume already
  // owned; there is no payment instead.
  if (!idol || player.owns(GameDef::PRIZE_TYPE_COSTUME, prize.id)) return;
  idol->style->costume_list.push_back(copyOf(Chara::SvCostume{prize.id}));
  pack.costume.push_back(copyOf(Chara::SvCostumeGet{prize.id, idol->id}));
  player.mark("costume", idol->id, prize.id);
}

}  // namespace

Prize prizeOf(int type, int id, int num) {
  Prize prize;
  prize.type = type;
  prize.id = id;
  prize.num = num;
  return prize;
}

void Player::raiseParamMax(Pack& pack, int id, int type, int levels) {
  auto* idol = chara(id);
  // `type` counts from 1, so type 1 is param[0]; anything outside the list is ignored.
  if (!idol || type < 1 || type > static_cast<int>(idol->param.size())) return;
  auto& param = *idol->param[type - 1];
  int old = std::exchange(param.max_lv, param.max_lv + levels);
  pack.chara_lv_max.push_back(copyOf(Chara::SvCharaParamMaxLvUp{id, type, old, param.max_lv}));
  train(id, type, 0);  // there is a next level again
}

// Cards, items, link skills and costumes are looked up where they are kept. Everything else is a
// pair of type and id in `owned`, the list that `give` fills in its default case.
bool Player::owns(int type, int id) const {
  auto has = [&](auto& list) {
    return std::ranges::find(list, id, [](auto& one) { return one->id; }) != list.end();
  };
  switch (type) {
    case GameDef::PRIZE_TYPE_CARD: return card(id);
    case GameDef::PRIZE_TYPE_ITEM: return count(id) > 0;
    case GameDef::PRIZE_TYPE_LINKSKILL: return has(link_skills);
    case GameDef::PRIZE_TYPE_COSTUME:
      return std::ranges::any_of(charas, [&](auto& idol) { return has(idol->style->costume_list); });
    default: return std::ranges::any_of(owned, [&](auto& one) { return one->k == type && one->v == id; });
  }
}

void Player::give(Pack& pack, const Prize& given, int cause) {
  Prize prize = given;
  prize.cause = cause;
  // An index and not a reference, because nested calls push to the same list and may move it.
  std::size_t place = pack.prize.size();
  pack.prize.push_back(nullptr);  // before what comes with it
  switch (prize.type) {
    case GameDef::PRIZE_TYPE_CARD:
      for (int i = 0; i < prize.num; ++i) giveCard(*this, pack, prize);
      break;
    case GameDef::PRIZE_TYPE_ITEM: giveItem(*this, pack, prize); break;
    case GameDef::PRIZE_TYPE_CP:
      user.cp->free += prize.num;
      // The whole balance and not the gain, so after several such prizes the pack has the latest
      // one.
      pack.cp = copyOf(*user.cp);
      break;
    case GameDef::PRIZE_TYPE_PRIZEPACK: {
      for (auto& one : prize.pack) {
        Prize inner;
        // The contents have only the core fields; the cause is passed on to each.
        static_cast<Util::SvPrizeCore&>(inner) = *one;
        give(pack, inner, cause);
      }
      // Drops only the lines of the contents from pack.prize. With place 2 and three plain
      // contents the list has grown to 6 and is cut to 3, while their items and cards stay in the
      // pack's other lists.
      pack.prize.resize(place + 1);  // it's shown as one
      break;
    }
    case GameDef::PRIZE_TYPE_LINKSKILL:
      if (auto* base = find(master().LinkSkill, prize.id)) {
        Chara::SvCharaLinkSkill skill;
        skill.id = base->id;
        skill.max_lv = base->max_lv;
        // Must come before giveSkill, after which the player owns it and it would no longer count
        // as new.
        if (!owns(prize.type, prize.id)) mark("link skill", base->id);
        giveSkill(*this, pack, pack.link_skill, link_skills, skill,
                  [](int) { return rules<StageRules>().appeals; });
      }
      break;
    case GameDef::PRIZE_TYPE_CHARASKILL:
      // The prize's id names a pair of skill and idol, not the skill itself.
      if (auto* both = find(master().CharacterSkillPack, prize.id))
        if (auto* base = find(master().CharacterSkill, both->skill)) {
          Chara::SvCharaSkill skill;
          skill.id = base->id;
          skill.chara_id = both->chara;
          skill.max_lv = base->max_lv;
          giveSkill(*this, pack, pack.chara_skill, skills, skill, [](int lv) {
            const Growth::Skill& rule = rules<Growth>().skill;
            // Grows evenly with the level: with exp 100 and exp_step 50, level 1 needs 100 and
            // level 3 needs 200.
            return rule.exp + rule.exp_step * (lv - 1);
          });
        }
      break;
    case GameDef::PRIZE_TYPE_CHARAPARA_MAX:
      if (auto* pair = find(master().CharacterParamPair, prize.id))
        raiseParamMax(pack, pair->chara_id, pair->param_id, prize.num);
      break;
    case GameDef::PRIZE_TYPE_COSTUME: giveCostume(*this, pack, prize); break;
    default:
      // Kept once. A repeated one changes nothing, but is still listed in pack.prize below.
      if (owns(prize.type, prize.id)) break;
      owned.push_back(copyOf(Util::SvKV_IntInt{prize.type, prize.id}));
      if (prize.type == GameDef::PRIZE_TYPE_VOICE) mark("voice", prize.id);
      if (prize.type == GameDef::PRIZE_TYPE_CHAPTER)
        pack.open_chapter.push_back(copyOf(Adv::SvAdvOpenChapter{prize.id}));
  }
  // Last, since giveItem writes to `prize`.
  pack.prize[place] = copyOf(prize);
}

void Player::give(Pack& pack, const Records<Prize>& prizes, int cause) {
  for (auto& prize : prizes) give(pack, *prize, cause);
}

// The newest goes first. Its id comes from the same counter as the item stacks' ids, so the two
// never share one.
void Player::send(const Prize& prize, int cause, std::string text) {
  auto present = std::make_shared<Util::SvPresent>();
  static_cast<Prize&>(*present) = prize;
  present->cause = cause;
  present->present_id = ++last_id;
  present->get_time = now();
  present->present_limit = now() + kPresentDays * kDay;
  present->present_text = std::move(text);
  presents.insert(presents.begin(), present);
}
// A limit of 0 or less means none; a limit equal to now has already passed. Presents that ran out
// are left out of the result but stay in the player's list.
Records<Util::SvPresent> Player::waitingPresents() const {
  Records<Util::SvPresent> waiting(0);
  for (auto& present : presents)
    if (present->present_limit <= 0 || present->present_limit > now()) waiting.push_back(present);
  return waiting;
}

}  // namespace server
