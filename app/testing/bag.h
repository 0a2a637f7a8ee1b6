#pragma once

#include <filesystem>

#include "framework/account/login_manager.h"
#include "framework/http/define_game.h"
#include "server/home/player.h"

// Changes what the server has of the player; the client hears of it with the next reply that tells so.
// `device` is where the test's device has its files.
inline void changePlayer(const std::filesystem::path& device, auto change) {
  server::Store store(device.parent_path() / "server/server.db");
  server::Caller caller{store, *store.find("account", QRVFW::Login::Manager::Account()), ""};
  auto player = server::Player::load(caller);
  change(player);
  player.save(caller);
}

// Puts so many of an item into the player's bag, as if they had been won.
inline void bring(const std::filesystem::path& device, int item, int num) {
  changePlayer(device, [=](server::Player& player) {
    HttpRequest::Util::SvRewardPack got;
    player.give(got, server::prizeOf(QRVFW::Server::GameDef::PRIZE_TYPE_ITEM, item, num), 0);
  });
}
