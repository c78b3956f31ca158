// The rankings ("app.layer.RankLayer"): seven pillars, one a realm, and who is the best in each of six things
// among the players of a realm. Whoever reaches a realm finds its reward in the chest.
#pragma once
#include "game/core/reward.h"
#include "game/modes/modelayer.h"
#include "game/modes/ranks/ranklayeritem.h"
#include "game/ui/radiomenu.h"
#include "game/ui/screens.h"

namespace engine {
class Figure;
class ListView;
}  // namespace engine

namespace game {

class RankLayer : public ModeLayer {
 public:
  explicit RankLayer(const ScreenArguments& arguments);  // "pos" moves it all
  void onEnter() override;
  void onExit() override;
  void closeByTop() override;

  void updateTab(int index, int fightIndex);  // the ranking, from 1, among the players of that realm
  bool showGiftBox();                         // gives the next reward that is due; false without one
  void itemDetailHandler(const RankLayerItem& item);

 private:
  // Which list one looks at.
  struct Page {
    int tab = 0, realm = 0;
  };
  void buildTabs();
  void buildRealms();
  void addShine();
  void turnTo(Page page);
  void writeTitle(int realm);
  void showFailure();
  void initListView(const engine::Value& answer);
  void openPrize(int realm);

  const int level_;  // her own realm
  Page wanted_, shown_;
  int asked_ = 0;  // only the newest question's answer counts
  bool isLookingUp_ = false;
  RadioMenu& tabs_;
  engine::ListView& list_;
  engine::Weak<RankLayerItem> lastItem_;
  engine::Figure* box_ = nullptr;
  Rewards inBox_;  // given, and still to be shown
  engine::Weak<engine::Node> input_;
};

}  // namespace game
