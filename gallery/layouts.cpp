// Screens as data: a file gives the tree, its timeline moves it.
#include "engine/widget/layout.h"
#include "engine/widget/widget.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

New<Node> bag() {
  pictures().loadSheet("icons/package/packageicons.plist");
  auto show = loadLayout("gallery/bag.csb");
  // A layout that can't be loaded gives an empty node, so the caller still gets something to show
  // and the lines below can rely on show.
  if (!show) return Node::make<Node>();
  auto* name = show->find<Text>("name");
  bindButtons(*show, {{"btn_equip", [name] { name->setText("已装备"); }},
                      {"btn_forge", [name] { name->setText("秋水剑 +1"); }}});
  return show;
}

New<Node> reward() {
  auto show = loadLayout("gallery/reward.csb");
  if (!show) return Node::make<Node>();
  // Ownership leaves with the return, so the handlers keep a bare pointer. They are bound inside
  // the layout they play, which has to stay alive as long as they do.
  LayoutNode* layout = show.get();
  bindButtons(*show, {{"btn_again", [layout] { layout->play(); }},
                      {"btn_slow", [layout] { layout->play(false, 0.25); }},
                      {"btn_loop", [layout] { layout->play(true); }}});
  show->play();
  return show;
}

}  // namespace

Shows layouts() {
  return {{"Layout", "One file, one widget a line.", bag},
          {"Timeline", "Once, slowly, or for ever.", reward}};
}

}  // namespace gallery
