/*
 * Keeps the triangles of one frame in an ImGui draw list of its own, and finds the pixels behind
 * the texture numbers in its commands. A new window size goes through fit(), which sets the scale
 * and then calls start(). That empties the list and leaves one place and one clip box for later
 * drawing to stack on.
 */
#include "engine/CanvasFrame.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include "engine/Pictures.h"

namespace {
constexpr float kRoundness = 0.15f;  // pixels by which a circle may miss its true line
}  // namespace

Canvas::Frame::Frame(Fonts& theFonts, Pictures& thePictures)
    : fonts(theFonts),
      pictures(thePictures),
      shared(std::make_unique<ImDrawListSharedData>()),
      list(std::make_unique<ImDrawList>(shared.get())) {
  shared->TexUvWhitePixel = {GlyphAtlas::white.x, GlyphAtlas::white.y};
  shared->InitialFlags =
      ImDrawListFlags_AntiAliasedLines | ImDrawListFlags_AntiAliasedFill | ImDrawListFlags_AllowVtxOffset;
  shared->SetCircleTessellationMaxError(kRoundness);
  start();
}

Canvas::Frame::~Frame() = default;

void Canvas::Frame::fit(int newWidth, int newHeight) {
  width = std::max(newWidth, 1);
  height = std::max(newHeight, 1);
  auto w = static_cast<float>(width), h = static_cast<float>(height);
  // The smaller ratio wins, so the least stage fits both ways: 1920 x 1080 gives min(2, 1.6875)
  // and a stage of about 1138 x 640.
  scale = std::min(w / least.w, h / least.h);
  stage = {w / scale, h / scale};
  start();
}

void Canvas::Frame::start() {
  fonts.atlas().tidy();
  places.assign(1, {{}, scale});
  // This empties the stacks of textures and clip boxes too, so both need their first entry again
  // before anything is drawn.
  list->_ResetForNewFrame();
  list->PushTextureID(nullptr);
  list->PushClipRect({0, 0}, {static_cast<float>(width), static_cast<float>(height)});
}

bool Canvas::Frame::isCrisp() const { return !places.back().isTurned() && places.back().density == scale; }

Canvas::Frame::Texture Canvas::Frame::texture(uintptr_t id) const {
  if (id >= kFirstPicture) {
    // Undoes pictureId(): picture 3, halved twice and grey, is 3 * 16 + 2 * 2 + 1 = 53, which
    // splits into 3, 2 and 1 again.
    auto number = static_cast<uint32_t>(id - kFirstPicture);
    auto& picture = pictures.variant(number / 16, number % 16 / 2, number % 2);
    return {picture.width, picture.height, 4, picture.rgba.data()};
  }
  auto& pages = fonts.atlas().pages;
  if (id >= pages.size()) return {};  // shapes only
  return {GlyphAtlas::side, GlyphAtlas::side, 1, pages[id].alpha.data()};
}
