#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/math.h"
#include "platform/core/node.h"

namespace platform {

// How the bones of a figure move: one animation of a model file.
struct Motion {
  enum class Part { Turn, Place, Size };
  struct Track {
    std::string bone;
    Part part;
    bool steps = false;                               // keeps each value until the next
    std::shared_ptr<const std::vector<float>> times;  // rising
    std::vector<Vec4> values;                         // turns as x, y, z, w
    Vec4 at(float time) const;
  };
  std::string name;
  float length = 0;
  std::vector<Track> tracks;

  // By its name in content/models/motions.glb or an open bundle. None, with one log line, when there is none.
  static std::shared_ptr<const Motion> get(std::string_view name);
  // Who reads them; the module of model files sets it.
  static inline std::shared_ptr<const Motion> (*read)(std::string_view name) = nullptr;

  const std::uint32_t number = ++last;  // tells motions apart
 private:
  static inline std::atomic<std::uint32_t> last = 0;
};

// How a figure stands at a moment, bone by bone.
struct Held {
  struct Bone {
    Quat turn{1, 0, 0, 0};
    Vec3 place{0}, size{1};
    std::uint8_t given = 0;  // a bit for each part that a motion has set
  };
  std::vector<Bone> bones;
};

// Lays motions over one another, then moves a figure's bones once. Whoever moves bones does it in this way.
// What no motion speaks of stays as it is.
//   pose.addHeld(before, 1);
//   pose.add(*dance, time, easedIn);
//   pose.apply();
class Pose {
 public:
  Pose() = default;
  // The bones are all objects below the figure, found by their names.
  explicit Pose(const Node& figure);

  // `share`: how much it counts against what was added before, 0 to 1. With `fromBones`, one or more names,
  // it only reaches those and all below them.
  void add(const Motion& motion, float time, float share = 1, std::string_view fromBones = {});
  // The same with what was shown at another time: a blend that begins there doesn't jump.
  void addHeld(const Held& held, float share, std::string_view fromBones = {});
  void apply();
  // What was applied last.
  const Held& shown() const { return shown_; }
  bool empty() const { return bones_.empty(); }

 private:
  struct Bone {
    Ref<Node> node;
    std::string name;
    int end;  // the first one that isn't below it
  };
  using Reach = std::vector<std::pair<int, int>>;
  void collect(const Node& node);
  int find(std::string_view name) const;
  const Reach& reachOf(std::string_view fromBones);
  const std::vector<int>& bonesOf(const Motion& motion);

  std::vector<Bone> bones_;
  Held next_, shown_;
  std::map<std::uint32_t, std::vector<int>> found_;  // the bone of each track, by the motion's number
  std::map<std::string, Reach, std::less<>> reaches_;
};

}  // namespace platform
