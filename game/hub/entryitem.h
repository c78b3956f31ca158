// The large cards of the hub's three lists: trials, chapters of the story, and the places of the wider world.
// They share their look and differ in where their lock comes from and how their name is written.
#pragma once
#include <string>

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace game {

struct Entry {
  const char *icon, *name;  // pictures below "ui2/mainenter/"; a trial is called as its rules call it
  const char* tag = "";
};

class EntryItem : public engine::Node {
 public:
  explicit EntryItem(const Entry& entry) : data(entry) {}
  void init() override;
  virtual void setSelected(bool on);
  virtual void freshUI();
  void doRefresh();  // the bounce under a finger

  const Entry data;
  bool isLock = false;
  std::string lockString;  // the hint on a tap while it is locked

 protected:
  engine::Sprite *icon_ = nullptr, *name_ = nullptr, *lock_ = nullptr;

 private:
  engine::Sprite* glow_ = nullptr;
};

class MainEnterSceneHDItem : public EntryItem {  // a trial
 public:
  using EntryItem::EntryItem;
  void init() override;
  void setSelected(bool on) override { EntryItem::setSelected(on && !isLock); }
  void freshUI() override;

 private:
  engine::Label* text_ = nullptr;
};

class MainEnterSceneJQItem : public EntryItem {  // a chapter
 public:
  MainEnterSceneJQItem(const Entry& entry, int chapter) : EntryItem(entry), chapter_(chapter) {}
  void init() override;
  void freshUI() override;
  void onEnter() override;

 private:
  int chapter_;
};

class MainEnterSceneJHItem : public EntryItem {  // a place
 public:
  using EntryItem::EntryItem;
  void init() override;
};

}  // namespace game
