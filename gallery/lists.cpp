// Lists, long lists and views that scroll both ways.
#include "engine/widget/layout.h"
#include "engine/widget/scroll.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

constexpr Size kRow{400, 84};

// Builds one row for either list. The index counts from 0 and the text from 1. The frames go round
// in sevens: index 6 takes frame-7 and index 7 takes frame-1 again.
New<Node> row(size_t index) {
  auto panel = styled<Panel>("row");
  panel->setSize(kRow);
  panel->setTouchable(true);
  Image& frame = panel->add<Image>("#frame-" + std::to_string(index % 7 + 1) + ".png");
  frame.setSize({64, 64});
  frame.setPosition(52, kRow.height / 2);
  Label& name = caption(*panel, "", {100, kRow.height / 2}, 24);
  name.setAnchor(0, 0.5f);
  name.setName("name");
  name.setText("第 " + std::to_string(index + 1) + " 行");
  auto use = styled<Button>("red");
  use->setSize({100, 52});
  use->setText("使用", 22);
  use->setPosition(kRow.width - 70, kRow.height / 2);
  panel->addChild(std::move(use));
  return panel;
}

New<Node> twoLists() {
  auto show = Node::make<Node>();
  show->setSize(kStage);
  Label& told = caption(*show, "…", {465, 24}, 22);
  const auto tell = [&told](size_t index, bool end) {
    told.setText((end ? "selected " : "touched ") + std::to_string(index + 1));
  };
  caption(*show, "12 rows", {230, 540}, 18);
  caption(*show, "500 rows, 7 of them real", {700, 540}, 18);
  for (const bool isLong : {false, true}) {
    ListView& list = show->addChild(styled<ListView>("list"));
    list.setName(isLong ? "long" : "short");
    list.setPosition(isLong ? 495.f : 25.f, 50);
    list.setSize({kRow.width + 12, 470});
    list.setMargin(6);
    list.onSelect(tell);
    // Rows are used again for other indices. Only the text found under "name" is rewritten then,
    // so whatever else row() derived from its index stays as it was built.
    if (isLong)
      list.setRows(500, kRow, row, [](Node& used, size_t index) {
        if (auto* name = used.find<Label>("name")) name->setText("第 " + std::to_string(index + 1) + " 行");
      });
    else
      for (size_t i = 0; i < 12; ++i) list.append(row(i));
  }
  return show;
}

New<Node> cards() {
  auto show = Node::make<Node>();
  show->setSize(kStage);
  ListView& list = show->addChild(Node::make<ListView>(ScrollView::Way::Horizontal));
  list.setName("cards");
  list.setSize({kStage.width, 330});
  list.setPosition(0, 170);
  list.setMargin(16);
  for (int i = 0; i < 10; ++i) {
    auto card = Node::make<Panel>();
    card->setBackground("#card.png");
    card->setSize({220, 310});
    caption(*card, "第" + std::to_string(i + 1) + "章", {110, 160}, 34);
    list.append(std::move(card));
  }
  // The handler isn't mutable, so what it remembers between taps lies behind a shared pointer. The
  // reference in it is weak, because the list owns the cards.
  auto chosen = std::make_shared<Weak<Panel>>();
  list.onSelect([&list, chosen](size_t index, bool end) {
    if (!end) return;
    // The old card is put out before the new one is lit; the other way round, a second tap on the
    // same card would leave it dark.
    if (*chosen) (*chosen)->setBackground("#card.png");
    *chosen = static_cast<Panel*>(list.item(index));
    (*chosen)->setBackground("#card-on.png");
    // A card and its margin take 220 + 16 = 236, and 355 = (930 - 220) / 2 is the space beside a
    // centred card. The divisor is how far the list can scroll: 2344 - 930 = 1414. Index 4 gives
    // (944 - 355) / 1414, about 41.7 percent. Index 0 gives about -25, so keeping within the ends
    // is left to scrollTo().
    list.scrollTo(100.0 * (236.0 * double(index) - 355) / (10 * 236 - 16 - 930), 0, 0.3);
  });
  float x = 165;
  for (const int percent : {0, 50, 100}) {
    auto jump = styled<Button>("dark");
    jump->setSize({180, 64});
    jump->setText(std::to_string(percent) + " %");
    jump->setPosition(x, 80);
    jump->onClick([&list, percent] { list.scrollTo(percent, 0, 0.6); });
    show->addChild(std::move(jump));
    x += 300;
  }
  return show;
}

New<Node> map() {
  pictures().loadSheet("ui/places.plist");
  auto show = Node::make<Node>();
  show->setSize(kStage);
  ScrollView& view = show->add<ScrollView>(ScrollView::Way::Both);
  view.setName("map");
  view.setPosition(15, 20);
  view.setSize({900, 520});
  view.setInnerSize({1800, 1040});
  Sprite& land = view.inner().add<Sprite>("#inset.png");
  land.setSize({1800, 1040});
  land.setPosition(900, 520);
  const char* places[] = {"village", "city", "reeds", "pass", "tavern", "pagoda", "steppe", "mine"};
  for (int i = 0; i < 24; ++i) {
    // 5 and 8 share no factor, so eight places in a row take eight different pictures: 0, 5, 2, 7,
    // 4, 1, 6, 3.
    Image& place = view.inner().add<Image>(std::string("#") + places[i * 5 % 8] + ".png");
    // Six columns and four rows, with the odd columns shifted by 60 against the even ones. For i =
    // 7 this gives x = 450 and y = 130 + 260 + 40 = 430.
    place.setPosition(150 + 300 * float(i % 6), 130 + 260 * float(i / 6) + (i % 2 ? 40.f : -20.f));
    place.setScale(0.7f);
    // The last scale has to match the 0.7 set above, or a tap would leave the place at another
    // size.
    place.onClick(
        [&place] { place.run(sequence(scaleTo(0.06, 0.64f), ease(Ease::BackOut, scaleTo(0.2, 0.7f)))); });
  }
  view.jumpTo(50, 50);
  return show;
}

}  // namespace

Shows lists() {
  return {{"Lists", "Drag, flick, and tap: a row's button gives way to the list after 15 px.", twoLists},
          {"Cards", "Tap one: it comes to the middle.", cards},
          {"Map", "Scrolls both ways.", map}};
}

}  // namespace gallery
