#pragma once

#include <array>

#include "game/minigame/drama/room/card_set.h"
#include "platform/ui/events.h"
#include "platform/ui/sprite.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

class MGWaitingRoom;
class CardBase;

// A card as the finger feels it.
class CardTouch final : public platform::Component,
                        public platform::PointerDownHandler,
                        public platform::PointerUpHandler {
 public:
  void onPointerDown(platform::PointerEvent&) override;
  void onPointerUp(platform::PointerEvent&) override;
  platform::Ref<CardBase> hand;
  int slot = 0;
};

// The hand of support cards: four slots with two cards each. A tap plays the upper one; holding it shows who
// would gain, and plays nothing.
class CardBase final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(countText, cardRoot, fill, arrowSprite, cardColor)
  static constexpr int CHOICES_MAX = 4;
  static constexpr float HOLD_TIME = 0.2f;    // real seconds
  static constexpr float AUTO_WAIT_TIME = 2;  // of the game's time
  static constexpr int kNoCard = -1;

  void OnSetUp(const platform::Ref<MGWaitingRoom>& room);
  void OnUpdate();
  void OnHoldDown(int slot);
  void OnHoldUp();
  void OnClickCard(int slot);
  int AutoSelectCardId() const;  // the slot that brings most; -1 when there is no card
  bool IsEmpty() const;          // no card is left

  static const std::string& Label(int card);
  static std::string IconFile(int card);

  int ActionCount = 0;    // cards that may still be played
  bool IsAction = false;  // one is being played

 private:
  using Cards = std::vector<int>;
  void deal();
  void showFace(const Node& card, int number);
  bool playAutomatically();
  void HoldNavUpdate();
  void preview(int card);
  void endPreview();
  void complete(int card, const std::vector<int>& results);
  int cardAt(std::size_t place) const { return place < cardList.size() ? cardList[place] : kNoCard; }
  int gainOf(int card) const;

  platform::Ref<platform::Text> countText;
  Node cardRoot, fill;
  std::vector<std::shared_ptr<platform::Sprite>> arrowSprite;  // who gains most, much, a little
  std::vector<platform::Color> cardColor;  // by card; the ailment that it cures has the same
  std::vector<Node> activeCardList, waitingCardList;
  std::vector<platform::Ref<CardSet::AnimationReceiver>> cardSetList;
  Cards cardList;  // the upper cards of the slots, then the lower ones until they have moved up
  std::array<int, CHOICES_MAX> currentNumbers{kNoCard, kNoCard, kNoCard, kNoCard};
  bool isHold = false, onHoldFlg = false;  // a card is touched; who would gain is shown
  int naviId = -1;                         // the touched slot
  float holdTimer = 0, autoTimer = 0;
  std::array<bool, 5> charIconDisAry{};  // who wouldn't gain
  platform::Ref<MGWaitingRoom> root;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
