/*
 * Lists the waiting presents, hands them out and keeps a log of those received. Both ways of
 * receiving end in receive, which gives the prizes and moves the presents from `player.presents`
 * to the front of the log. What still waits is decided by player.waitingPresents.
 */
#include "game/api/player/present.h"

#include "server/home/player.h"

// The present box.

namespace server {
namespace {

using namespace ::HttpRequest::Present;

constexpr std::size_t kLog = 100, kPage = 50;
constexpr int kItemDays = 30;  // for items that expire, from the end of the day: so those of one day stack

const PlayerAnswer<PresentListRequest> kList([](const auto&, Player& player) {
  PresentListResponse reply;
  reply.list = player.waitingPresents();
  // Counted before the list is cut, so the number also covers presents beyond the size of the box.
  reply.count = static_cast<int>(reply.list.size());
  if (reply.count > GameDef::PRESENT_BOX_MAX_SIZE) reply.list.resize(GameDef::PRESENT_BOX_MAX_SIZE);
  return reply;
});
const PlayerAnswer<PresentLogRequest> kReceived([](const auto& asked, Player& player) {
  PresentLogResponse reply;
  reply.list = pageOf(player.present_log, asked.page, kPage);
  reply.max_page = pages(player.present_log.size(), kPage);
  return reply;
});

// Each present has to be in `player.presents`, as erase needs a valid place. Don't pass that list
// itself: it shrinks during the loop.
std::shared_ptr<Util::SvRewardPack> receive(Player& player, const Records<Util::SvPresent>& presents) {
  auto pack = std::make_shared<Util::SvRewardPack>();
  pack->prize.clear();
  for (auto& present : presents) {
    Util::SvPrize prize = *present;
    auto* item = prize.type == GameDef::PRIZE_TYPE_ITEM ? find(master().Item, prize.id) : nullptr;
    // Set on receipt and only on this copy, so time spent in the box doesn't shorten an item's
    // life.
    if (item && item->is_limit) prize.limit = endOf(Range::Day) + kItemDays * kDay;
    player.give(*pack, prize, present->cause);
    present->recv = now();
    player.present_log.insert(player.present_log.begin(), present);
    player.presents.erase(std::ranges::find(player.presents, present));
  }
  if (player.present_log.size() > kLog) player.present_log.resize(kLog);
  return pack;
}

const PlayerAnswer<PresentRecvRequest> kReceive([](const auto& asked, Player& player) {
  Records<Util::SvPresent> chosen;
  for (auto& present : player.waitingPresents())
    if (std::ranges::find(asked.present_id, present->present_id) != asked.present_id.end())
      chosen.push_back(present);
  // One id that no longer waits, or one named twice, makes the counts differ, and then nothing is
  // received.
  if (chosen.size() != asked.present_id.size())
    throw Refused{Code::ERR_HOME_PRESENT_OUT_OF_TERM, "受け取り期限が過ぎています。"};
  PresentRecvResponse reply;
  reply.reward = receive(player, chosen);
  return reply;
});
const PlayerAnswer<PresentRecvAllRequest> kReceiveAll([](const auto&, Player& player) {
  PresentRecvAllResponse reply;
  reply.reward = receive(player, player.waitingPresents());
  return reply;
});

}  // namespace
}  // namespace server
