#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class RenderTarget;
struct PixelBox;

// A fragment shader, read from the resources, through which a camera's finished image is drawn. The shader is given
// `vec4 Image(vec2 at)`, `vec2 uv` and `float time`, writes `vec4 color`, and may declare float uniforms of its own.
class ImagePass {
 public:
  explicit ImagePass(std::string shaderResource) : resource(std::move(shaderResource)) {}
  ~ImagePass();
  ImagePass(const ImagePass&) = delete;
  ImagePass& operator=(const ImagePass&) = delete;

  void SetFloat(std::string_view name, float value);
  // False when the shader is missing or broken, which is logged once.
  bool Prepare();
  // Into the viewport of whatever is bound.
  void Draw(RenderTarget& image, const PixelBox& viewport);

 private:
  std::string resource;
  std::vector<std::pair<std::string, float>> floats;
  unsigned program = 0;
  int context = 0;
};

}  // namespace engine
