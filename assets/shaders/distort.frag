// The air over a hot pan: the image wobbles by up to this share of its size.
uniform float _DistortStrength;

void main() {
  vec2 wave = vec2(sin(uv.y * 22.0 + time * 3.1), cos(uv.x * 28.0 + time * 2.3));
  color = Image(uv + wave * _DistortStrength);
}
