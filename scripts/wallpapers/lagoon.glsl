// Light on the floor of clear water.
float net(vec2 at) {
  at += 0.55 * (vec2(noise(at * 0.9), noise(at * 0.9 + 37.0)) - 0.5) + 0.22 * (vec2(noise(at * 2.1 + 5.0), noise(at * 2.1 + 51.0)) - 0.5);
  vec2 cell = floor(at);
  float nearest = 9.0;
  float second = 9.0;
  for (int near = 0; near < 25; near++) {
    vec2 corner = cell + vec2(near % 5, near / 5) - 2.0;
    vec2 away = corner + vec2(random(corner), random(corner + 211.0)) - at;
    float distance = length(away);
    second = min(second, max(nearest, distance));
    nearest = min(nearest, distance);
  }
  return exp(-5.5 * (second - nearest));
}

vec3 scene(vec2 at) {
  float depth = clamp((at.y + 0.45 * at.x + 0.30 * (clouds(at * 1.3 + 2.0, 3) - 0.5)) / 2.5, 0.0, 1.0);
  vec3 color = mix(oklch(0.90, 0.06, 195.0), oklch(0.66, 0.105, 218.0), smoothstep(0.0, 0.5, depth));
  color = mix(color, oklch(0.30, 0.085, 240.0), smoothstep(0.38, 1.0, depth));
  float light = net(at * vec2(5.0, 6.5)) * (0.35 + 0.65 * net(at * vec2(3.1, 4.0) + 40.0));
  color = mix(color, oklch(0.98, 0.025, 195.0), 0.75 * light * (1.0 - 0.92 * smoothstep(0.1, 0.85, depth)));
  return toLinear(color);
}
