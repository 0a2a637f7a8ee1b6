#pragma once

#include "game/ui/idols/idol_icon.h"

namespace Vexa::Scenes::Training::MemberProduce {

// A place for a guest to choose.
class CharaSelect final : public platform::Component {
 public:
  using Icon = platform::Ref<Vexa::Common::UI::IdolIconItem>;
  FIELDS(null_ui_character_icon_item, buttonShiftChara)

  void SetActive(bool on) { buttonShiftChara->node().setActive(on); }
  const Icon& get();  // made when it is first asked for
  void set(const Icon& icon) { idolIconItem = icon; }
  void setIdol(const platform::Shared<const ::HttpRequest::Chara::SvCharaBase>& idol);

  platform::Ref<platform::Node> null_ui_character_icon_item;
  platform::Ref<platform::Button> buttonShiftChara;
  std::string alias;  // of the idol shown last

 private:
  Icon idolIconItem;
};

class View_page final : public platform::Component {
 public:
  using Cells = std::vector<platform::Ref<CharaSelect>>;
  FIELDS(charaSelect)
  const Cells& getCharaSelect() const { return charaSelect; }

 private:
  Cells charaSelect;
};

}  // namespace Vexa::Scenes::Training::MemberProduce
