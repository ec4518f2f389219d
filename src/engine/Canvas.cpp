/*
 * Turns boxes, lines, text and pictures into triangles of one ImGui draw list. begin() pushes a
 * place that combines its position, scale, turn and tint with those of the place around it, and
 * end() pops it; what is drawn in between is mapped through the topmost place. A Shape does this
 * for one figure: it is built upright in pixels, and its new vertices are turned when it is
 * destroyed. Pictures that aren't found are drawn as tiles with their name.
 */
#include "engine/Canvas.h"

#include <imgui/imgui.h>

#include <numbers>

#include "engine/CanvasFrame.h"
#include "engine/Pictures.h"

namespace {

constexpr float kQuarter = std::numbers::pi_v<float> / 2;  // of a turn
constexpr float kSmallText = 40;                           // pixels
const ImVec2 kWhite{GlyphAtlas::white.x, GlyphAtlas::white.y};

ImVec2 vec(Point p) { return {p.x, p.y}; }

ImU32 pack(Colour c) {
  // Not-a-number fails the comparison and gives 0. A part of 0.5 gives 128.
  auto part = [](float f) { return f > 0 ? static_cast<ImU32>(std::min(f, 1.f) * 255 + 0.5f) : 0; };
  return part(c.r) | part(c.g) << 8 | part(c.b) << 16 | part(c.a) << 24;
}

// What is thinner than half a pixel has none, and nothing to paint.
bool isSound(Box box) { return box.w > 0 && box.h > 0 && std::isfinite(box.x + box.y + box.w + box.h); }

// One shape in the current place. It is made upright, in pixels, and turned with the place at the end.
class Shape {
 public:
  // Refers to the topmost place, so no begin() or end() may happen while the shape lives. The
  // count of vertices at this moment tells later which ones are its own.
  Shape(Canvas::Frame& frame, Colour colour)
      : frame_(frame),
        list_(*frame.list),
        place_(frame.places.back()),
        first_(list_.VtxBuffer.Size),
        colour_(pack(place_.shown(colour))),
        crisp_(frame.isCrisp()) {}

  // In a turned place the vertices lie around the origin until now; here they are turned and then
  // moved to the place's corner. No second Shape may be made while one lives in a turned place, as
  // its vertices would be turned twice.
  ~Shape() {
    if (!place_.isTurned()) return;
    for (int i = first_; i < list_.VtxBuffer.Size; ++i) {
      auto& at = list_.VtxBuffer[i].pos;
      at = {place_.corner.x + at.x * place_.cos - at.y * place_.sin,
            place_.corner.y + at.x * place_.sin + at.y * place_.cos};
    }
  }
  Shape(const Shape&) = delete;
  Shape& operator=(const Shape&) = delete;

  bool isSeen() const { return (colour_ & IM_COL32_A_MASK) != 0 && place_.density > 0; }
  bool isTurned() const { return place_.isTurned(); }
  bool isCrisp() const { return crisp_; }
  ImU32 colour() const { return colour_; }
  float length(float units) const { return units * place_.density; }
  float thickness(float units) const {
    return crisp_ ? std::max(1.f, std::round(length(units))) : length(units);
  }
  Point at(Point p) const { return pixel(place_.facing(p)); }
  Box at(Box box) const {
    box = place_.facing(box);
    // Both corners are rounded, not the size, so boxes that share an edge leave no gap: at density
    // 1.5 an edge at 5 falls on pixel 8 for both neighbours.
    Point from = pixel(box.at()), to = pixel({box.right(), box.bottom()});
    return {from.x, from.y, to.x - from.x, to.y - from.y};
  }

  // Shapes go with any page of letters, so text between them costs no change of texture.
  void usePage() {
    if (current() >= Canvas::Frame::kFirstPicture) use(0);
  }
  void use(uintptr_t texture) {
    if (current() == texture) return;
    // Replaces the top of ImGui's stack instead of adding to it, so nothing has to be taken back
    // later.
    list_.PopTextureID();
    list_.PushTextureID(reinterpret_cast<ImTextureID>(texture));
  }

  struct Look {
    float round = 0, line = 0, blur = 0;  // `line` is 0 for what is filled
  };
  // Nine pieces around the picture of a corner: smooth edges cost no more triangles than sharp ones.
  void draw(Box box, Look look) {
    if (!isSeen() || !isSound(box)) return;
    // The corner is at least as large as the line is thick, so that the line fits into the
    // corner's picture, and at most half of the box.
    float radius = std::min({std::max(look.round, look.line), box.w / 2, box.h / 2});
    // Upright boxes with square corners need no smooth edge. Turned ones do, and go on to the
    // corner pictures.
    if (look.round < 0.5f && look.blur == 0 && !isTurned()) return sharp(box, look.line);
    if (radius > GlyphAtlas::largestCorner && look.blur == 0) return polygon(box, radius, look.line);
    radius = std::max(radius, std::min({1.f, box.w / 2, box.h / 2}));
    auto& corner = frame_.fonts.atlas().corner(radius, look.line, look.blur);
    use(corner.page);
    // The corner's picture reaches a little beyond the shape for its soft edge. That part grows
    // with the radius: 1 beyond a corner of 10 becomes 2 at a radius of 20.
    float around = -corner.box.x * radius / corner.box.right();
    std::array x{box.x - around, box.x + radius, box.right() - radius, box.right() + around},
        y{box.y - around, box.y + radius, box.bottom() - radius, box.bottom() + around};
    // One corner serves all four, mirrored. The two middle columns and rows share a coordinate, so
    // the edge of the picture is stretched between the corners.
    std::array u{corner.from.x, corner.to.x, corner.to.x, corner.from.x},
        v{corner.from.y, corner.to.y, corner.to.y, corner.from.y};
    bool isHollow = look.line > 0;
    // Nine pieces of 6 indices make 54; a hollow shape leaves out the middle one. What is reserved
    // has to match what is written below.
    list_.PrimReserve(isHollow ? 48 : 54, 16);
    auto first = list_._VtxCurrentIdx;
    for (unsigned row = 0; row < 3; ++row)
      for (unsigned column = 0; column < 3; ++column) {
        if (isHollow && row == 1 && column == 1) continue;
        unsigned at = first + row * 4 + column;
        for (unsigned i : {at, at + 1, at + 5, at, at + 5, at + 4})
          list_.PrimWriteIdx(static_cast<ImDrawIdx>(i));
      }
    for (size_t row = 0; row < 4; ++row)
      for (size_t column = 0; column < 4; ++column)
        list_.PrimWriteVtx({x[column], y[row]}, {u[column], v[row]}, colour_);
  }

  // A straight line with smooth sides.
  void stroke(Point from, Point to, float line) {
    const Point way = to - from;
    // Half the width that is fully painted. A line of 3 is solid for 1 to each side and fades out
    // over the next pixel, which looks 3 wide.
    const float length = std::sqrt(way.x * way.x + way.y * way.y), inner = std::max(0.f, (line - 1) / 2);
    if (length == 0) return;
    const Point aside = Point{-way.y, way.x} * (1 / length);
    const ImU32 clear = colour_ & ~IM_COL32_A_MASK;
    // Three strips side by side: fading, solid, fading. Each end has four vertices, so index 4 is
    // the first one of the far end.
    list_.PrimReserve(18, 8);
    auto first = list_._VtxCurrentIdx;
    for (unsigned strip = first; strip < first + 3; ++strip)
      for (unsigned i : {0u, 1u, 5u, 0u, 5u, 4u}) list_.PrimWriteIdx(static_cast<ImDrawIdx>(strip + i));
    for (Point end : {from, to}) {
      list_.PrimWriteVtx(vec(end - aside * (inner + 1)), kWhite, clear);
      list_.PrimWriteVtx(vec(end - aside * inner), kWhite, colour_);
      list_.PrimWriteVtx(vec(end + aside * inner), kWhite, colour_);
      list_.PrimWriteVtx(vec(end + aside * (inner + 1)), kWhite, clear);
    }
  }

  // The path of a box with round corners, without the doubled points at which smooth edges would break.
  void outline(Box box, float round) {
    round = std::min({round, box.w / 2, box.h / 2});
    Box inner = box.grown(-round);
    // From the bottom right clockwise, because ImGui's angle 0 points to the right and grows
    // downwards: the quarter that starts at 0 belongs to this corner.
    Point corners[] = {
        {inner.right(), inner.bottom()}, {inner.x, inner.bottom()}, inner.at(), {inner.right(), inner.y}};
    for (int i = 0; i < 4; ++i) {
      if (round < 0.5f)
        list_.PathLineTo(vec(corners[i]));
      else
        list_.PathArcTo(vec(corners[i]), round, kQuarter * static_cast<float>(i),
                        kQuarter * static_cast<float>(i + 1));
    }
    auto& path = list_._Path;
    auto isSame = [](ImVec2 a, ImVec2 b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) < 0.01f; };
    // Where the radius is half of a side, one arc ends where the next begins, and both points
    // would be kept.
    path.resize(static_cast<int>(std::unique(path.begin(), path.end(), isSame) - path.begin()));
    if (path.Size > 1 && isSame(path.front(), path.back())) path.pop_back();
  }

  std::span<ImDrawVert> vertices() {
    return {list_.VtxBuffer.Data + first_, list_.VtxBuffer.Data + list_.VtxBuffer.Size};
  }

 private:
  void sharp(Box box, float line) {
    usePage();
    auto fill = [&](Box part) {
      list_.AddRectFilled(vec(part.at()), {part.right(), part.bottom()}, colour_);
    };
    if (line == 0) return fill(box);
    for (float y : {box.y, box.bottom() - line}) fill({box.x, y, box.w, line});
    // The sides leave out the height of the top and bottom lines: painted twice, a translucent
    // colour would be darker in the corners.
    for (float x : {box.x, box.right() - line}) fill({x, box.y + line, line, box.h - 2 * line});
  }
  void polygon(Box box, float round, float line) {
    usePage();
    // ImGui draws a line to both sides of its path, so the path lies half a line inside: a line of
    // 4 with a radius of 30 runs 2 further in with a radius of 28.
    outline(box.grown(-line / 2), round - line / 2);
    if (line > 0)
      list_.PathStroke(colour_, ImDrawFlags_Closed, line);
    else
      list_.PathFillConvex(colour_);
  }
  Point pixel(Point p) const {
    p = p * place_.density;
    // A turned place gets its corner only in the destructor, after the turn.
    if (!isTurned()) p = p + place_.corner;
    return crisp_ ? Point{std::round(p.x), std::round(p.y)} : p;
  }
  uintptr_t current() const { return reinterpret_cast<uintptr_t>(list_._CmdHeader.TextureId); }

  Canvas::Frame& frame_;
  ImDrawList& list_;
  const Canvas::Frame::Place& place_;
  int first_;
  ImU32 colour_;
  bool crisp_;
};

}  // namespace

Canvas::Canvas(Fonts& fonts, Pictures& pictures) : frame_(std::make_unique<Frame>(fonts, pictures)) {}
Canvas::~Canvas() = default;

Size Canvas::stage() const { return frame_->stage; }

void Canvas::clear() { frame_->start(); }

void Canvas::box(Box where, Colour colour, float round) {
  Shape shape(*frame_, colour);
  shape.draw(shape.at(where), {shape.length(round)});
}

void Canvas::shade(Box where, Colour top, Colour bottom, float round) {
  Shape shape(*frame_, colours::white);
  Box box = shape.at(where);
  shape.draw(box, {shape.length(round)});
  auto& place = frame_->places.back();
  // Not-a-number differs from everything, so the first vertex works out its colour.
  float height = NAN;  // most vertices have that of the one before
  ImU32 colour = 0;
  // The shape was drawn in white and is coloured here by height, while it is still upright. Pieces
  // that reach beyond the box are held to its end colours, and vertices without alpha stay
  // transparent, which keeps the edge soft. An empty box has no vertices, so its height never
  // divides.
  for (auto& vertex : shape.vertices()) {
    if (vertex.pos.y != std::exchange(height, vertex.pos.y))
      colour = pack(place.shown(top.towards(bottom, std::clamp((height - box.y) / box.h, 0.f, 1.f))));
    bool isEdge = (vertex.col & IM_COL32_A_MASK) == 0;
    vertex.col = isEdge ? colour & ~IM_COL32_A_MASK : colour;
  }
}

void Canvas::frame(Box where, Colour colour, float thickness, float round) {
  Shape shape(*frame_, colour);
  shape.draw(shape.at(where), {shape.length(round), shape.thickness(thickness)});
}

void Canvas::line(Point from, Point to, Colour colour, float thickness) {
  Shape shape(*frame_, colour);
  if (!shape.isSeen() || !std::isfinite(from.x + from.y + to.x + to.y)) return;
  shape.usePage();
  float line = shape.thickness(thickness);
  // A line of odd thickness runs through the middle of pixels.
  float middle = shape.isCrisp() && std::fmod(line, 2.f) == 1 ? 0.5f : 0;
  const Point inMiddle{middle, middle};
  shape.stroke(shape.at(from) + inMiddle, shape.at(to) + inMiddle, line);
}

void Canvas::arc(Point centre, float radius, float from, float to, Colour colour, float thickness) {
  Shape shape(*frame_, colour);
  if (!shape.isSeen() || !std::isfinite(centre.x + centre.y + radius + from + to)) return;
  radius = shape.length(radius);
  const float part = (to - from) / 360;
  // The length of the arc in pixels. It is negative if `to` lies before `from`, and then nothing
  // is drawn either.
  if (4 * kQuarter * radius * part < 0.5f) return;  // it has no pixel
  shape.usePage();
  // Degrees start at the top and run clockwise, ImGui's angles start at the right: 90 degrees give
  // 0.
  auto angle = [](float degrees) { return (degrees / 90 - 1) * kQuarter; };
  // Left to itself, ImGui gives a piece of a large ring the more corners the shorter it is.
  const float corners =
      std::ceil(part * static_cast<float>(frame_->list->_CalcCircleAutoSegmentCount(radius)));
  frame_->list->PathArcTo(vec(shape.at(centre)), radius, angle(from), angle(to), static_cast<int>(corners));
  frame_->list->PathStroke(shape.colour(), 0, shape.thickness(thickness));
}

void Canvas::triangle(Point a, Point b, Point c, Colour colour) {
  Shape shape(*frame_, colour);
  if (!shape.isSeen() || !std::isfinite(a.x + a.y + b.x + b.y + c.x + c.y)) return;
  shape.usePage();
  // The order of the corners is tested on these mapped points, since that is how they are drawn.
  a = shape.at(a), b = shape.at(b), c = shape.at(c);
  // Smooth edges need the corners clockwise.
  if ((b.x - a.x) * (c.y - a.y) < (c.x - a.x) * (b.y - a.y)) std::swap(b, c);
  for (Point corner : {a, b, c}) frame_->list->PathLineTo(vec(corner));
  frame_->list->PathFillConvex(shape.colour());
}

void Canvas::disc(Point centre, float radius, Colour colour) {
  box({centre.x - radius, centre.y - radius, 2 * radius, 2 * radius}, colour, radius);
}

void Canvas::shadow(Box where, float round, float blur, Colour colour) {
  Shape shape(*frame_, colour);
  shape.draw(shape.at(where), {shape.length(round), 0, shape.length(blur)});
}

void Canvas::text(const TextLayout& layout, Point at, Colour tint) {
  Shape shape(*frame_, tint);
  float size = shape.length(layout.letterSize);
  // Written this way round, the test also stops a size that is not a number.
  if (!shape.isSeen() || !(size >= 1) || !std::isfinite(at.x + at.y)) return;
  auto& list = *frame_->list;
  auto& atlas = frame_->fonts.atlas();
  auto& place = frame_->places.back();

  // Upright letters keep to the pixels for which they were drawn. In a scaled place they are drawn in whole
  // sizes, so that a panel which grows into view doesn't fill the atlas.
  float drawn = std::min(shape.isCrisp() ? size : std::round(size), GlyphAtlas::largest);
  // Upright letters below the largest size are used as they come from the atlas. Others are
  // stretched: with a largest size of 100, letters of 200 are drawn at 100 and zoomed by 2.
  bool upright = !shape.isTurned() && drawn < GlyphAtlas::largest;
  float zoom = upright ? 1 : size / drawn;
  float steps = drawn < kSmallText ? 4 : 1;  // places within a pixel: small letters need even distances
  auto clip = list._ClipRectStack.back();
  // The text changes sides as a whole, and its letters stay readable: 30 wide at 10 in a place of
  // 100, it starts at 60.
  if (place.mirrored) at.x = place.width - at.x - layout.size.w;
  // A colour with a negative part, so that the first glyph packs its own.
  Colour last{-1, 0, 0, 0};
  ImU32 colour = 0;
  for (auto& glyph : layout.glyphs) {
    Point pen = (at + glyph.at) * place.density;
    float shift = 0;
    if (!shape.isTurned()) {
      pen = pen + place.corner;
      // Lines far above or below the clipped area are passed over before the atlas is asked for
      // their letters. The margins of one and two letter sizes leave room for parts that reach
      // out.
      if (pen.y + size < clip.y || pen.y - 2 * size > clip.w) continue;
    }
    if (upright) {
      // With 4 steps, 10.3 becomes 10.25: the letter is placed at pixel 10 and taken from the
      // atlas in a drawing shifted by 0.25.
      float x = std::floor(pen.x * steps + 0.5f) / steps;
      pen = {std::floor(x), std::round(pen.y)};
      shift = x - pen.x;
    }
    auto& picture = atlas.find(glyph.font, glyph.index, drawn * glyph.scale, shift);
    if (picture.box.empty()) continue;
    if (glyph.colour != last) colour = pack(place.shown((last = glyph.colour) * tint));
    Point from = pen + picture.box.at() * zoom, to = from + Point{picture.box.w, picture.box.h} * zoom;
    // The page has to be set before space is reserved, since a change of texture starts a new draw
    // command and the indices count for the current one.
    shape.use(picture.page);
    list.PrimReserve(6, 4);
    list.PrimRectUV(vec(from), vec(to), vec(picture.from), vec(picture.to), colour);
  }
}

void Canvas::begin(Box place, const Pose& pose, bool grey) {
  auto& outer = frame_->places.back();
  // Starts as a copy, so whatever isn't set below, such as the mirroring, is taken over from the
  // outer place.
  Frame::Place inner = outer;
  place.x += pose.move.x;
  place.y += pose.move.y;
  inner.width = place.w;
  place = outer.facing(place);
  // A scale of 0, below 0 or not a number gives density 0, at which shapes count as unseen.
  inner.density = pose.scale > 0 ? outer.density * pose.scale : 0;
  inner.tint = outer.tint * pose.tint;
  inner.grey = outer.grey || grey;
  inner.clips = frame_->list->_ClipRectStack.Size;
  if (pose.turn != 0 && std::isfinite(pose.turn)) {
    float angle = pose.turn * kQuarter / 90, c = std::cos(angle), s = std::sin(angle);
    // Adds the two turns by their sines and cosines: 30 degrees inside 60 give 90.
    inner.cos = outer.cos * c - outer.sin * s;
    inner.sin = outer.sin * c + outer.cos * s;
  }
  auto turned = [](const Frame::Place& by, Point p) {
    return Point{p.x * by.cos - p.y * by.sin, p.x * by.sin + p.y * by.cos};
  };
  Point half{place.w / 2, place.h / 2};
  // The corner is derived from the middle, so a place grows and turns around its middle. One of
  // 100 by 50 at the origin, scaled by 2, keeps its middle at 50, 25 and gets its corner at -50,
  // -25.
  inner.middle = outer.corner + turned(outer, place.centre() * outer.density);
  inner.corner = inner.middle - turned(inner, half * inner.density);
  inner.wide = pose.wide;
  inner.first = frame_->list->VtxBuffer.Size;
  frame_->places.push_back(inner);
  // What moves keeps its shape to the pixel.
  if (frame_->isCrisp()) {
    auto& corner = frame_->places.back().corner;
    corner = {std::round(corner.x), std::round(corner.y)};
  }
}

void Canvas::end() {
  // The outermost place stays, since drawing reads the topmost one without asking.
  if (frame_->places.size() == 1) return;
  auto& place = frame_->places.back();
  // What an exception left clipped ends here.
  while (frame_->list->_ClipRectStack.Size > place.clips) unclip();
  if (place.wide != 1) {
    auto& vertices = frame_->list->VtxBuffer;
    // Squeezes everything drawn since begin(), inner places included, towards the middle along the
    // place's own horizontal. At a width of 0.25, a vertex 40 to the right moves back by 30 and
    // ends at 10.
    for (int i = place.first; i < vertices.Size; ++i) {
      auto& at = vertices[i].pos;
      float from = (at.x - place.middle.x) * place.cos + (at.y - place.middle.y) * place.sin;
      float by = from * (place.wide - 1);
      at = {at.x + by * place.cos, at.y + by * place.sin};
    }
  }
  frame_->places.pop_back();
}

// Holds for what is drawn from now on in this place, and for places begun inside it later, which
// copy it.
void Canvas::mirror(bool on) { frame_->places.back().mirrored = on; }

void Canvas::clip(Box where) {
  auto& place = frame_->places.back();
  where = place.facing(where);
  // ImGui clips only to upright boxes, so a turned one is replaced by the upright box around its
  // four corners. The last argument of PushClipRect cuts it with the area already in force.
  float l = INFINITY, t = INFINITY, r = -INFINITY, b = -INFINITY;
  for (Point p : {where.at(), Point{where.right(), where.y}, Point{where.x, where.bottom()},
                  Point{where.right(), where.bottom()}}) {
    p = p * place.density;
    p = place.corner + Point{p.x * place.cos - p.y * place.sin, p.x * place.sin + p.y * place.cos};
    l = std::min(l, p.x), r = std::max(r, p.x), t = std::min(t, p.y), b = std::max(b, p.y);
  }
  frame_->list->PushClipRect({std::round(l), std::round(t)}, {std::round(r), std::round(b)}, true);
}

void Canvas::unclip() {
  // The first clipped area is kept, so one call too many does no harm.
  if (frame_->list->_ClipRectStack.Size > 1) frame_->list->PopClipRect();
}

namespace {

// One word to a line, so that a name fits into a small square.
std::string inLines(std::string_view name) {
  std::string lines;
  for (size_t i = 0; i < name.size(); ++i) {
    auto isUpper = [&](size_t at) { return name[at] >= 'A' && name[at] <= 'Z'; };
    // "bigTree_2" becomes three lines: big, Tree, 2. A run of capitals stays together, and a
    // capital after an underscore adds no second break.
    if (i > 0 && isUpper(i) && !isUpper(i - 1) && lines.back() != '\n') lines += '\n';
    lines += name[i] == '_' || name[i] == ' ' ? '\n' : name[i];
  }
  return lines;
}

Colour tileColour(std::string_view name) {
  // A name has the same colour each time: a hash of its letters picks an angle, and the three
  // parts, a third of a turn apart, stay between 0.35 and 0.75.
  uint32_t hash = 2166136261;
  for (char c : name) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619;
  auto part = [&](float shift) {
    float angle = static_cast<float>(hash >> 8 & 0xffff) / 65536.f * 4 * kQuarter;
    return 0.55f + 0.2f * std::cos(angle + shift * 4 * kQuarter);
  };
  return {part(0), part(1 / 3.f), part(2 / 3.f)};
}

// A piece of the box, clockwise from the top of its middle, as a path around the middle.
void sector(ImDrawList& list, Box box, float amount) {
  Point middle = box.centre();
  float end = amount * 4 * kQuarter;
  auto edge = [&](float angle) {
    Point hand{std::sin(angle), -std::cos(angle)};
    // Lengthens the hand until it meets the side of a square of size 1, which is then stretched to
    // the box. At 45 degrees it therefore meets the corner, however long the box is.
    float reach = 0.5f / std::max(std::abs(hand.x), std::abs(hand.y));
    return vec(middle + Point{hand.x * box.w, hand.y * box.h} * reach);
  };
  // The middle has to be the first point: ImGui fills a path as a fan from there, so pieces of
  // more than half come out right too.
  list.PathLineTo(vec(middle));
  list.PathLineTo({middle.x, box.y});
  Point corners[] = {{box.right(), box.y}, {box.right(), box.bottom()}, {box.x, box.bottom()}, box.at()};
  // Corners lie at odd eighths of the turn. An amount of 0.25 passes the first one and ends in the
  // middle of the right side.
  for (int i = 0; i < 4; ++i)
    if (end > kQuarter * (static_cast<float>(i) + 0.5f)) list.PathLineTo(vec(corners[i]));
  list.PathLineTo(edge(end));
}

float cornerOfCloud(int x, int y) {
  // A fixed value from 0 to below 1 for each point of a grid. Points stay distinct while x is
  // below 64; moment() reaches 45 at the last of the 48 columns.
  auto corner = static_cast<uint32_t>(x + 64 * y) * 2654435761u;
  corner = (corner ^ corner >> 15) * 2246822519u;
  return static_cast<float>(corner >> 16) / 65536.f;
}

float cloud(float x, float y) {
  // The cast cuts towards 0, so the coordinates must not be negative. The blend is flat at both
  // ends, which hides the lines of the grid.
  int left = static_cast<int>(x), top = static_cast<int>(y);
  auto soft = [](float part) { return part * part * (3 - 2 * part); };
  float across = soft(x - static_cast<float>(left)), down = soft(y - static_cast<float>(top));
  return std::lerp(std::lerp(cornerOfCloud(left, top), cornerOfCloud(left + 1, top), across),
                   std::lerp(cornerOfCloud(left, top + 1), cornerOfCloud(left + 1, top + 1), across), down);
}

// When a spot of a picture that dissolves has its turn, 0..1. Neighbours come close to each other, so that nobody
// sees a pattern.
float moment(float x, float y) {
  // Large spots with smaller ones on top. Mixed values crowd around the middle, so they are spread
  // out: 0.25 becomes 0.1.
  float mixed = 0.65f * cloud(x / 6, y / 6) + 0.35f * cloud(x / 2 + 20, y / 2);
  return std::clamp(0.5f + 1.6f * (mixed - 0.5f), 0.f, 1.f);
}

}  // namespace

void Canvas::picture(std::string_view name, Box where, Colour tint, Fill fill) {
  if (name.empty() || name == "none") return;
  float amount = fill.amount > 0 ? std::min(fill.amount, 1.f) : 0;
  if (!isSound(where) || amount == 0) return;
  auto found = frame_->pictures.find(name);
  bool dissolves = fill.way == Fill::dissolve && amount < 1;
  // A tile can't dissolve, so it fades as a whole by the same amount.
  if (!found) return missing(name, where, tint.faded(dissolves ? amount : 1), {fill.way, amount});
  Shape shape(*frame_, tint);
  Box box = shape.at(where), part = box;
  if (!shape.isSeen() || !isSound(box)) return;
  if (fill.way == Fill::across) part.w *= amount;
  if (fill.way == Fill::across && frame_->places.back().mirrored) part.x = box.right() - part.w;
  // Filled from below: the height is cut first, and the top then follows from it.
  if (fill.way == Fill::up) part.h *= amount, part.y = box.bottom() - part.h;
  uint32_t halvings = 0;
  // Picks the smallest halved copy that still covers the box both ways: a picture 256 wide in a
  // box 60 wide is halved twice, to 64, if its height allows it.
  while (static_cast<float>(found->width >> (halvings + 1)) >= box.w &&
         static_cast<float>(found->height >> (halvings + 1)) >= box.h)
    ++halvings;
  shape.use(Frame::pictureId(found->number, halvings, frame_->places.back().grey));

  auto& list = *frame_->list;
  auto onPicture = [&](float x, float y) {
    return ImVec2{std::clamp((x - box.x) / box.w, 0.f, 1.f), std::clamp((y - box.y) / box.h, 0.f, 1.f)};
  };
  if (dissolves) {
    constexpr int kColumns = 48;
    // As many rows as keep the cells about square, within limits that bound the number of
    // vertices.
    int rows = static_cast<int>(std::clamp(kColumns * box.h / box.w, 1.f, 96.f));
    list.PrimReserve(6 * kColumns * rows, (kColumns + 1) * (rows + 1));
    auto first = list._VtxCurrentIdx;
    for (int y = 0; y < rows; ++y)
      for (int x = 0; x < kColumns; ++x) {
        auto at = first + static_cast<unsigned>(y * (kColumns + 1) + x), below = at + kColumns + 1;
        for (unsigned corner : {at, at + 1, below + 1, at, below + 1, below})
          list.PrimWriteIdx(static_cast<ImDrawIdx>(corner));
      }
    for (int row = 0; row <= rows; ++row)
      for (int column = 0; column <= kColumns; ++column) {
        auto x = static_cast<float>(column), y = static_cast<float>(row);
        // Each spot fades over a fifth of the whole: one whose moment is 0.5 starts at an amount
        // of 0.4 and is fully seen at 0.6. The factor 1.25 lets the last spots finish by 1.
        float seen = std::clamp((amount * 1.25f - moment(x, y)) * 4, 0.f, 1.f);
        Point at = box.at() + Point{box.w * x / kColumns, box.h * y / static_cast<float>(rows)};
        list.PrimWriteVtx(vec(at), onPicture(at.x, at.y),
                          pack(frame_->places.back().shown(tint.faded(seen))));
      }
    return;
  }
  bool round = fill.way == Fill::round && amount < 1;
  // Two triangles are enough for an upright picture. Turned ones take the path below, whose fill
  // can smooth the slanting edges.
  if (!round && !shape.isTurned()) {
    list.PrimReserve(6, 4);
    list.PrimRectUV(vec(part.at()), {part.right(), part.bottom()}, onPicture(part.x, part.y),
                    onPicture(part.right(), part.bottom()), shape.colour());
    return;
  }
  if (round)
    sector(list, box, amount);
  else
    shape.outline(part, 0);
  list.PathFillConvex(shape.colour());
  // The fill gives its vertices the plain white spot of the letters' page. They get their place on
  // the picture here, from positions that are still upright.
  for (auto& vertex : shape.vertices()) vertex.uv = onPicture(vertex.pos.x, vertex.pos.y);
}

// A tile in a colour of its own, with the picture's name.
void Canvas::missing(std::string_view name, Box where, Colour tint, Fill fill) {
  Colour colour = tileColour(name) * tint, dark = colour * Colour{0.6f, 0.6f, 0.65f};
  float round = std::min({where.w, where.h, 40.f}) * 0.15f;
  Box part = where;
  if (fill.way == Fill::across) part.w *= fill.amount;
  if (fill.way == Fill::up) part.h *= fill.amount, part.y = where.bottom() - part.h;
  // Cuts the tile to the filled part, so that its shading and name stay where they are while it
  // fills. The unclip() at the end belongs to it.
  clip(part);
  if (fill.way == Fill::round && fill.amount < 1) {
    Shape shape(*frame_, colour);
    shape.usePage();
    sector(*frame_->list, shape.at(where), fill.amount);
    frame_->list->PathFillConvex(shape.colour());
  } else {
    shade(where, colour, dark, round);
    frame(where, Colour{1, 1, 1, 0.35f} * tint, 1, round);
  }

  TextStyle style{.size = 10, .colour = colours::white, .bold = true, .tags = false, .align = Align::centre};
  auto lines = inLines(name);
  auto size = frame_->fonts.layout(lines, style).size;
  // The name was measured at size 10 and is laid out again to fit, at 16 at most. In a tile of 60
  // by 60, lines measuring 40 by 20 get the factor 1.35 and so the size 13.5.
  style.size *= std::min({(where.w - round) / size.w, (where.h - round / 2) / size.h, 1.6f});
  auto text = frame_->fonts.layout(lines, style);
  Point at = where.centre() - Point{text.size.w, text.size.h} * 0.5f;
  // A dark copy slightly lower keeps the white letters readable on a light tile.
  this->text(text, at + Point{0, 0.7f}, Colour{0, 0, 0, 0.5f} * tint);
  this->text(text, at, tint);
  unclip();
}
