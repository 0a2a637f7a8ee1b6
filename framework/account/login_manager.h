#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/account/account_transfer.h"
#include "framework/account/endpoints.h"
#include "framework/core/mode.h"
#include "framework/core/singleton.h"
#include "framework/core/verbose.h"
#include "platform/core/routine.h"

namespace QRVFW::Login {

struct Verbose : Common::Verbose<Verbose> {};

// The game's way to the server: it shows waiting and errors, lets the player try again when `retry` is set,
// and hands back the reply with code 0, or a code with the server's message.
using HttpFinished = platform::Callback<const std::shared_ptr<Http::Response>&, int, const std::string&>;
using HttpRequestDelegate = std::function<void(std::shared_ptr<Http::Request> request, HttpFinished finished,
                                               bool retry, bool disableLog)>;

// Who plays on this device: asks where the game's server is, registers an account on the first run, logs in,
// fetches master data, and moves the account from device to device.
class Manager final : public Common::Singleton<Manager> {
 public:
  STATES(State, None, CheckAccount, RegistAccount, Login, GetBaseData)

  using BaseDataVersion = HttpRequest::Login::BaseDataVersion;
  using LoginFinished =
      platform::Callback<bool, int, const std::string&>;  // new player, result code, message
  using BaseDataFinished =
      platform::Callback<const std::string&, const std::string&, int, const std::string&>;

  // Asks for the game's server, the assets and the server's id. Comes before everything else.
  void GetUrl(HttpRequestDelegate http, platform::Callback<int, const std::string&> finished,
              std::string checkCode, int languageCodeServer, int languageCodeAb, int platform);
  // Registers first when the device has no account on this server. The salt is shared with the server.
  void Login(LoginFinished finished, std::string digestSalt);

  static const std::string& Account() { return identity.account; }
  static const std::string& Uuid() { return identity.uuid; }
  static const std::string& TransferId() { return identity.transferId; }
  static const std::string& SessionID() { return sessionId; }
  static int Platform() { return platform_; }
  static int UserID() { return userId; }
  // The master data that the last login announced.
  static const std::vector<BaseDataVersion>& BaseDataVersionList() { return baseDataVersions; }
  const std::string& ServerID() const { return serverId_; }

  // False when the device can't keep it.
  bool SaveAccountData();
  void LoadAccountData();

  // The server refuses the device's account: it has moved to another device, or the server has lost it.
  static bool IsAccountRefused() { return isRefused_; }
  // The next login registers a new one. The old one is kept beside it, for a support that can bring it back.
  void LeaveAccount();
#ifndef NDEBUG
  // For development: forgets the account, or plays as another one.
  void DebugRefreshAccount();
  void DebugSetAccount(const std::string& account);
#endif

  // ---- master data: one document a type, kept on the device

  // For a routine of the caller's. `finished` gets type, JSON text, code and message, once.
  platform::Routine GetBaseDataStart(BaseDataVersion version, BaseDataFinished finished);
  static void RemoveBaseDataCaches();

  // ---- account transfer; each waits until its credential is ready

  using TransferFinished = HttpFinished;
  void RegistAccountTransferAsync(TransferFinished finished,
                                  std::shared_ptr<IAccountTransferRegist> credential,
                                  const std::string& digestSalt);
  void UnregistAccountTransferAsync(TransferFinished finished,
                                    std::shared_ptr<IAccountTransferUnregist> credential,
                                    const std::string& digestSalt);
  // The device's account is replaced by the one that the server gives.
  void RequestAccountTransferAsync(HttpRequestDelegate http, TransferFinished finished,
                                   std::shared_ptr<IAccountTransferExec> credential, std::string secureId);

  void update() override { mode_.proc(); }
  void CheckAccount_Init();
  void RegistAccount_Init();
  void Login_Init();

 private:
  struct Identity {
    std::string account, uuid, transferId;
    bool isWhole() const { return !account.empty() && !uuid.empty(); }
  };
  static void writeIdentity(const std::string& place);
  void finishLogin(int code, const std::string& message);
  static void saveBaseDataVersionType(const std::vector<BaseDataVersion>& announced);
  platform::Routine saveBaseData(BaseDataVersion version, std::string data, std::string message,
                                 BaseDataFinished finished);
  template <class Credential>
  platform::Routine sendWhenReady(std::shared_ptr<Credential> credential, std::function<void()> send);

  // They outlive the game's return to its first scene.
  static inline Identity identity;
  static inline std::string sessionId;
  static inline int platform_ = 0, userId = 0;
  static inline bool isRefused_ = false;
  static inline std::vector<BaseDataVersion> baseDataVersions;

  Common::Mode<State> mode_{*this};
  HttpRequestDelegate http_;
  LoginFinished finished_;
  std::string checkCode_, digestSalt_, serverId_;
  int languageCode_ = 0;
  bool isNewUser_ = false;  // the account is new, and no login has succeeded yet
};

}  // namespace QRVFW::Login
