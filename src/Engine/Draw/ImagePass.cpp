/*
 * Draws a finished image through a shader from the resources, as one triangle whose corners come
 * from gl_VertexID, without vertex buffers. SetFloat only stores values; each Draw sends them
 * anew. Prepare links the program when the window's context has changed, and must have returned
 * true before Draw, which does not check.
 */
#include "Engine/Draw/ImagePass.h"

#include <epoxy/gl.h>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Draw/Painter.h"
#include "Engine/Draw/RenderTarget.h"

namespace engine {

namespace {

// One triangle that covers the viewport.
constexpr std::string_view kPassVertexShader = R"(
out vec2 uv;
void main() {
  uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
  gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
})";

constexpr std::string_view kGiven = R"(
uniform mediump sampler2DArray image;
uniform float time;
in vec2 uv;
out vec4 color;
vec4 Image(vec2 at) { return texture(image, vec3(at, 0.0)); }
#line 1
)";

}  // namespace

ImagePass::~ImagePass() {
  // A program's number holds only in the context that made it; in a later one it may name another
  // program.
  if (program && context == Window::ContextNumber()) glDeleteProgram(program);
}

void ImagePass::SetFloat(std::string_view name, float value) {
  for (auto& [known, stored] : floats) {
    if (known != name) continue;
    stored = value;
    return;
  }
  floats.emplace_back(name, value);
}

bool ImagePass::Prepare() {
  if (context == Window::ContextNumber()) return program != 0;
  // Noted before linking, so that a failure is not tried and logged again at the next call.
  context = Window::ContextNumber();
  const std::optional<std::string> text = Resources::Read(resource);
  if (!text) LogError("No shader \"", resource, "\"");
  program = text ? Painter::Link(kPassVertexShader, Concat(kGiven, *text), resource) : 0;
  return program != 0;
}

void ImagePass::Draw(RenderTarget& image, const PixelBox& viewport) {
  glUseProgram(program);
  glUniform1f(glGetUniformLocation(program, "time"), static_cast<float>(Time::Now()));
  // A name the shader lacks gives location -1, which glUniform1f ignores.
  for (const auto& [name, value] : floats) glUniform1f(glGetUniformLocation(program, name.c_str()), value);
  glBindTexture(GL_TEXTURE_2D_ARRAY, image.AsSprite().texture);
  glViewport(viewport.x, viewport.y, viewport.width, viewport.height);
  glDisable(GL_SCISSOR_TEST);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace engine
