/*
 * Answers the requests for the menu, the movie gallery, the support list and a new player's first
 * steps. The lists come from the HomeTable rules; where an entry needs a badge, it is set on a
 * copy, so the shared rules stay the same for the next player. The first steps write to the
 * Player: the birthday and the choice of an idol both record their progress through setFlag and
 * hand its change back in the reply. The name checks at the end stand outside the unnamed
 * namespace, so other code can use them too.
 */
#include "game/api/player/menu.h"

#include "platform/text/font.h"
#include "platform/values/strings.h"
#include "server/home/home.h"
#include "server/home/missions.h"
#include "server/home/names.h"
#include "server/home/styling.h"

// The menu, the gallery, and a player's first steps: tutorial flags, names, birthday and first idol.

namespace server {
namespace {

using namespace ::HttpRequest::Menu;
using namespace ::HttpRequest::Tutorial;
using Step = QRVFW::Server::TutorialFlagDef;

const PlayerAnswer<MenuRequest> kMenu([](const auto&, Player& player) {
  MenuResponse reply;
  reply.footer = player.footer();
  for (auto& entry : rules<HomeTable>().menu_list) {
    auto shown = copyOf(*entry);
    // An entry is recognised by the target of its action. The number on a badge counts goals that
    // are reached but not yet collected, so it goes down as prizes are taken.
    if (shown->act->target == "Mission") shown->num_badge = countCleared(missions(player));
    if (shown->act->target == "Achievement") shown->num_badge = countCleared(achievements(player));
    if (shown->act->target == "Styling") shown->is_badge = canStyleRise(player);
    reply.menu_list.push_back(shown);
  }
  return reply;
});

const PlayerAnswer<GalleryRequest> kGallery([](const auto&, Player& player) {
  GalleryResponse reply;
  reply.footer = player.footer();
  for (auto& movie : rules<HomeTable>().gallery_list) {
    reply.gallery_list.push_back(copyOf(*movie));
    // A movie keeps its badge until kMovie has noted it once. The count is over all time, so the
    // badge doesn't return the next day.
    reply.gallery_list.back()->is_badge = player.noted("movie", Range::Total, movie->id) == 0;
  }
  return reply;
});
const PlayerAnswer<GallerySelectRequest> kMovie([](const auto& asked, Player& player) {
  // The id is checked first, so that no count is kept for a movie that isn't in the gallery.
  if (!find(rules<HomeTable>().gallery_list, asked.id)) throw Refused{Code::DATA_NOT_EXIST};
  player.note("movie", 1, asked.id);
  return GallerySelectResponse();
});

const PlayerAnswer<SupportRequest> kSupport([](const auto&, Player&) {
  SupportResponse reply;
  reply.support_list = rules<HomeTable>().support_list;
  return reply;
});

// ---------------------------------------------------------------- the first steps

const PlayerAnswer<TutorialStatusRequest> kStatus([](const auto&, Player& player) {
  TutorialStatusResponse reply;
  reply.flag_list = player.flags;
  return reply;
});

// The change, as replies tell it; empty when there is none.
Records<SvTutorialFlag> setFlag(Player& player, int id, int value) {
  Records<SvTutorialFlag> changed(0);
  auto flag = std::ranges::find(player.flags, id, [](auto& flag) { return flag->id; });
  if (flag == player.flags.end()) {
    // A flag not seen before starts at 0. Setting it to 0 therefore stores it but reports no
    // change, while setting it to 1 does.
    player.flags.push_back(copyOf(SvTutorialFlag{id, 0}));
    // push_back can move the storage, which would leave the old iterator dangling, so it is taken
    // anew.
    flag = player.flags.end() - 1;
  }
  // std::exchange writes the new value and returns the old one: the flag is set in either case,
  // but only a real change goes into the list.
  if (std::exchange((*flag)->val, value) != value) changed.push_back(copyOf(**flag));
  return changed;
}

const PlayerAnswer<SetTutorialFlagRequest> kSetFlag([](const auto& asked, Player& player) {
  // setFlag creates an entry for whatever id it is given, so zero and negative ids have to be
  // stopped here.
  if (asked.flag_id <= 0) throw Refused{Code::ILLEGAL_ARGUMENT};
  setFlag(player, asked.flag_id, asked.flag_val);
  return SetTutorialFlagResponse();
});

const PlayerAnswer<RegistUserInfoRequest> kNames([](const auto& asked, Player& player) {
  setNames(player.user, asked);
  return RegistUserInfoResponse();
});

// Once only. 0 and 0 leaves it for later.
const PlayerAnswer<RegistUserBirthdayRequest> kBirthday([](const auto& asked, Player& player) {
  // With 0 and 0 this block is skipped, yet the name entry step below is still marked as done.
  if (asked.birth_month != 0 || asked.birth_date != 0) {
    // 2000 is a leap year, so 29 February can be registered.
    platform::DateTime day{2000, asked.birth_month, asked.birth_date};
    // Turning the day into milliseconds and back finds days that a month doesn't have: what comes
    // back is a real date, so it can't equal 30 February. The ranges are tested first, so the
    // conversion only gets months of 1 to 12 and days of 1 to 31.
    bool exists = asked.birth_month >= 1 && asked.birth_month <= 12 && asked.birth_date >= 1 &&
                  asked.birth_date <= 31 && platform::dateTime(platform::unixMilliseconds(day)) == day;
    // A stored month other than 0 means that there is a birthday already.
    if (!exists || player.birth_month != 0)
      throw Refused{Code::USER_BIRTHDAY_INVALID, "誕生日を登録できませんでした。"};
    player.birth_month = asked.birth_month;
    player.birth_date = asked.birth_date;
  }
  RegistUserBirthdayResponse reply;
  reply.tuto_up = setFlag(player, Step::STEP_NAMEENTRY, 1);
  return reply;
});

// The photo that comes with the choice of an idol.
const Card::SvCardBase* welcomeCard(int idol) {
  // The order is one of preference, not of rank: an idol with cards of R3 and R5 gets the R3 one.
  // Within a rarity the first card of the master data wins, so kChoice and kChosen arrive at the
  // same card. Null means that no card fits the id.
  for (int rarity :
       {GameDef::RARITY_R4, GameDef::RARITY_R3, GameDef::RARITY_R5, GameDef::RARITY_R2, GameDef::RARITY_R1})
    for (auto& card : master().Card)
      if (card->group_id == idol && card->rarity == rarity) return card.get();
  return nullptr;
}

const PlayerAnswer<CharaSelectInfoRequest> kChoice([](const auto&, Player&) {
  CharaSelectInfoResponse reply;
  for (auto& unit : master().Unit) {
    if (unit->is_npc) continue;
    auto offered = std::make_shared<Chara::SvCharaUnitSelect>();
    offered->unit_id = unit->id;
    // An idol without a welcome card is left out, since kChosen would refuse her.
    for (auto& idol : master().Character)
      if (auto* card = idol->unit_id == unit->id ? welcomeCard(idol->id) : nullptr)
        offered->list.push_back(copyOf(Chara::SvCharaSelect{idol->id, card->id, card->text}));
    reply.unit_list.push_back(offered);
  }
  return reply;
});

// It comes first in her deck, and shows there.
void putIntoDeck(Player& player, int idol, int photo) {
  for (auto& decks : player.decks)
    for (auto& deck : decks->deck_list) {
      if (decks->chara_id != idol || !deck->is_main) continue;
      auto& photos = deck->card_id_list;
      // Taken out of its old place first, or the photo could be in the deck twice after the
      // insert.
      erase_if(photos, [&](int id) { return id == photo; });
      photos.insert(photos.begin(), photo);
      // The insert made the deck longer by one if the photo wasn't in it. Cutting it to the
      // player's deck size drops the last photo.
      photos.resize(player.user.deck_card);
    }
}

const PlayerAnswer<CharaSelectRequest> kChosen([](const auto& asked, Player& player) {
  auto* card = welcomeCard(asked.chara_id);
  if (!card || player.is_chara_selected)
    throw Refused{Code::ILLEGAL_ARGUMENT, "アイドルを選択できませんでした。"};
  player.is_chara_selected = true;
  Util::SvRewardPack pack;
  // Has to come before player.card below, which looks the new card up for the reply.
  player.give(pack, prizeOf(GameDef::PRIZE_TYPE_CARD, card->id, 1), AddCauseDef::TUTORIAL_CHARA_SELECT);
  putIntoDeck(player, asked.chara_id, card->id);
  // From now on she greets on the home screen.
  player.select_card.insert(player.select_card.begin(), copyOf(User::SvSelectCard{card->id, 0}));
  // Together with the insert this keeps the length of the list: the new photo goes to the front
  // and the last entry drops out.
  player.select_card.pop_back();
  CharaSelectResponse reply;
  reply.add_card.push_back(copyOf(*player.card(card->id)));
  reply.tuto_up = setFlag(player, Step::STEP_CHARASELECT_1, 1);
  return reply;
});

struct NameTable {
  static constexpr const char* kFile = "names";
  FIELDS(longest, longest_profile, ng_words)
  int longest = 0, longest_profile = 0;
  // Compared with text in lower case, so a word with capitals in this list would not match.
  Array<std::string> ng_words;
};

// Throws Refused with the caller's code at the first rule that fails: characters the font lacks,
// then a banned word, then the length.
void check(const std::string& text, int longest, int code) {
  if (!platform::Font::regular().hasAll(text))
    throw Refused{code, "絵文字など、使用できない\n文字が含まれています。"};
  std::string lower = platform::lowerCase(text);
  for (const std::string& word : rules<NameTable>().ng_words)
    if (lower.find(word) != std::string::npos) throw Refused{code, "使用できない言葉が含まれています。"};
  // Counts characters, not bytes. In UTF-8 each further byte of a character has the form 10xxxxxx,
  // so only bytes that don't match it start one: 「あい」 has six bytes but counts as 2.
  auto isStart = [](char byte) { return (byte & 0xC0) != 0x80; };
  if (std::ranges::count_if(text, isStart) > longest) throw Refused{code, "長すぎます。"};
}

}  // namespace

bool isBlank(const std::string& name) { return platform::Font::regular().isBlank(name); }
// The line break is tested here and not in check, because checkProfile shares check and has no
// such rule of its own.
void checkName(const std::string& name, int code) {
  if (name.find('\n') != std::string::npos) throw Refused{code, "名前は1行で入力してください。"};
  check(name, rules<NameTable>().longest, code);
}
void checkProfile(const std::string& text) {
  check(text, rules<NameTable>().longest_profile, Code::MAKE_USER_PROFILE_NG_WORD);
}

}  // namespace server
