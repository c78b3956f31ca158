/*
 * Ties string names to the classes of the growth screens, so that code holding only a name can
 * have the matching screen opened without including its header. A name is the whole link between
 * caller and class, so it must match the caller's string letter for letter. Beside the names, one
 * command goes to the plays, which clicks through the signs of an open BaguaLayer.
 */
#include "game/growth/growthscreens.h"

#include <algorithm>

#include "engine/app/play.h"
#include "engine/scene/director.h"
#include "game/growth/bag/detailequipinfo.h"
#include "game/growth/bag/detailmatinfo.h"
#include "game/growth/bag/packageitemlayer.h"
#include "game/growth/character/detailinfolayer.h"
#include "game/growth/collectdlg.h"
#include "game/growth/deeds/archivegrid.h"
#include "game/growth/deeds/detailflaginfo.h"
#include "game/growth/forge/old/oldforge.h"
#include "game/growth/forge/strengthalllayer.h"
#include "game/growth/honorexchangedlg.h"
#include "game/growth/notices/lvlupdlgs.h"
#include "game/growth/notices/lvlupinfodlg.h"
#include "game/growth/skills/detailskillinfo.h"
#include "game/growth/skills/skilllayer.h"
#include "game/growth/trigrams/bagualayer.h"
#include "game/ui/screens.h"

namespace game {
namespace {

// For plays: "do signs" lights those of a lock in their order, "do signs wrong" misses the first.
void lightSigns(const std::string& how) {
  // When the top window is some other screen the cast gives null, and the command quietly does
  // nothing.
  auto* lock = dynamic_cast<BaguaLayer*>(engine::director().running()->topWindow());
  if (!lock) return;
  // A copy, so the rotation below leaves the lock's own order as it was.
  std::vector<int> order = lock->order();
  // Rotation moves the first id to the end: 3, 1, 2 becomes 1, 2, 3, so the very first click is
  // out of order. A single id stays as it is.
  if (how == "wrong" && !order.empty()) std::ranges::rotate(order, order.begin() + 1);
  // The children are searched anew for each id, so the clicks follow the order of the ids and not
  // that in which the signs were added.
  for (const int id : order)
    for (engine::Node* node : lock->children())
      if (auto* sign = dynamic_cast<BaguaItem*>(node); sign && sign->id == id) sign->button().click();
}

}  // namespace

void addGrowthScreens() {
  engine::Play::addCommand("signs", lightSigns);
  Screens::add<lvlupInfoDlg>("app.layer.lvlupInfoDlg");
  Screens::add<lvlupJJDlg>("app.layer.lvlupJJDlg");
  Screens::add<lvlupJNDlg>("app.layer.lvlupJNDlg");
  Screens::add<lvlupJQDlg>("app.layer.lvlupJQDlg");
  Screens::add<lvlupJHDlg>("app.layer.lvlupJHDlg");
  Screens::add<StageUpInfoDlg>("app.layer.StageUpInfoDlg");
  Screens::add<CollectDlg>("app.layer.CollectDlg");
  Screens::add<HonorExchangeDlg>("app.layer.HonorExchangeDlg");
  Screens::add<BaguaLayer>("app.layer.BaguaLayer");
  Screens::add<DetailSkillInfo>("app.item.DetailSkillInfo");
  Screens::add<DetailSkillInfoForShow>("app.item.DetailSkillInfoForShow");
  Screens::add<SkillLayer>("app.layer.SkillLayer");
  Screens::add<DetailFlagInfo>("app.item.DetailFlagInfo");
  Screens::add<ArchiveGrid>("app.layer.ArchiveGrid");
  Screens::add<DetailArchiveInfo>("app.item.DetailArchiveInfo");
  Screens::add<DetailInfoLayer>("app.layer.DetailInfoLayer");
  Screens::add<DetailEquipInfo>("app.item.DetailEquipInfo");
  Screens::add<DetailMatInfo>("app.item.DetailMatInfo");
  // Two names lead to one class, as callers may ask for either.
  for (const char* name : {"app.item.PackageItemLayer", "app.layer.PackageItemLayer"})
    Screens::add<PackageItemLayer>(name);
  Screens::add<StrengthAllLayer>("app.layer.StrengthAllLayer");
  // The name differs from the class here: OldForge is reached only by this string, next to the
  // StrengthAllLayer above.
  Screens::add<OldForge>("app.layer.StrengthAllLayer_orig");
}

}  // namespace game
