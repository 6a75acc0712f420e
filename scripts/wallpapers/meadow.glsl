// Hills in the first light.
float top(float x, float layer) {
  float depth = layer / 6.0;
  return 0.95 + 0.18 * layer + 0.52 * (clouds(vec2(x * (0.75 + 0.35 * depth) + 7.7 * layer, 1.7 * layer), 2) - 0.5);
}

vec3 scene(vec2 at) {
  vec3 color = mix(oklch(0.76, 0.055, 165.0), oklch(0.95, 0.05, 105.0), smoothstep(-0.1, 0.95, at.y));
  color = mix(color, oklch(0.99, 0.035, 98.0), 0.9 * glow(at, vec2(0.26, 0.80), vec2(0.40, 0.34)));
  for (float layer = 0.0; layer < 7.0; layer++) {
    float depth = layer / 6.0;
    float below = at.y - top(at.x, layer);
    // The light comes from the left: what rises towards it is bright.
    float facing = clamp(0.5 + 0.9 * (top(at.x - 0.02, layer) - top(at.x + 0.02, layer)) / 0.04, 0.0, 1.0);
    float patches = clouds(vec2(at.x * 1.6 + 3.0 * layer, below * 4.0 + layer), 3);
    vec3 bright = mix(oklch(0.91, 0.065, 112.0), oklch(0.68, 0.125, 124.0), depth);
    vec3 shade = mix(oklch(0.85, 0.055, 125.0), oklch(0.36, 0.08, 142.0), depth);
    vec3 hill = mix(shade, bright, clamp(0.15 + 0.6 * facing + 0.7 * (patches - 0.5), 0.0, 1.0) * exp(-2.2 * max(0.0, below)));
    hill = mix(hill, oklch(0.94, 0.05, 106.0), 0.55 * (1.0 - depth) * smoothstep(0.0, 0.25, below));
    color = mix(color, hill, smoothstep(-0.0008, 0.0008, below));
  }
  return toLinear(color);
}
