#pragma once

#include "game/api/player/styling.h"
#include "game/data/chara_data.h"

// What the pages of the wardrobe share: who is dressed, and what is new.
namespace Vexa::Scenes::StylingAvatar::UI {

struct SelectData {
  static constexpr int defaultGroupId = 100;  // what she has on without a costume
  CharaData::Ref chara;                       // none for a player without idols
  int avatarId = 0;                           // the costume that she wears, 0 for none
  int groupId = defaultGroupId;               // its models

  int charaId() const { return chara ? chara->base_data->id : 0; }
  // Of an idol who isn't there, the first one.
  void SetData(int idol);
  // None takes it off.
  void SetAvatar(const ::HttpRequest::Chara::SvCharaCostumeBase* costume);
};

struct ViewData {
  ::HttpRequest::Records<::HttpRequest::Chara::SvCostumeTopCharaBadge> charaBadgeList;
  ::HttpRequest::Records<::HttpRequest::Chara::SvCostumeTopCosBadge> costumeBadgeList;

  bool IsViewCharaBadge(int idol) const;
  bool IsViewCostumeBadge(int idol, int costume) const;
  // The player has seen it. True when nothing else of hers is new.
  bool removeCostume(int idol, int costume);
  void removeIdol(int idol);
};

}  // namespace Vexa::Scenes::StylingAvatar::UI
