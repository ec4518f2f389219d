/*
 * Brings a frame to the window through SDL in one of three ways: painted by rasterise() and copied
 * as one picture, drawn to a smaller texture and stretched, or drawn straight to the window. The
 * last two share drawTriangles(), which fetches textures through upload(). Those stay in
 * `textures_` by their id until the Renderer goes; glyph pages are brought up to date there as
 * they change.
 */
#include "engine/Renderer.h"

#include <SDL.h>
#include <imgui/imgui.h>

#include "engine/Raster.h"

namespace {
constexpr int kSide = GlyphAtlas::side;
}

void Renderer::Free::operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }

Renderer::Renderer(SDL_Window* window)
    : renderer_(SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC)) {
  SDL_RendererInfo info{};
  if (!renderer_ || SDL_GetRendererInfo(renderer_, &info) != 0)
    throw std::runtime_error(std::string("No way to draw to the window: ") + SDL_GetError());
  inMemory_ = (info.flags & SDL_RENDERER_SOFTWARE) != 0;
}

Renderer::~Renderer() {
  // The textures belong to the renderer and have to go before it; left to the member's own
  // destructor, they would be freed after it.
  textures_.clear();
  SDL_DestroyRenderer(renderer_);
}

std::pair<int, int> Renderer::size() const {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer_, &width, &height);
  auto drawn = [this](int pixels) {
    // At least 1, since a texture can't be made without width or height. 801 pixels at a
    // resolution of 0.5 give 400.
    return std::max(1, static_cast<int>(static_cast<float>(pixels) * resolution));
  };
  return {drawn(width), drawn(height)};
}

void Renderer::show(const Canvas::Frame& frame) {
  if (inMemory_) {
    // SDL's own triangles take the nearest point of a texture, which spoils turned text and scaled pictures.
    auto bitmap = rasterise(frame);
    Texture whole(SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, bitmap.width,
                                    bitmap.height));
    SDL_UpdateTexture(whole.get(), nullptr, bitmap.rgba.data(), bitmap.width * 4);
    SDL_RenderCopy(renderer_, whole.get(), nullptr, nullptr);
  } else if (resolution < 1) {
    drawSmaller(frame);
  } else {
    drawTriangles(frame);
  }
  SDL_RenderPresent(renderer_);
}

void Renderer::drawSmaller(const Canvas::Frame& frame) {
  auto [width, height] = size();
  Texture picture(
      SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height));
  // Without such a texture the frame goes straight to the window instead of being lost.
  if (!picture || SDL_SetRenderTarget(renderer_, picture.get()) != 0) return drawTriangles(frame);
  drawTriangles(frame);
  // Back to the window before the copy: a texture can't be drawn into itself.
  SDL_SetRenderTarget(renderer_, nullptr);
  // drawTriangles() leaves the clip of its last command set, and one left on the window would cut
  // the picture.
  SDL_RenderSetClipRect(renderer_, nullptr);
  SDL_SetTextureScaleMode(picture.get(), SDL_ScaleModeLinear);
  SDL_RenderCopy(renderer_, picture.get(), nullptr, nullptr);
}

void Renderer::drawTriangles(const Canvas::Frame& frame) {
  SDL_RenderSetClipRect(renderer_, nullptr);
  SDL_SetRenderDrawColor(renderer_, Canvas::Frame::kGround[0], Canvas::Frame::kGround[1],
                         Canvas::Frame::kGround[2], 255);
  SDL_RenderClear(renderer_);
  auto& list = *frame.list;
  for (auto& command : list.CmdBuffer) {
    // Has to come before `*indices` is read below, as an empty command has no first index.
    if (command.ElemCount == 0) continue;
    auto& to = command.ClipRect;
    SDL_Rect clip{static_cast<int>(to.x), static_cast<int>(to.y), static_cast<int>(to.z - to.x),
                  static_cast<int>(to.w - to.y)};
    if (clip.w <= 0 || clip.h <= 0) continue;
    SDL_RenderSetClipRect(renderer_, &clip);
    // SDL looks at each vertex that it gets, so it gets only those of this command.
    const ImDrawIdx* indices = list.IdxBuffer.Data + command.IdxOffset;
    // Indices 100, 102 and 101 give `first` 100 and `last` 102: they become 0, 2 and 1, and SDL
    // gets three vertices, starting at number 100.
    ImDrawIdx first = *indices, last = *indices;
    for (unsigned i = 0; i < command.ElemCount; ++i) {
      first = std::min(first, indices[i]);
      last = std::max(last, indices[i]);
    }
    indices_.resize(command.ElemCount);
    std::transform(indices, indices + command.ElemCount, indices_.begin(),
                   [first](ImDrawIdx index) { return static_cast<ImDrawIdx>(index - first); });
    const ImDrawVert* vertices = list.VtxBuffer.Data + command.VtxOffset + first;
    constexpr int kStride = sizeof(ImDrawVert);
    // Place, colour and texture place are read from the same vertices, a stride apart. If upload()
    // gives null, the triangles get the colours of their corners alone.
    SDL_RenderGeometryRaw(renderer_, upload(frame, reinterpret_cast<uintptr_t>(command.GetTexID())),
                          &vertices->pos.x, kStride, reinterpret_cast<const SDL_Color*>(&vertices->col),
                          kStride, &vertices->uv.x, kStride, last - first + 1, indices_.data(),
                          static_cast<int>(indices_.size()), sizeof(ImDrawIdx));
  }
}

SDL_Texture* Renderer::upload(const Canvas::Frame& frame, uintptr_t id) {
  auto source = frame.texture(id);
  if (!source.pixels) return nullptr;
  // Makes an empty entry for an id that is met for the first time.
  auto& texture = textures_[id];
  bool isNew = !texture;
  if (isNew) {
    texture.reset(SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, source.width,
                                    source.height));
    SDL_SetTextureBlendMode(texture.get(), SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture.get(), SDL_ScaleModeLinear);
  }
  if (source.bytes == 1) return uploadPage(frame.fonts.atlas().pages[id], texture);
  // A picture is copied only once, so its id has to stand for the same pixels as long as this
  // Renderer lives.
  if (isNew) SDL_UpdateTexture(texture.get(), nullptr, source.pixels, source.width * 4);
  return texture.get();
}

SDL_Texture* Renderer::uploadPage(GlyphAtlas::Page& page, Texture& texture) {
  // The changed rows run from `changedFrom` up to, but not including, `changedTo`: 40 and 52 mean
  // 12 rows. Zero or less means that the texture is up to date.
  int rows = page.changedTo - page.changedFrom;
  if (rows <= 0) return texture.get();
  // White everywhere, with the glyph's coverage as alpha, so that the colour of the vertices tints
  // the text.
  std::vector<uint8_t> rgba(static_cast<size_t>(rows * kSide) * 4, 255);
  for (size_t i = 0; i < rgba.size() / 4; ++i)
    rgba[i * 4 + 3] = page.alpha[static_cast<size_t>(page.changedFrom * kSide) + i];
  SDL_Rect area{0, page.changedFrom, kSide, rows};
  SDL_UpdateTexture(texture.get(), &area, rgba.data(), kSide * 4);
  // An empty range, so that the next call sends nothing unless the page changes. The mark lies in
  // the page itself, so a second Renderer with the same atlas would miss these rows.
  page.changedFrom = kSide;
  page.changedTo = 0;
  return texture.get();
}
