#pragma once

#include "framework/core/mode.h"
#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/shop/shoots/shoots_view.h"
#include "game/ui/screen/system_bg.h"

namespace Vexa::Scenes::Gacha::GachaTop {

// The photo shoots: choose one, see it happen, get the photos. The first one may be taken again until the
// player keeps it; the server remembers its photos meanwhile. The argument's first number is the group to
// begin with.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, GachaTop, GachaEffect, GachaDropOne, GachaDropTen, GachaLoad)
  ARGUMENTS(platform::Array<int>)
  static constexpr const char* GroupName = View::GroupName;
  static constexpr int REDRAW_OK = 1, REDRAW_NG = 0;

  void OnInitScene() override;
  void OnStartScene() override;
  void OnStartControl() override;
  void Update() override;
  void OnDestroyScene() override;

  void GachaTop_Init();
  void GachaEffect_Init();
  void GachaEffect_Proc();
  void GachaDropOne_Init();
  void GachaDropTen_Init();

 private:
  using GachaMode = View::GachaMode;
  using Effect = View::GachaEffect;
  using Execs = std::array<std::shared_ptr<::HttpRequest::Gacha::GachaExecResponse>, 3>;
  enum ExecSlot { kOne, kTen, kSpecial };

  void ReceiveArgument(const std::string& prevSceneId, const platform::Array<int>& ids);

  // ---- requests

  void GetGachaStatusHttp(bool setState);
  void showLineup(bool setState, bool isOther);
  void showLastLineup();
  static bool isSameLineup(const ::HttpRequest::Gacha::GachaResponse& a,
                           const ::HttpRequest::Gacha::GachaResponse& b);
  void RedrawGachaStatusHttp(bool ok, bool redraw);
  void keepRedraw();
  void exec(ExecSlot slot);
  void executed(ExecSlot slot, const std::shared_ptr<::HttpRequest::Gacha::GachaExecResponse>& reply);
  int GachaExexResCheck(int code, const std::string& message);
  void ExecMinusDia();
  // Then goes on, unless `then` is null.
  void tell(const std::string& message, void (Scene::*then)());
  void reloadLineup();
  void goHome();

  // ---- what the buttons do

  void connect();
  void leaveResult();
  void tapped();
  void openPage(const char* title, const std::string& url);

  // ---- what is seen

  void showBars();
  void GachaSetActive(State shown);
  void CheckGachaEffect();
  bool isSinglePhoto() const;
  void showResult();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
  platform::Ref<Common::UI::SystemBG::View> bg_;
  Once onStartSceneOnce, onStartControlOnce, barsOnce;

  View::Lineup resGacha;
  std::shared_ptr<::HttpRequest::Gacha::GachaRedrawResponse> resRedraw;
  Execs resExecGacha;  // at most one is filled, by the button that was pressed
  int first_gacha_id = 0;
};

}  // namespace Vexa::Scenes::Gacha::GachaTop
