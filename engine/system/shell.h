// What a phone's system and its channels do for the game. The desktop version pretends or does nothing, and
// says so in its name. Answers come later, between frames, never inside the asking call.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Shell {
 public:
  virtual ~Shell() = default;

  // Identity
  virtual std::string appVersion() { return "1.0.0"; }
  virtual std::string channelId() { return "desktop"; }  // of this very package
  virtual std::string channelType() { return ""; }       // the kind of store that sells it
  virtual std::string deviceId() { return ""; }          // made once and stored
  virtual std::string deviceName() { return "Linux"; }
  virtual std::string systemVersion() { return ""; }
  virtual int memoryMegabytes() { return 0; }
  virtual Size frameSize() { return kScreen; }  // what is drawn on, in pixels

  // Title, text, one or two buttons; answers the button's number from 1.
  virtual void alert(const std::string& /*title*/, const std::string& /*text*/,
                     std::vector<std::string> /*buttons*/, std::function<void(int)> /*answer*/) {}
  virtual void toast(const std::string& text) {
    if (onToast) onToast(text);
  }
  std::function<void(const std::string& text)> onToast;  // the game shows it in its own way
  // A message that is meant for the player's phone, where there is none.
  virtual void phoneMessage(const std::string& /*text*/) {}
  virtual bool openAddress(const std::string& /*address*/) { return false; }  // http and https only
  virtual void copy(const std::string& /*text*/) {}
  virtual void share(const std::string& text, std::function<void(bool)> done);

  // Begin; then success, failure, or neither when the desk was closed; then End. False: it never began, and
  // nothing will be told.
  enum class Payment { Begin, Success, Fail, End };
  virtual bool pay(const std::string& /*order*/, const std::string& /*payCode*/, int /*cents*/,
                   const std::string& /*text*/) {
    return false;
  }
  std::function<void(const std::string& order, Payment state)> onPayment;
  virtual void confirmOrders() {}  // one store wants to hear that the game has its orders
  // Stores that remember it tell what was bought once, on any device.
  virtual void restorePurchases(std::function<void(const std::string& payCode)> /*bought*/) {}

  virtual void login(int platform, std::function<void(const std::string& id)> answer);  // "": it failed
  virtual void nickname(std::function<void(const std::string&)> /*answer*/) {}  // of who has logged in there
  virtual std::string onlineParameter(const std::string& /*key*/) { return "1"; }
  virtual void analytics(const std::string& /*event*/, const std::string& /*data*/) {}
  // A film before the game; without a player it is over in the next frame.
  virtual void playVideo(const std::string& file, std::function<void()> completed);
  virtual void advertBanner(bool /*shown*/) {}  // while the game rests
  virtual bool isAvailable(const std::string& /*service*/) {
    return false;
  }  // adverts, gallery, store page …

  struct Match {
    std::string name;
    double score = 0;
  };
  virtual Match recognise(const std::vector<Vec2>& /*points*/) { return {}; }
  virtual void addStroke(const std::string& /*name*/, std::vector<Vec2> /*points*/) {}
};

Shell& shell();  // one that does nothing until another is set
void setShell(std::unique_ptr<Shell> shell);

// A computer's: alerts are drawn in the game, addresses open in the system's browser, strokes are matched
// here. Payment is pretended by DesktopPayDesk, which asks how it went.
std::unique_ptr<Shell> desktopShell();

}  // namespace engine
