// What the rules ask of the rooms above them. Each port has a version that does nothing, so that the rules
// run alone; main binds the real ones.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/value.h"
#include "game/core/reward.h"

namespace game {

// What a player is told with a dialog of its own, and what it needs to know.
enum LvlUp {
  kLevelRose = 1001,   // {"lvstart", "lvend"}
  kRankRose = 1002,    // {"flstart", "flend"}
  kNewSkill = 1003,    // {"skillId"}
  kNewChapter = 1004,  // {"jqId"}
  kNewMode = 1005,     // {"jhTag"}
};

struct PlayerPorts {
  struct Ui {
    virtual ~Ui() = default;
    virtual void toast(std::string_view) {}
    virtual void pushLvlUpDialog(int /*LvlUp*/, const engine::Value& /*data*/) {}
    virtual void pushAchievement(std::string_view /*id*/) {}
    // Calls back only when the player agrees.
    virtual void confirm(std::string_view /*content*/, std::function<void()>) {}
    // Opens the place where a task can be done: "jumpToJQ", "forge" 2, "shop" 4 ...
    virtual void openShortcut(std::string_view /*place*/, int /*page*/) {}
  };

  struct Net {
    virtual ~Net() = default;
    virtual void addCountUploadUserData() {}  // one more change for the upload that comes each minute
    virtual void uploadUserData() {}          // the whole record, now
    virtual void uploadUserInfo() {}          // name and level
    // Parameters that the operator sets while the game runs; where no service answers, the fallback holds.
    virtual std::string onlineParam(std::string_view /*name*/, std::string_view fallback) {
      return std::string(fallback);
    }
    virtual engine::Value onlineCtrl() { return {}; }
  };

  struct Stats {
    virtual ~Stats() = default;
    virtual void eventStat(std::string_view) {}
    virtual void itemBuy(const Reward&, double /*price*/, std::string_view /*currency*/,
                         std::string_view /*from*/) {}
    virtual void itemGet(const Reward&, std::string_view /*from*/) {}
    virtual void itemUse(const Reward&) {}
    virtual void coinInit(int64_t /*balance*/, std::string_view /*currency*/) {}
    virtual void coinGain(int64_t, std::string_view /*currency*/, int64_t /*balance*/,
                          std::string_view /*from*/) {}
    virtual void coinLost(int64_t, std::string_view /*currency*/, int64_t /*balance*/,
                          std::string_view /*from*/) {}
    virtual void currencyStat(const ItemId&, int64_t /*before*/, int64_t /*change*/,
                              std::string_view /*source*/) {}
    virtual void summaryStat(bool /*bought*/, const ItemId&, int64_t) {}
    virtual void setLevel(int) {}
    virtual void paymentSuccess(std::string_view /*order*/, std::string_view /*goods*/, double /*price*/) {}
  };

  // Never null. Binding nothing gives the version that does nothing.
  void bind(Ui* ui) { this->ui = ui ? ui : &noUi_; }
  void bind(Net* net) { this->net = net ? net : &noNet_; }
  void bind(Stats* stats) { this->stats = stats ? stats : &noStats_; }

  Ui* ui = &noUi_;
  Net* net = &noNet_;
  Stats* stats = &noStats_;

 private:
  Ui noUi_;
  Net noNet_;
  Stats noStats_;
};

PlayerPorts& ports();

}  // namespace game
