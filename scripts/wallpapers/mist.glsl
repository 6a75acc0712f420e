// Wooded ridges that fade into white air.
float top(float x, float layer, int octaves) {
  float depth = layer / 6.0;
  float peaks = clouds(vec2(x * (1.1 + 0.4 * depth) + 4.3 * layer, 9.1 * layer), octaves) - 0.5;
  return 0.98 + 0.165 * layer + (0.38 + 0.16 * depth) * peaks;
}

float wood(vec2 at, float layer) {
  float width = 0.004 + 0.0035 * layer;
  float covered = step(top(at.x, layer, 5) - 0.6 * width, at.y);
  for (float near = -3.0; near <= 3.0; near++) {
    float cell = floor(at.x / width) + near;
    float seed = random(vec2(cell, 31.0 * layer));
    float x = (cell + seed) * width;
    float height = width * (2.2 + 3.2 * random(vec2(cell, 77.0 * layer)));
    covered = max(covered, pine(at, vec2(x, top(x, layer, 5) + 0.3 * width), height, seed));
  }
  return covered;
}

vec3 scene(vec2 at) {
  vec3 color = mix(oklch(0.80, 0.007, 285.0), oklch(0.96, 0.004, 290.0), smoothstep(0.0, 1.1, at.y));
  float sun = length(at - vec2(0.66, 0.60)) / 0.10;
  color = mix(color, oklch(0.99, 0.003, 290.0), max(0.9 * smoothstep(1.01, 0.99, sun), 0.5 * exp(-0.55 * max(0.0, sun - 1.0))));
  for (float layer = 0.0; layer < 7.0; layer++) {
    float depth = layer / 6.0;
    float haze = smoothstep(-0.02, 0.26, at.y - top(at.x, layer, 1)) * (1.0 - 0.55 * depth * depth);
    haze *= 0.85 + 0.3 * (clouds(at * vec2(2.0, 6.0) + layer, 4) - 0.5);
    vec3 rock = mix(oklch(0.87, 0.008, 285.0), oklch(0.30, 0.013, 285.0), pow(depth, 1.15));
    color = mix(color, mix(rock, oklch(0.955, 0.004, 290.0), haze), wood(at, layer));
  }
  return toLinear(color);
}
