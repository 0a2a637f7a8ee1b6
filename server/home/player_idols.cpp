/*
 * Answers the requests about idols and units, with their skills, titles and voices, and works out
 * which badges to light. Badges come from three sources: the marks on the player, photo stories
 * with news, and cleared achievements. newsOf only reads the marks, so the pages that use it leave
 * an idol's badges lit. Opening an idol's link skills or voices removes the marks that the reply
 * reports.
 */
#include "game/api/player/idol_info.h"
#include "server/home/missions.h"
#include "server/home/stories.h"

// The player's idols and units, their titles and voices.

namespace server {
namespace {

using namespace ::HttpRequest::Chara;

const PlayerAnswer<CharacterListRequest> kIdols([](const auto&, Player& player) {
  CharacterListResponse reply;
  reply.chara_list = player.charas;
  reply.chara_skill_list = player.skills;
  reply.link_skill_list = player.link_skills;
  return reply;
});

// What is new about an idol; without one (0), about any.
CharaInfoResponse newsOf(const Player& player, int asked) {
  auto isMeant = [&](int idol) { return asked == 0 || idol == asked; };
  CharaInfoResponse news;
  for (auto& mark : player.marks) {
    // The mark names a voice, and the voice's master record names the idol. A mark whose voice
    // isn't in the table lights nothing.
    if (mark.where == "voice")
      if (auto* voice = find(master().Voice, mark.id)) news.is_badge_voice |= isMeant(voice->chara);
    if (mark.where == "link skill")
      if (auto* skill = find(master().LinkSkill, mark.id))
        for (int idol : {skill->chara1, skill->chara2, skill->chara3, skill->chara4, skill->chara5})
          news.is_badge_linkskill |= idol != 0 && isMeant(idol);
  }
  for (auto& idol : player.charas) news.is_badge_story |= isMeant(idol->id) && hasPhotoNews(player, idol->id);
  return news;
}

// The tab matters because goal.chara is an idol's id only there; under the unit tab it is the
// unit's id plus 100.
bool isWonByIdol(const Goal& goal) {
  return goal.state == GameDef::MISSION_STATE_CLEARED &&
         goal.tab == QRVFW::Server::MissionTabDef::RECODE_CHARA;
}

const PlayerAnswer<CharaInfoRequest> kInfo([](const auto& asked, Player& player) {
  CharaInfoResponse reply = newsOf(player, asked.base_id);
  reply.foot = player.footer();
  // newsOf leaves the achievements out, so their badge is added here. A base_id of 0 again stands
  // for any idol.
  for (auto& goal : achievements(player))
    reply.is_badge_recode |= isWonByIdol(goal) && (asked.base_id == 0 || goal.chara == asked.base_id);
  return reply;
});

const PlayerAnswer<CharaUnitListRequest> kUnits([](const auto&, Player& player) {
  using Tab = QRVFW::Server::MissionTabDef;
  player.seeMarks("idol tab");
  CharaUnitListResponse reply;
  reply.foot = player.footer();
  reply.recode_badge_list.clear();
  reply.story_badge_list.clear();
  reply.chara_badge_list.clear();
  // Adds a badge unless the list already has one with the same id, so an idol with two cleared
  // goals and a new voice still gets a single badge. The member pointer says which field is the
  // id, which lets one lambda serve both kinds of badge.
  auto add = [](auto& list, auto badge, auto id) {
    if (std::ranges::none_of(list, [&](auto& old) { return (*old).*id == badge.*id; }))
      list.push_back(copyOf(badge));
  };
  for (auto& goal : achievements(player)) {
    if (goal.state != GameDef::MISSION_STATE_CLEARED) continue;
    // Unit goals carry the unit's id plus 100, so 103 becomes unit 3.
    if (goal.tab == Tab::RECODE_UNIT)
      add(reply.recode_badge_list, SvUnitBadge{goal.chara - 100}, &SvUnitBadge::unit_id);
    if (isWonByIdol(goal)) add(reply.chara_badge_list, SvCharaBadge{goal.chara}, &SvCharaBadge::chara_id);
  }
  // Whatever lights the footer's badge, or one on an idol's page, leads to somebody here.
  for (auto& idol : player.charas) {
    auto news = newsOf(player, idol->id);
    // is_badge_recode needs no test: newsOf never sets it, and the loop above has already covered
    // the achievements.
    if (news.is_badge_voice || news.is_badge_linkskill || news.is_badge_story)
      add(reply.chara_badge_list, SvCharaBadge{idol->id}, &SvCharaBadge::chara_id);
  }
  for (auto& unit : master().Unit)
    if (hasNews(player, &StoryRule::unit, unit->id))
      reply.story_badge_list.push_back(copyOf(SvUnitBadge{unit->id}));
  return reply;
});

const PlayerAnswer<CharaAwardListRequest> kAwards([](const auto& asked, Player& player) {
  CharaAwardListResponse reply;
  reply.list = awards(player, asked.chara_id);
  return reply;
});
const PlayerAnswer<UnitAwardListRequest> kUnitAwards([](const auto& asked, Player& player) {
  UnitAwardListResponse reply;
  // Titles of units are filed under the id plus 100, so unit 3 asks for 103. The clamp keeps a
  // negative id from landing among the idols' numbers and a huge one from overflowing.
  reply.list = awards(player, std::clamp(asked.unit_id, 0, 1000) + 100);
  return reply;
});

const PlayerAnswer<CharaLinkSkillRequest> kLinkSkills([](const auto& asked, Player& player) {
  CharaLinkSkillResponse reply;
  reply.badge_list.clear();
  Array<Mark> others;
  // Sorts the marks in two: those of this idol's link skills go into the reply, and everything
  // else, marks of other kinds included, is kept.
  for (auto& mark : player.marks) {
    auto* skill = mark.where == "link skill" ? find(master().LinkSkill, mark.id) : nullptr;
    bool isHers = false;
    if (skill)
      for (int idol : {skill->chara1, skill->chara2, skill->chara3, skill->chara4, skill->chara5})
        isHers |= idol == asked.chara_id;
    if (isHers)
      reply.badge_list.push_back(mark.id);
    else
      others.push_back(mark);
  }
  // A skill has one mark for all its idols, so seeing it on one idol's page clears it for the
  // others as well.
  player.marks = others;  // seen
  return reply;
});

// Voices without a condition are open from the beginning.
bool isOpen(const Player& player, const Util::SvVoiceBase& voice) {
  // A voice with a condition must have been given to the player as a prize; the condition itself
  // isn't worked out here.
  return voice.open_condition.empty() || player.owns(GameDef::PRIZE_TYPE_VOICE, voice.id);
}

const PlayerAnswer<CharaVoiceListRequest> kVoices([](const auto& asked, Player& player) {
  CharaVoiceListResponse reply;
  reply.voice_list.clear();
  reply.badge_list.clear();
  for (auto& voice : master().Voice) {
    // Voices that are still closed are skipped before their marks are looked at, so such a mark
    // isn't lost.
    if (voice->chara != asked.chara_id || !isOpen(player, *voice)) continue;
    reply.voice_list.push_back(voice->id);
    Mark mark{"voice", voice->id};
    auto found = std::ranges::find(player.marks, mark);
    // The voice is already in voice_list by now, so one without a mark is still listed, just
    // without a badge.
    if (found == player.marks.end()) continue;
    player.marks.erase(found);
    reply.badge_list.push_back(voice->id);
  }
  return reply;
});

const PlayerAnswer<CharaVoicePlayRequest> kVoice([](const auto& asked, Player& player) {
  auto* voice = find(master().Voice, asked.voice_id);
  // Applies the same rule as the list, so only a voice shown there can be played. The idol must
  // match too, because the play is noted under the chara_id of the request.
  if (!voice || voice->chara != asked.chara_id || !isOpen(player, *voice))
    throw Refused{Code::ERR_NOT_OPEN_STORY, "このボイスはまだ聞けません。"};
  player.note("voice", 1, asked.chara_id);
  return CharaVoicePlayResponse();
});

}  // namespace
}  // namespace server
