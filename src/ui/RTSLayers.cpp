/*
 * Swaps the city's layers for those of the real-time map and back. A wish found in the shell
 * starts one of two coroutines, which closes the popups and hands a list of steps to a common
 * stepper, one layer a frame. Weak pointers tell whether a change or a question is still going on.
 */
#include "ui/RTSLayers.h"

#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/LngManager.h"

namespace {
constexpr double kPatience = 30;  // seconds for the answer about an arena
}

RTSLayers::RTSLayers(Parent parent, UIEngine& engine) : Node(parent), u_(engine) {
  for (Node* layer : {&rtsBG, &rtsMiddle, &rtsOverlay, &rtsUI}) layer->hide();
}

// A wish that comes during a change waits for its end.
void RTSLayers::onFrame(float) {
  auto& wish = u_.i.shell.rts;
  if (!change_.expired() || !wish) return;
  // The wish is emptied before the start, so that it starts one change; an empty name means the
  // way back.
  std::string uaid = *std::exchange(wish, std::nullopt);
  start(uaid.empty() ? exitRTSUI() : enterRTSUI(std::move(uaid)));
}

Routine RTSLayers::enterRTSUI(std::string uaid) {
  DataEngine& i = u_.i;
  // The coroutine holds the only strong pointer, so `change_` expires on each way out, the early
  // return too.
  auto changing = std::make_shared<char>();
  change_ = changing;
  Waiting cover = i.shell.wait();
  if (!i.rtsArenaData.HasField(uaid)) {
    // Handed to the request: `poll_` expires when the request lets go of it, which ends the wait
    // below.
    auto poll = std::make_shared<char>();
    RemoteDatabaseX::Options options{.holds = poll};
    if (i.r.request(service::getRTSArenaStandardData, {{"uaid", uaid}}, std::move(options))) poll_ = poll;
  }
  co_await platform().pictures.prepare("worldMap");
  co_await until([this] { return rtsPollFinished(); }, kPatience);
  // Nothing has been switched yet, so leaving here keeps the city as it was.
  if (!i.rtsArenaData.HasField(uaid)) {
    // Of a refusal he has heard already.
    if (!rtsPollFinished()) i.shell.toast(i.lng.getText("MapWaitServer"), "red");
    co_return;
  }
  i.activeUAID = uaid;
  closePopups();
  // The background comes first here and goes last on the way back.
  std::vector<Step> steps{{rtsBG, true},     {u_.world, false},  {u_.cards, false}, {u_.screens, false},
                          {rtsMiddle, true}, {rtsOverlay, true}, {rtsUI, true}};
  co_await change(std::move(steps));
}

Routine RTSLayers::exitRTSUI() {
  auto changing = std::make_shared<char>();
  change_ = changing;
  Waiting cover = u_.i.shell.wait();
  closePopups();
  std::vector<Step> steps{{rtsMiddle, false}, {rtsOverlay, false}, {rtsUI, false}, {u_.world, true},
                          {u_.cards, true},   {u_.screens, true},  {rtsBG, false}};
  co_await change(std::move(steps));
}

// Also those that they were opened over.
void RTSLayers::closePopups() {
  while (u_.activePopupUI()) u_.unsetPopupUI();
}

RoutineOf<void> RTSLayers::change(std::vector<Step> steps) {
  for (Step& step : steps) {
    step.layer.show(step.on);
    co_await nextFrame();
  }
}
