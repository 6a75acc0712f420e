// Ridges behind ridges under an evening sky.
float top(float x, float layer, int octaves) {
  float depth = layer / 6.0;
  float peaks = clouds(vec2(x * (1.2 + 0.7 * depth) + 5.3 * layer + 11.0, 3.7 * layer), octaves) - 0.5;
  return 1.30 + 0.115 * layer + (0.42 + 0.12 * depth) * peaks;
}

vec3 scene(vec2 at) {
  vec3 color = mix(oklch(0.30, 0.13, 296.0), oklch(0.56, 0.19, 322.0), smoothstep(0.0, 0.85, at.y));
  color = mix(color, oklch(0.78, 0.15, 4.0), smoothstep(0.55, 1.34, at.y));
  color = mix(color, oklch(0.93, 0.075, 55.0), 0.85 * glow(at, vec2(0.64, 1.36), vec2(0.60, 0.28)));

  // Long thin clouds, lit from below.
  vec2 drift = vec2(at.x * 1.2 + at.y * 0.5, at.y * 6.5);
  float streak = clouds(drift + 0.9 * clouds(drift * 1.7 + 5.0, 3) + 3.0, 6);
  float lit = smoothstep(0.47, 0.78, streak) * smoothstep(0.22, 0.75, at.y) * smoothstep(1.36, 0.9, at.y);
  color = mix(color, mix(oklch(0.72, 0.17, 345.0), oklch(0.88, 0.10, 30.0), smoothstep(0.5, 1.1, at.y)), 0.6 * lit);

  for (float layer = 0.0; layer < 7.0; layer++) {
    float depth = layer / 6.0;
    float haze = smoothstep(0.0, 0.30, at.y - top(at.x, layer, 1));
    vec3 rock = mix(oklch(0.68, 0.165, 336.0), oklch(0.17, 0.085, 296.0), pow(depth, 0.72));
    vec3 air = mix(oklch(0.79, 0.13, 350.0), oklch(0.27, 0.12, 306.0), pow(depth, 0.8));
    color = mix(color, mix(rock, air, haze), smoothstep(-0.0006, 0.0006, at.y - top(at.x, layer, 6)));
  }
  return toLinear(color);
}
