/*
 * Passes calls on a handle to the library's body, turning places from pixels into metres and back,
 * and skips the library once that body is gone. Changes that can't be made inside a step go
 * through putOff, which queues the same call for after the step. Given to a node, a body ends with
 * the node's exit.
 */
#include <cmath>

#include "engine/base/log.h"
#include "engine/physics/impl.h"

namespace engine {

Body::Body(std::unique_ptr<Impl> impl) : impl_(std::move(impl)) {}
Body::~Body() = default;

bool Body::exists() const { return impl_->b2 != nullptr; }

void Body::destroy() {
  if (!impl_->b2) return;
  // The queued call runs destroy() anew, so if another one was queued before it, it finds the body
  // gone and returns.
  if (!impl_->world->putOff(*this, [](Body& b) { b.destroy(); })) impl_->world->destroy(*this);
}

Vec2 Body::position() const { return impl_->b2 ? toPixels(impl_->b2->GetPosition()) : Vec2(); }

void Body::setPosition(Vec2 p) {
  if (!impl_->b2) return;
  if (!std::isfinite(p.x) || !std::isfinite(p.y)) return logOnce("a body was sent to no place");
  if (impl_->world->putOff(*this, [p](Body& b) { b.setPosition(p); })) return;
  const b2Vec2 to = toMetres(p);
  // A move to the same place is left out: SetTransform would update the fixtures in the broad
  // phase for nothing.
  if (impl_->b2->GetPosition() != to) impl_->b2->SetTransform(to, impl_->b2->GetAngle());
}

float Body::angle() const { return impl_->b2 ? impl_->b2->GetAngle() : 0; }

void Body::setAngle(float radians) {
  if (!impl_->b2 || !std::isfinite(radians)) return;
  if (impl_->world->putOff(*this, [radians](Body& b) { b.setAngle(radians); })) return;
  impl_->b2->SetTransform(impl_->b2->GetPosition(), radians);
}

Vec2 Body::velocity() const {
  if (!impl_->b2) return {};
  const b2Vec2 v = impl_->b2->GetLinearVelocity();
  return {v.x, v.y};
}

void Body::setVelocity(Vec2 v) {
  if (impl_->b2 && std::isfinite(v.x) && std::isfinite(v.y)) impl_->b2->SetLinearVelocity({v.x, v.y});
}

void Body::setGravityScale(float scale) {
  if (impl_->b2) impl_->b2->SetGravityScale(scale);
}

bool Body::isActive() const { return impl_->b2 && impl_->b2->IsEnabled(); }

void Body::setActive(bool on) {
  if (!impl_->b2 || impl_->b2->IsEnabled() == on) return;
  if (impl_->world->putOff(*this, [on](Body& b) { b.setActive(on); })) return;
  impl_->b2->SetEnabled(on);
  // Switching off ends the contacts outside a step, so they lie in ended and must be told here.
  impl_->world->deliverEnded();
}

void Body::setHandler(ContactHandler handler) { impl_->handler = std::move(handler); }

Node* Body::node() const { return impl_->node.get(); }

void Body::setNode(Node* node) {
  impl_->node = node;
  impl_->bound = node != nullptr;
  // Nothing takes an exit callback back from a node, so the number tells old from current: after
  // setNode(a) and setNode(b), the exit of a holds 1, finds 2 and leaves the body alone.
  const int binding = ++impl_->binding;
  if (!node) return;
  node->atExit([weak = weak_from_this(), binding] {
    const BodyRef body = weak.lock();
    if (body && body->impl_->binding == binding) body->destroy();
  });
}

}  // namespace engine
