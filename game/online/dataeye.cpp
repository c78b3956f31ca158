#include "game/online/dataeye.h"

#include "engine/system/shell.h"
#include "engine/system/store.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/story.h"
#include "game/online/statutil.h"

namespace game::DataEye {
namespace {

void level(std::string_view id, const char* what) {
  StatUtil::statEvent("关卡统计_" + std::string(id) + "_" + what);
}

}  // namespace

void eventStat(std::string_view event, const engine::Value& parameters) {
  if (switches().USE_DATAEYE)
    engine::shell().analytics(std::string(event),
                              parameters.isMap() ? parameters.write() : parameters.text());
  StatUtil::statEvent(event, parameters);
}

void remainsStat(std::string_view tag) {
  const StatNode* node = CfgMgr::getStatNodeCfg().find(tag);
  if (!node || node->lvl <= engine::store().whole("remiansStat_step")) return;
  eventStat("流程统计_" + std::to_string(node->lvl) + "_" + node->info);
  engine::store().set("remiansStat_step", node->lvl);
}

void levelBegin(std::string_view id) { level(id, "开始"); }
void levelComplete(std::string_view id) { level(id, "完成"); }
void levelFail(std::string_view id, std::string_view) { level(id, "失败"); }
void levelExit(std::string_view id, std::string_view) { level(id, "中途退出"); }

void paymentSuccess(std::string_view order, std::string_view goods, double price) {
  StatUtil::payStat(goods, price, order);
  StatUtil::statEvent("付费成功_" + std::string(goods));
}

}  // namespace game::DataEye
