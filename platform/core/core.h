#pragma once

// What nearly every file needs; compiled once for all of them.

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/core/callback.h"
#include "platform/core/classes.h"
#include "platform/core/clock.h"
#include "platform/core/component.h"
#include "platform/core/content_event.h"
#include "platform/core/log.h"
#include "platform/core/loop.h"
#include "platform/core/node.h"
#include "platform/core/outside.h"
#include "platform/core/rect.h"
#include "platform/core/routine.h"
#include "platform/core/tree.h"
