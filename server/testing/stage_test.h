#pragma once

#include "game/api/play/minigame_play.h"
#include "game/api/play/minigame_select.h"
#include "server/testing/player_test.h"

namespace server {

using namespace ::HttpRequest::Minigame;

class StageTest : public PlayerTest {
 protected:
  // Makes every idol so good that she can score what a test wants.
  void train(int lv) {
    change([&](Player& player) {
      for (auto& idol : player.charas)
        for (auto& param : idol->param) param->lv = lv;
    });
  }
  // The road from the deck to the result; every idol scores the same.
  MinigameResultResponse play(int game, bool isAdv, int score, int sp = 0) {
    auto deck = get<MinigameDeckSelectRequest>(game, int{isAdv});
    Array<int> skills[5];
    for (std::size_t slot = 0; slot < deck.deck_data.size(); ++slot)
      for (auto& skill : deck.deck_data[slot]->set_skill_data) skills[slot].push_back(skill ? skill->id : 0);
    get<MinigameDeckFixedRequest>(game, sp, deck.recommand_deck, skills[0], skills[1], skills[2], skills[3],
                                  skills[4], deck.link_skill_list.at(0)->id, int{isAdv});
    EXPECT_GE(get<MinigamePreStartRequest>(game, Array<std::int64_t>(), int{isAdv}).passion_list.size(), 5u);
    get<MinigameStartRequest>(int{isAdv});
    clockLead += 2 * 60'000;
    return get<MinigameResultRequest>(game, Array<int>(deck.recommand_deck.size(), score),
                                      deck.recommand_deck, int{isAdv}, score / 10);
  }
};

}  // namespace server
