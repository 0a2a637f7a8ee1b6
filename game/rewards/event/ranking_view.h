#pragma once

#include "game/api/play/event.h"
#include "game/rewards/event/row_list.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::EventRanking {

enum Tab { RankReward, Ranking, PtReward };  // Ranking: the places around the player

namespace UI {

// Who stands where in an event, and what places and points bring.
class EventRankingView final : public platform::Component {
 public:
  struct Data {
    std::shared_ptr<::HttpRequest::Event::EventRankingResponse> res;
    int userPointNum = 0, userRankNum = 0, userRateNum = 0;  // 0 for who doesn't take part
    bool isEntered() const { return userPointNum > 0; }
    bool hasStatus(int status) const { return res->event_ranking_info->status == status; }
  };
  struct Content {
    FIELDS(logoImg, pointText, rankText, rateText, termText, timeText, tabContent, nonEntryObj, rewardList,
           topList, userList, ptRewardList)
    platform::Ref<platform::RawImage> logoImg;
    platform::Ref<platform::Text> pointText, rankText, rateText, termText, timeText;
    RowList::Tabs tabContent;
    platform::Ref<platform::Node> nonEntryObj;
    RowList::Setting rewardList, topList, userList, ptRewardList;
  };
  FIELDS(content, head, note)

  void awake() override;
  void SetData(std::shared_ptr<::HttpRequest::Event::EventRankingResponse> reply);
  void Setup(Tab tab);
  // Nothing is known of the places.
  void ShowMissing() { note->setActive(true); }

 private:
  void SetView();
  void ShowRewards();
  void ShowRanking(RowList& list,
                   const ::HttpRequest::Records<::HttpRequest::Event::SvEventRankingData>& rows);
  void ShowPtRewards();
  void OnChangeTab();

  Content content;
  platform::Ref<platform::Node> head;  // what the player has reached
  platform::Ref<platform::Node> note;
  Data viewData;
  std::unique_ptr<RowList> rewardList, topList, userList, ptRewardList;
};

}  // namespace UI
}  // namespace Vexa::Scenes::EventRanking
