#pragma once

#include "platform/ui/controls/button.h"
#include "platform/ui/controls/input_field.h"

namespace Vexa::DebugMenu {

struct DebugServerData {
  FIELDS(name, url)
  std::string name, url;
};

// Lets a developer choose the game server before the first request: one of a list, or any address.
class DebugServerSelect final : public platform::Component {
 public:
  FIELDS(_btnCommonPrb, _gridTrans, _btnFree, _inpFree, _serverData)

  // Set them right after creating the screen.
  platform::Callback<const std::string&> onClickSelectServer;
  platform::Callback<> onClickFree;
  const std::string& Url() const { return _inpFree->text(); }  // the free address
  void Url(const std::string& url) { _inpFree->setText(url); }

  void start() override;

 private:
  platform::Ref<platform::Node> _btnCommonPrb, _gridTrans;
  platform::Ref<platform::Button> _btnFree;
  platform::Ref<platform::InputField> _inpFree;
  std::vector<DebugServerData> _serverData;
};

}  // namespace Vexa::DebugMenu
