// Folds of a glowing cloth.
float cloth(vec2 at) {
  vec2 turned = mat2(0.88, 0.47, -0.47, 0.88) * at;
  vec2 pull = vec2(noise(turned * vec2(1.4, 0.8) + 4.0), noise(turned * vec2(1.2, 0.9) + 23.0)) - 0.5;
  turned += 0.75 * pull;
  float across = 9.0 * turned.x + 2.0 * noise(turned * vec2(2.5, 0.8) + 9.0);
  return 0.60 * sin(across) + 0.25 * sin(1.7 * across + 2.0 * turned.y + 1.0) + 0.10 * sin(3.9 * across - 1.6 * turned.y);
}

vec3 scene(vec2 at) {
  const float STEP = 0.002;
  float height = cloth(at);
  vec2 slope = vec2(cloth(at + vec2(STEP, 0.0)) - height, cloth(at + vec2(0.0, STEP)) - height) / STEP;
  vec3 normal = normalize(vec3(-slope * 0.14, 1.0));
  float light = 0.5 + 0.5 * dot(normal, normalize(vec3(-0.80, -0.45, 0.35)));
  float sheen = pow(max(0.0, dot(normal, normalize(vec3(-0.50, -0.30, 0.80)))), 24.0);

  float warm = light * (0.72 + 0.28 * height);
  vec3 color = mix(oklch(0.17, 0.065, 14.0), oklch(0.48, 0.178, 24.0), smoothstep(0.10, 0.52, warm));
  color = mix(color, oklch(0.71, 0.185, 39.0), smoothstep(0.44, 0.90, warm));
  color = mix(color, oklch(0.90, 0.09, 62.0), 0.50 * sheen);
  return toLinear(mix(color, oklch(0.15, 0.055, 12.0), 0.5 * smoothstep(0.8, 2.4, at.y + 0.4 * at.x)));
}
