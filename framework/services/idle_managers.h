#pragma once

#include "framework/core/singleton.h"

// Parts of the outside kits that the game's scene holds and nothing asks anything of.

namespace QRVFW::YelkPass::Frembor {
class Manager final : public Common::Singleton<Manager> {};
}  // namespace QRVFW::YelkPass::Frembor

namespace QRVFW::YelkPass::VideoAds {
class Handler final : public Common::Singleton<Handler> {};
class Manager final : public Common::Singleton<Manager> {};
}  // namespace QRVFW::YelkPass::VideoAds
