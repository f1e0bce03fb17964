/*
 * Turns a batch into draw calls. `Get` sets up buffers and blending once for each graphics
 * context; `Draw` then brings the page textures up to date, copies all vertices over in one go and
 * walks the batch's calls, setting clip, shader and texture for each. One shader source gives two
 * programs, a plain one and one with FANCY defined, both linked when first needed. The two buffers
 * stay bound from `Start` on, and `Send` and `Draw` rely on that.
 */
#include "Engine/Draw/Painter.h"

#include <epoxy/gl.h>

#include <cstddef>
#include <cstring>
#include <string>

#include "Engine/Core/Log.h"
#include "Engine/Draw/Pages.h"
#include "Engine/Platform/Window.h"

namespace engine {

namespace {

// Texels are premultiplied, so opacity scales all four parts of `times`. Glow lowers only the
// alpha: at 1 the colour is still added, but nothing behind it is covered.
constexpr std::string_view kVertexShader = R"(
uniform mat4 worldToClip;
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 tint;   // 4096 is 1
layout(location = 3) in vec4 light;  // w: glow
layout(location = 4) in vec4 more;   // layer, grey, dissolve and its shift
out vec4 place;                      // uv, layer, grey
out vec4 times;
out vec4 plus;                       // w: dissolve
#ifdef FANCY
out vec2 pattern;
#endif
void main() {
  gl_Position = worldToClip * vec4(position, 1.0);
  float opacity = tint.a / 4096.0;
  place = vec4(uv, more.x, more.y / 255.0);
  times = vec4(tint.rgb / 4096.0, 1.0 - light.w) * opacity;
  plus = vec4(light.rgb * opacity, more.z / 255.0);
#ifdef FANCY
  pattern = uv * 64.0 + more.w / 16.0;
#endif
})";

// Most draw calls need nothing that FANCY adds, and a software renderer pays for every line of it.
constexpr std::string_view kFragmentShader = R"(
uniform mediump sampler2DArray pages;
in vec4 place;
in vec4 times;
in vec4 plus;
out vec4 color;
#ifdef FANCY
in vec2 pattern;
uniform vec4 roundBox;  // middle and half size, in pixels
uniform float roundRadius;
float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }
float Noise(vec2 at) {
  vec2 cell = floor(at), t = smoothstep(0.0, 1.0, at - cell);
  return mix(mix(Chance(cell), Chance(cell + vec2(1, 0)), t.x),
             mix(Chance(cell + vec2(0, 1)), Chance(cell + vec2(1, 1)), t.x), t.y);
}
#endif
void main() {
  // The bias keeps the larger level until a picture is shown at nearly half its size: sharper than the nearest.
  vec4 texel = texture(pages, place.xyz, -0.4);
#ifdef FANCY
  texel.rgb = mix(texel.rgb, vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))), place.w);
  if (plus.w > 0.0) texel *= clamp((Noise(pattern) - plus.w * 1.1) * 10.0 + 1.0, 0.0, 1.0);
  if (roundRadius > 0.0) {
    vec2 beyond = max(abs(gl_FragCoord.xy - roundBox.xy) - roundBox.zw + roundRadius, 0.0);
    texel *= clamp(roundRadius - length(beyond) + 0.5, 0.0, 1.0);
  }
#endif
  color = texel * times + vec4(plus.rgb * texel.a, 0.0);
})";

GLuint Compile(GLenum kind, std::string_view body) {
  const std::string text = Concat("#version 300 es\nprecision highp float;\n#line 1\n", body);
  const char* start = text.c_str();
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &start, nullptr);
  glCompileShader(shader);
  return shader;
}

// Describes one part of a vertex in the array buffer that is bound at this moment. Normalised
// bytes reach the shader as 0 to 1, others with their plain value.
void SetAttribute(GLuint index, GLint count, GLenum type, bool normalised, size_t offset) {
  glEnableVertexAttribArray(index);
  glVertexAttribPointer(index, count, type, normalised, sizeof(Batch::Vertex), reinterpret_cast<const void*>(offset));
}

Vec2 InPixels(Vec2 share, const PixelBox& viewport) {
  return Vec2(viewport.x, viewport.y) + share * Vec2(viewport.width, viewport.height);
}

// False when the clip leaves no pixel.
bool SetScissor(const Batch::Clip& clip, const PixelBox& viewport) {
  // Put as a negation so that a clip with a NaN in it is refused too.
  if (!(clip.low.x < clip.high.x && clip.low.y < clip.high.y)) return false;
  const Vec2 low = InPixels(clip.low, viewport), high = InPixels(clip.high, viewport);
  // Rounds the edges and not the size, so clips that share an edge neither overlap nor leave a
  // gap: 10.4 to 20.6 becomes 10 to 21, and a neighbour from 20.6 starts at 21.
  const auto whole = [](float at) { return static_cast<int>(std::lround(at)); };
  glScissor(whole(low.x), whole(low.y), whole(high.x) - whole(low.x), whole(high.y) - whole(low.y));
  return true;
}

}  // namespace

Painter& Painter::Get() {
  static Painter painter;
  // A window that was opened anew has a new context, in which none of the old buffers and programs
  // can be used.
  if (painter.context != Window::ContextNumber()) painter.Start();
  return painter;
}

unsigned Painter::Link(std::string_view vertexShader, std::string_view fragmentShader, std::string_view source) {
  const GLuint vertex = Compile(GL_VERTEX_SHADER, vertexShader), fragment = Compile(GL_FRAGMENT_SHADER, fragmentShader);
  GLuint program = glCreateProgram();
  glAttachShader(program, vertex);
  glAttachShader(program, fragment);
  glLinkProgram(program);

  GLint linked = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &linked);
  if (!linked) {
    char ofShader[1024] = {}, ofProgram[1024] = {};
    glGetShaderInfoLog(fragment, sizeof ofShader, nullptr, ofShader);
    glGetProgramInfoLog(program, sizeof ofProgram, nullptr, ofProgram);
    LogError(source, ": ", +ofShader, +ofProgram);
    glDeleteProgram(program);
    program = 0;
  }
  // Shaders that are attached to a program live on until that goes, so this only gives up our hold
  // on them.
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  return program;
}

// Forgets the old names without deleting them, since they belong to another context. The number is
// set after the reset, which would otherwise clear it. The array buffer must be bound before the
// attributes are set, because each of them remembers the buffer it was set with.
void Painter::Start() {
  *this = {};
  context = Window::ContextNumber();
  GLuint buffers[2];
  glGenBuffers(2, buffers);
  glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);

  // Attributes 3 and 4 each read four neighbouring bytes of `Ink`: light with glow, then layer,
  // grey, dissolve and its shift. Reordering those members breaks the shader's input. The last
  // group is not normalised because the layer must arrive as a whole number.
  constexpr size_t kInk = offsetof(Batch::Vertex, ink);
  SetAttribute(0, 3, GL_FLOAT, false, offsetof(Batch::Vertex, position));
  SetAttribute(1, 2, GL_FLOAT, false, offsetof(Batch::Vertex, uv));
  SetAttribute(2, 4, GL_SHORT, false, kInk + offsetof(Ink, tint));
  SetAttribute(3, 4, GL_UNSIGNED_BYTE, true, kInk + offsetof(Ink, light));
  SetAttribute(4, 4, GL_UNSIGNED_BYTE, false, kInk + offsetof(Ink, layer));
  glEnable(GL_BLEND);
  // Colours are premultiplied, so the source is added as it is, and its alpha only says how much
  // of the background goes.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Painter::BindWindow() { glBindFramebuffer(GL_FRAMEBUFFER, 0); }

void Painter::Clear(const PixelBox& box, const Color& color) {
  // The scissor is what confines `glClear` to the box; the viewport does not.
  glEnable(GL_SCISSOR_TEST);
  glScissor(box.x, box.y, box.width, box.height);
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Painter::Send(const Batch& batch) {
  // The indices are the same for every batch, so they are made only when the capacity grows: quad
  // 0 gets 0 1 2 0 2 3, quad 1 gets 4 5 6 4 6 7. Doubling keeps that rare; 3000 quads make room
  // for 6000.
  if (batch.QuadCount() > quadCapacity) {
    quadCapacity = std::max(1024, batch.QuadCount() * 2);
    std::vector<GLuint> indices;
    indices.reserve(quadCapacity * 6);
    for (GLuint i = 0; i < quadCapacity * 4u; i += 4) indices.insert(indices.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(GLuint), indices.data(), GL_STATIC_DRAW);
    glBufferData(GL_ARRAY_BUFFER, quadCapacity * 4 * sizeof(Batch::Vertex), nullptr, GL_STREAM_DRAW);
  }
  // Giving up the old content spares the wait for draws that still read it. Asking for a new buffer would too, but a
  // software driver then allocates one for every draw, and the holes between them cost a fight 30 MB.
  const size_t bytes = batch.Vertices().size_bytes();
  // Mapping a range of no bytes is an error in OpenGL.
  if (bytes == 0) return;
  if (void* buffer = glMapBufferRange(GL_ARRAY_BUFFER, 0, bytes, GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_BUFFER_BIT)) {
    std::memcpy(buffer, batch.Vertices().data(), bytes);
    glUnmapBuffer(GL_ARRAY_BUFFER);
  }
}

const Painter::Program& Painter::Linked(bool isFancy) {
  Program& program = isFancy ? fancy : plain;
  if (!program.id) {
    const char* kind = isFancy ? "#define FANCY\n" : "";
    program.id = Link(Concat(kind, kVertexShader), Concat(kind, kFragmentShader), "the batch's shader");
    // The plain program has no box or radius, so their locations come back as -1.
    program.worldToClip = glGetUniformLocation(program.id, "worldToClip");
    program.roundBox = glGetUniformLocation(program.id, "roundBox");
    program.roundRadius = glGetUniformLocation(program.id, "roundRadius");
  }
  return program;
}

// Links the plain program first and the fancy one on a later call; with both there it does
// nothing.
void Painter::LinkOneAhead() { Linked(plain.id != 0); }

void Painter::Use(const Batch::Call& call, const Batch& batch, const PixelBox& viewport) {
  // Round corners are cut in the fragment shader, so they need the fancy program even if the call
  // itself does not.
  const bool isFancy = call.fancy || call.clip.radius > 0;
  const Program& program = Linked(isFancy);
  glUseProgram(program.id);
  glUniformMatrix4fv(program.worldToClip, 1, GL_FALSE, &batch.WorldToClip()[0][0]);
  if (!isFancy) return;

  const Vec2 low = InPixels(call.clip.roundLow, viewport), high = InPixels(call.clip.roundHigh, viewport);
  // The shader wants the middle and half the size: a box from 100 to 300 gives 200 and 100.
  glUniform4f(program.roundBox, (low.x + high.x) / 2, (low.y + high.y) / 2, (high.x - low.x) / 2, (high.y - low.y) / 2);
  glUniform1f(program.roundRadius, call.clip.radius * viewport.height);
}

int Painter::Draw(const Batch& batch, const PixelBox& viewport) {
  if (batch.QuadCount() == 0) return 0;
  // Comes before the loop, as the calls read from these textures.
  Pages::Get().Upload();
  Send(batch);
  glViewport(viewport.x, viewport.y, viewport.width, viewport.height);
  glEnable(GL_SCISSOR_TEST);

  int sent = 0;
  const std::span<const Batch::Call> calls = batch.Calls();
  for (size_t i = 0; i < calls.size(); ++i) {
    const Batch::Call& call = calls[i];
    // A call ends where the next begins, the last one at the end of the batch: calls from quads 0
    // and 10 of 25 have 10 and 15.
    const int quads = (i + 1 < calls.size() ? calls[i + 1].firstQuad : batch.QuadCount()) - call.firstQuad;
    if (quads == 0 || !SetScissor(call.clip, viewport)) continue;
    Use(call, batch, viewport);
    glBindTexture(GL_TEXTURE_2D_ARRAY, call.texture ? call.texture : Pages::Get().TextureOf(call.array));
    // 15 quads from quad 10 on use vertices 40 to 99, the last one included, and 90 indices that
    // start at byte 240.
    glDrawRangeElements(GL_TRIANGLES, call.firstQuad * 4, (call.firstQuad + quads) * 4 - 1, quads * 6, GL_UNSIGNED_INT,
                        reinterpret_cast<const void*>(call.firstQuad * 6 * sizeof(GLuint)));
    ++sent;
  }
  return sent;
}

}  // namespace engine
