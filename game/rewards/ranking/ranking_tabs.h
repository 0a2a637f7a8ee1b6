#pragma once

#include "game/api/play/ranking.h"
#include "game/rewards/ranking/ranking_button.h"
#include "game/ui/screen/tab_list.h"
#include "platform/ui/image.h"

// The two stages in which the player's units compete, a tab for each.

namespace Vexa::Scenes::Ranking::UI {

using Table::UI::RankingButton;
using Table::UI::Tab::TabList;
using Table::UI::Tab::TabVertical;
using NodeRef = platform::Ref<platform::Node>;
using TextRef = platform::Ref<platform::Text>;

// A place for the emblem of a unit.
struct UnitIcon {
  FIELDS(obj, image)
  NodeRef obj;
  platform::Ref<platform::RawImage> image;
};
struct Icon {
  FIELDS(obj, image)
  NodeRef obj;
  platform::Ref<platform::Image> image;
};
struct Btn {
  FIELDS(objBase, textKey)
  NodeRef objBase;  // the button comes into it
  std::string textKey;
};

// What the server has told. A reply that didn't come is null.
struct Info {
  std::shared_ptr<::HttpRequest::Rank::RankingTopResponse> response;
  bool isSilver() const { return response && response->is_silver; }
  bool isGold() const { return response && response->is_gold; }
};

class SilverTabList final : public TabList {
 public:
  struct Data {
    std::shared_ptr<::HttpRequest::Rank::RankingBronzeInfoResponse> response;
  };
  struct ListContent : Content {
    FIELDS_AFTER(Content, colorObj, unitIconList, typeIconList, iconSpriteList, allClearObj, aggregateText,
                 aggregateformatTextKey, goRankingButton)
    NodeRef colorObj;  // shown while the tab is selected
    std::vector<UnitIcon> unitIconList;
    std::vector<Icon> typeIconList;
    std::vector<std::shared_ptr<platform::Sprite>> iconSpriteList;
    NodeRef allClearObj;  // all units have risen
    TextRef aggregateText;
    std::string aggregateformatTextKey;  // [a] the weekday, [b] the hour
    Btn goRankingButton;
  };
  void CreateTab(const TabVertical::Content& tabs, const NodeRef& blueButton, const ListContent& content);
  void Setup(const Info& info, const Data& data, platform::Callback<> go);

 private:
  void OnChangeToggle() override;
  ListContent listContent;
  std::unique_ptr<RankingButton> button;
};

class GoldTabList final : public TabList {
 public:
  using OnGoRankingButton = platform::Callback<int>;  // with the mini-game
  struct Data {
    // A period with its program.
    struct Event {
      std::int64_t startUnixTime = 0, finishUnixTime = 0;
      int minigameId = 0, type = 0;
      std::string typeStr, programStr;
      bool isView = false, isGoRanking = false;
    };
    std::int64_t finishTime = 0;
    Event nowEvent, nextEvent, prevEvent;
    std::shared_ptr<::HttpRequest::Rank::RankingGoldInfoResponse> response;
  };
  struct ListContent : Content {
    // The row of a period.
    struct Event {
      FIELDS(durationText, programText, typeIconList, goRankingButton)
      TextRef durationText, programText;
      std::vector<Icon> typeIconList;
      Btn goRankingButton;
      std::shared_ptr<RankingButton> button;
    };
    FIELDS_AFTER(Content, colorObj, unitIconList, iconSpriteList, descText, descFormatTextKey,
                 durationFormatTextKey, programFormatTextKey, nowEvent, nextEvent, prevEvent,
                 lockTitleTextKey, lockDescTextKey)
    NodeRef colorObj;
    std::vector<UnitIcon> unitIconList;
    std::vector<std::shared_ptr<platform::Sprite>> iconSpriteList;  // by the type of the mini-game, from 1
    TextRef descText;
    std::string descFormatTextKey;      // [a] the weekday, [b] the hour
    std::string durationFormatTextKey;  // [a] from, [b] to
    std::string programFormatTextKey;   // [a] the kind, [b] the name
    Event nowEvent, nextEvent, prevEvent;
    std::string lockTitleTextKey = "ステージ未開放";
    std::string lockDescTextKey =
        "いずれかのユニットで\nシルバーステージ10位以内に\n入賞することで開放されます。";
  };
  void CreateTab(const TabVertical::Content& tabs, const NodeRef& blueButton, const ListContent& content);
  void Setup(const Info& info, Data& data, const OnGoRankingButton& go);

  static void SetData(const Info& info, Data& data);
  // Empty for a time that isn't set.
  static std::string GetDateTimeString(std::int64_t unixTime);

 private:
  void OnChangeToggle() override;
  void SetEventView(ListContent::Event& row, const Data::Event& event, const OnGoRankingButton& go);
  void OnLockButton() const;

  NodeRef blueButton_;
  ListContent listContent;
};

}  // namespace Vexa::Scenes::Ranking::UI
