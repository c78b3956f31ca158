/*
 * Answers each request with an empty value, and an upload with false, through a timer of delay 0
 * bound to the caller's owner. uiService() hands out the bound service, or a static default while
 * none is bound.
 */
#include "game/ui/service.h"

#include "engine/scene/timer.h"

namespace game {
namespace {

UiService*& bound() {
  static UiService* service = nullptr;
  return service;
}

// Later, as an answer would come.
void answerNothing(engine::Owner owner, UiService::Answer answer) {
  engine::scheduleOnce(std::move(owner), 0, [answer = std::move(answer)] { answer({}); });
}

}  // namespace

void UiService::signIn(engine::Owner owner, Answer answer) { answerNothing(owner, std::move(answer)); }
void UiService::getMailData(engine::Owner owner, Answer answer) { answerNothing(owner, std::move(answer)); }
void UiService::getNoticeData(engine::Owner owner, Answer answer) { answerNothing(owner, std::move(answer)); }
void UiService::uploadUserData(engine::Owner owner, std::function<void(bool)> done) {
  answerNothing(owner, [done = std::move(done)](const engine::Value&) { done(false); });
}

UiService& uiService() {
  static UiService nobody;
  return bound() ? *bound() : nobody;
}

// Only the pointer is kept: the service must outlive its binding, and null brings the default
// back.
void bindUiService(UiService* service) { bound() = service; }

}  // namespace game
