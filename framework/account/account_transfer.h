#pragma once

#include <memory>
#include <string>

#include "framework/account/endpoints.h"
#include "framework/core/verbose.h"

// What proves that an account is the player's own when it moves to another device: a password beside the
// transfer id, or a social account.

namespace QRVFW::Login {

struct Util {
  // The account twice and the salt, digested: 32 upper-case digits.
  static std::string GetLoginSecureID(const std::string& account, const std::string& digestSalt);
  static std::string GetPasswordDigest(const std::string& password);
};

class IAccountTransferBase {
 public:
  virtual ~IAccountTransferBase() = default;
  virtual std::string Type() const = 0;
  virtual bool IsRequestReady() const = 0;
};

// Brings an account to this device.
class IAccountTransferExec : public virtual IAccountTransferBase {
 public:
  virtual std::shared_ptr<Http::Request> CreateExecRequest(const std::string& secureId, int platform) = 0;
  virtual void HandleExecResponse(const std::shared_ptr<Http::Response>& reply, int code) = 0;
  // Empty until the server has given them.
  std::string Account, Uuid, TransferId;
};

// Lets this device's account be taken to another one.
class IAccountTransferRegist : public virtual IAccountTransferBase {
 public:
  virtual std::shared_ptr<Http::Request> CreateRegistRequest(const std::string& account,
                                                             const std::string& uuid,
                                                             const std::string& secureId) = 0;
  virtual void HandleRegistResponse(const std::shared_ptr<Http::Response>&, int) {}
};

class IAccountTransferUnregist : public virtual IAccountTransferBase {
 public:
  virtual std::shared_ptr<Http::Request> CreateUnregistRequest(const std::string& account,
                                                               const std::string& uuid,
                                                               const std::string& secureId) = 0;
  virtual void HandleUnregistResponse(const std::shared_ptr<Http::Response>&, int) {}
};

class AccountTransferRegistPassword final : public IAccountTransferRegist {
 public:
  AccountTransferRegistPassword(std::string transferId, const std::string& password)
      : transferId_(std::move(transferId)), authString_(Util::GetPasswordDigest(password)) {}
  std::string Type() const override { return "password"; }
  bool IsRequestReady() const override { return !transferId_.empty() && !authString_.empty(); }
  std::shared_ptr<Http::Request> CreateRegistRequest(const std::string& account, const std::string& uuid,
                                                     const std::string& secureId) override;

 private:
  std::string transferId_, authString_;
};

class AccountTransferExecPassword final : public IAccountTransferExec {
 public:
  AccountTransferExecPassword(std::string transferId, const std::string& password)
      : authString_(Util::GetPasswordDigest(password)) {
    TransferId = std::move(transferId);
  }
  std::string Type() const override { return "password"; }
  bool IsRequestReady() const override { return !TransferId.empty() && !authString_.empty(); }
  std::shared_ptr<Http::Request> CreateExecRequest(const std::string& secureId, int platform) override;
  void HandleExecResponse(const std::shared_ptr<Http::Response>& reply, int code) override;

 private:
  std::string authString_;
};

}  // namespace QRVFW::Login

namespace QRVFW::Twitter {

struct Verbose : Common::Verbose<Verbose> {};

// The next credential asks for the account again.
void SignOut();

// Signs in to the social network when it is made, and is ready once that has worked.
class AbstractAccountTransferBaseTwitter : public virtual Login::IAccountTransferBase {
 public:
  std::string Type() const override { return "twitter"; }
  bool IsRequestReady() const override { return !authString_->empty(); }
  bool IsRequestError() const { return *errorCode_ != 0; }
  // The network's code; 0 without an error.
  int GetErrorLog() const { return *errorCode_; }

 protected:
  AbstractAccountTransferBaseTwitter();
  // The sign-in may end after the credential has gone. The number of an account is no secret, so the
  // session's token goes along: with it the server asks the network who this is.
  std::shared_ptr<std::string> authString_ = std::make_shared<std::string>(),
                               token_ = std::make_shared<std::string>();
  std::shared_ptr<int> errorCode_ = std::make_shared<int>(0);
};

class AccountTransferRegistTwitter final : public Login::IAccountTransferRegist,
                                           public AbstractAccountTransferBaseTwitter {
 public:
  std::shared_ptr<Http::Request> CreateRegistRequest(const std::string& account, const std::string& uuid,
                                                     const std::string& secureId) override;
};

class AccountTransferExecTwitter final : public Login::IAccountTransferExec,
                                         public AbstractAccountTransferBaseTwitter {
 public:
  std::shared_ptr<Http::Request> CreateExecRequest(const std::string& secureId, int platform) override;
  void HandleExecResponse(const std::shared_ptr<Http::Response>& reply, int code) override;
};

}  // namespace QRVFW::Twitter
