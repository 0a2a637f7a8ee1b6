#pragma once

#include "game/api/player/card.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::ChapterResult::UI::LoveMax2 {

// One photo, whose stories get on.
struct ItemParts {
  FIELDS(cardRoot, root, valText)
  using Entry = platform::Shared<::HttpRequest::Card::SvCardChapterEnd>;

  void init() { cardRoot->setActive(false); }
  void setUp(const Entry& entry, float seconds);
  void startCountDown() { isStart = canStart; }
  // Once a frame; `ended` is called when it has counted.
  void update(const platform::Callback<>& ended = {});

  platform::Ref<platform::Node> cardRoot, root;  // the slot, and the picture's place in it
  platform::Ref<platform::Text> valText;

 private:
  void show(float points);

  int oldEpisodePoint = 0, newEpisodePoint = 0, userRankOld = 0;
  float count = 0, countTime = 0;
  bool isEnd = false, isStart = false, canStart = false;
  platform::Ref<Vexa::Common::UI::CardImage::View> _view;
  CardData::Ref cardData;
};

// A row of photos.
class StoryRanlHolder final : public platform::Component {
 public:
  FIELDS(parts)
  using Cards = std::vector<ItemParts::Entry>;
  std::size_t places() const { return parts.size(); }
  // More than there are places are left out.
  void setStoryEffectCard(const Cards& cards, float seconds);
  void startCountDown();
  void awake() override;
  void update() override;

 private:
  std::vector<ItemParts> parts;
};

// The chapter's story points go over to the unit's photos. Their records take them when it closes.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, contentRoot, holder, addPointText)
  using Cards = StoryRanlHolder::Cards;

  // None when there is no such template; `closed` is called then.
  static platform::Ref<View> Create(int points, const Cards& cards, platform::Callback<> closed);
  void update() override;

 private:
  void Setup(int points, const Cards& cards);
  void setStoryEffectCard(Cards& row);
  void dispText(int points);
  static platform::Routine startWait(platform::Ref<View> window, float seconds);

  platform::Ref<platform::Node> contentRoot, holder;  // the latter is the template of a row
  platform::Ref<platform::Text> addPointText;
  Cards _upListBase;
  std::vector<platform::Ref<StoryRanlHolder>> _viewList;
  float addStoryPoint = 0, count = 0;
  bool isStart = false;
};

// ---------------------------------------------------------------- the same as a row of hearts

class HeartIcon final : public platform::Component {
 public:
  FIELDS(gaugeImg, tweenScale)
  void Set(float fill, bool beats);

 private:
  platform::Ref<platform::Image> gaugeImg;
  platform::Ref<uGUITweenScale> tweenScale;
};

// A photo with a heart for each of its stories.
class StoryRankItem final : public platform::Component {
 public:
  FIELDS(cardRoot, heartRoot, heartObj)
  void SetData(const ItemParts::Entry& entry);

 private:
  platform::Ref<platform::Node> cardRoot, heartRoot;
  platform::Ref<HeartIcon> heartObj;  // the first; the others are its copies
  std::vector<platform::Ref<HeartIcon>> iconList;
};

}  // namespace Vexa::Scenes::Training::ChapterResult::UI::LoveMax2
