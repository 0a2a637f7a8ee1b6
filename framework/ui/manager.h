#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/group.h"
#include "framework/ui/layer.h"
#include "platform/core/callback.h"
#include "platform/core/node.h"
#include "platform/core/routine.h"
#include "platform/render/camera.h"

namespace QRVFW::uGUI {

// What the UI manager asks of the game.
struct Hooks {
  std::function<platform::Ref<platform::Camera>()> overlayCamera = [] {
    return platform::Ref<platform::Camera>();
  };
};
Hooks& hooks();

// How an object is made.
struct Options {
  platform::Ref<platform::Node> root{};  // none: the manager's own root
  std::string group{};                   // empty: the current group
  std::string name{};                    // empty: the template's
  Layer layer = Layer::UI;
};

// Makes every UI object of the game: on a layer, above what the layer already shows, and in a group, with
// which a screen clears all that it made.
class Manager {
 public:
  using Node = platform::Node;
  template <class T>
  using Ref = platform::Ref<T>;

  // A layer's sorting orders; `Current` is where the next object begins.
  class Range {
   public:
    Range(std::int32_t min, std::int32_t max) : min_(min), max_(max), cur_(min) {}
    std::int32_t Current() const { return cur_; }
    void Set(std::int32_t value) { cur_ = std::clamp(value, min_, max_); }
    void Reset() { cur_ = min_; }

   private:
    std::int32_t min_, max_, cur_;
  };

  static constexpr std::string_view DefaultGroupName = "DefaultGroup";

  // Does nothing until `Terminate` when it has been called before.
  static void Initialize(const Ref<Node>& root, const Ref<platform::Camera>& camera);
  static void Terminate();
  static Ref<Node> Root();
  static Ref<platform::Camera> CameraUI();
  static Ref<platform::Camera> CameraOverlay();

  // The group of objects whose maker names none.
  static void BeginGroup(std::string group);
  static void EndGroup();

  // None when the template is missing.
  static Ref<Node> Create(std::string_view path, const Options& options = {});
  static Ref<Node> Create(const Ref<Node>& original, const Options& options = {});
  // The new object's component of that class.
  template <class T, class From>
  static Ref<T> Create(const From& from, const Options& options = {}) {
    Ref<Node> made = Create(from, options);
    return made ? made->component<T>() : Ref<T>();
  }
  // For a routine of the caller's; `made` gets the object, or none.
  static platform::Routine CreateAsync(platform::Callback<Ref<Node>> made, std::string path, Options options);

  // Removes every object of the group.
  static void ClearGroup(std::string_view group);
  static void ClearGroupAll();
  // Removes everything below the root.
  static void Clear();

  static void AddGroupUI(const Ref<Group>& group, bool addOrder);
  static void RemoveGroupUI(const Ref<Group>& group);
  static std::int32_t CurrentOrder(Layer layer);
};

}  // namespace QRVFW::uGUI
