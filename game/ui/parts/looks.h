#pragma once

#include <string>

#include "platform/core/component.h"
#include "platform/ui/effects.h"
#include "platform/ui/graphic.h"

// The short texts behind the game's numbers; empty for an unknown one.
struct Def2String {
  static std::string WeekId2ShortName(int day);
  static std::string Month2Name(int month);
  static std::string ChapterClearRank2Txt(int rank);
  static std::string GetIdolId2String(int idol);
};

// A soft glow around a text or an image: rings of faint copies.
class UguiSoftShadow final : public platform::Shadow {
 public:
  FIELDS(color_, distance_, useAlpha_, _OutlineWidth, _OutLineResolution, _BlurResolution, BlurContrast)
  void modify(platform::Mesh& mesh) override;

 private:
  float _OutlineWidth = 8, _BlurResolution = 4, BlurContrast = 0.3f;
  int _OutLineResolution = 12;
};

// As large as a whole number of cells that fit into another rectangle.
class UIRectCellStretch final : public platform::Component {
 public:
  FIELDS(myRect, tgtRect, cellsize, spacing)
  void start() override { resized(); }
  void resized() override;

 private:
  platform::Ref<platform::Rect> myRect, tgtRect;
  platform::Vec2 cellsize{0}, spacing{0};
};

// Takes the layer of another object.
class SortingLayer final : public platform::Component {
 public:
  FIELDS(_target)
  void awake() override {
    if (_target) node().setLayer(_target->layer());
  }

 private:
  platform::Ref<platform::Node> _target;
};

namespace Vexa::Common::UI {

// Fades a cover from one colour to another. The cover is an object of its own: it is hidden while it is clear,
// and the fade must go on.
class FadeCanvas final : public platform::Component {
 public:
  FIELDS(targetCanvas, ignoreTimeScale)
  void SetColor(platform::Color color);
  // The listeners hear of its end, unless it takes no time.
  void Run(platform::Color from, platform::Color to, float seconds);
  platform::Color GetColor() const { return targetCanvas->color(); }
  float GetAlpha() const { return GetColor().a; }
  void Pause() { paused = true; }
  void Play() { paused = false; }
  int AddDoneEvent(platform::Callback<> done) { return onDone.add(std::move(done)); }
  void RemoveDoneEvent(int id) { onDone.remove(id); }
  void RemoveAllDoneEvent() { onDone.clear(); }
  void update() override;

 private:
  void show(platform::Color color);
  platform::Ref<platform::Graphic> targetCanvas;
  platform::Color clrStart{0, 0, 0, 0}, clrDest{0, 0, 0, 0};
  float timer = 0, fadeTime = 0;
  bool paused = false, isDone = false, ignoreTimeScale = false;
  platform::Event<> onDone;
};

}  // namespace Vexa::Common::UI
