// Curtains of light over a wooded shore.
vec3 curtain(vec2 at, float seed, float left, float right, float reach) {
  float sway = noise(vec2(at.x * 1.9 + 1.37 * seed, seed + 0.5)) - 0.5;
  sway += 0.35 * (noise(vec2(at.x * 4.7 + 2.61 * seed, 3.5 + seed)) - 0.5);
  float above = mix(left, right, at.x) + 0.42 * sway - at.y;
  // The rays lean away from a point far below.
  float x = at.x + 0.12 * above * (0.35 - at.x);
  float rays = clouds(vec2(x * 13.0 + 3.1 * seed, 0.30 * at.y + seed), 5);
  float body = smoothstep(-0.07, 0.09, above) * exp(-max(0.0, above) / reach) * (0.25 + 2.4 * rays * rays);
  vec3 low = toLinear(oklch(0.82, 0.15, 176.0));
  vec3 middle = toLinear(oklch(0.62, 0.16, 280.0));
  vec3 high = toLinear(oklch(0.56, 0.21, 300.0));
  return body * mix(mix(low, middle, smoothstep(0.02, 0.20, above)), high, smoothstep(0.14, 0.50, above));
}

float shore(float x) {
  return 2.03 + 0.16 * (clouds(vec2(x * 1.6 + 5.0, 2.0), 4) - 0.5);
}

vec3 scene(vec2 at) {
  vec3 light = toLinear(mix(oklch(0.12, 0.05, 285.0), oklch(0.31, 0.085, 262.0), smoothstep(0.1, 2.0, at.y)));
  light += 0.13 * toLinear(oklch(0.80, 0.13, 185.0)) * exp(-pow((at.y - 2.05) / 0.34, 2.0));

  vec2 cell = floor(at * 60.0);
  vec2 star = (cell + 0.2 + 0.6 * vec2(random(cell), random(cell + 99.0))) / 60.0;
  float bright = pow(random(cell + 500.0), 26.0);
  light += 0.9 * bright * exp(-pow(length(at - star) / (0.0007 + 0.0008 * bright), 2.0)) * smoothstep(1.9, 0.5, at.y);

  light += 0.26 * curtain(at, 5.0, 0.42, 0.78, 0.34);
  light += 0.80 * curtain(at, 2.0, 1.42, 0.98, 0.44);
  light += 0.34 * curtain(at, 9.0, 1.60, 1.72, 0.26);

  float covered = step(shore(at.x) - 0.012, at.y);
  for (float near = -4.0; near <= 4.0; near++) {
    const float WIDTH = 0.022;
    float place = floor(at.x / WIDTH) + near;
    float x = (place + random(vec2(place, 7.0))) * WIDTH;
    float height = WIDTH * (2.0 + 4.0 * random(vec2(place, 70.0)));
    covered = max(covered, pine(at, vec2(x, shore(x) + 0.01), height, random(vec2(place, 3.0))));
  }
  return mix(light, toLinear(oklch(0.11, 0.03, 265.0)), covered);
}
