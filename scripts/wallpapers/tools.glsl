// What the scenes share. Colours are mixed in OKLab, where a blend of two clean colours stays clean.
// Points: x runs from 0 to 1 across the picture, y from 0 at its top in the same scale.

vec3 oklch(float lightness, float chroma, float hue) {
  float angle = radians(hue);
  return vec3(lightness, chroma * cos(angle), chroma * sin(angle));
}

vec3 toLinear(vec3 lab) {
  float l = lab.x + 0.3963377774 * lab.y + 0.2158037573 * lab.z;
  float m = lab.x - 0.1055613458 * lab.y - 0.0638541728 * lab.z;
  float s = lab.x - 0.0894841775 * lab.y - 1.2914855480 * lab.z;
  vec3 cone = vec3(l * l * l, m * m * m, s * s * s);
  return vec3(
    dot(cone, vec3(4.0767416621, -3.3077115913, 0.2309699292)),
    dot(cone, vec3(-1.2684380046, 2.6097574011, -0.3413193965)),
    dot(cone, vec3(-0.0041960863, -0.7034186147, 1.7076147010))
  );
}

vec3 toStored(vec3 linear) {
  linear = clamp(linear, 0.0, 1.0);
  return mix(12.92 * linear, 1.055 * pow(linear, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, linear));
}

float random(vec2 at) {
  uvec2 bits = uvec2(ivec2(floor(at)) + 32768) * uvec2(1597334673u, 3812015801u);
  uint mixed = (bits.x ^ bits.y) * 1597334673u;
  mixed = (mixed ^ (mixed >> 15)) * 2246822519u;
  return float(mixed ^ (mixed >> 13)) / 4294967295.0;
}

// Smooth to its second derivative, so that light on it shows no grid.
float noise(vec2 at) {
  vec2 cell = floor(at);
  vec2 part = at - cell;
  part = part * part * part * (part * (part * 6.0 - 15.0) + 10.0);
  return mix(
    mix(random(cell), random(cell + vec2(1.0, 0.0)), part.x),
    mix(random(cell + vec2(0.0, 1.0)), random(cell + vec2(1.0, 1.0)), part.x),
    part.y
  );
}

float clouds(vec2 at, int octaves) {
  float sum = 0.0;
  float weight = 0.5;
  for (int octave = 0; octave < octaves; octave++) {
    sum += weight * noise(at);
    at = mat2(0.8, 0.6, -0.6, 0.8) * at * 2.03 + 17.0;
    weight *= 0.5;
  }
  return sum / (1.0 - 2.0 * weight);
}

// A soft round light: 1 at its centre.
float glow(vec2 at, vec2 centre, vec2 size) {
  vec2 away = (at - centre) / size;
  return exp(-dot(away, away));
}

// Whether a point lies on a pine that stands at `foot` and is `height` tall.
float pine(vec2 at, vec2 foot, float height, float seed) {
  float down = (at.y - foot.y) / height + 1.0;
  float branches = 0.55 + 0.45 * fract(down * 6.0 + seed);
  float halfWidth = 0.23 * height * down * branches + 0.008 * height;
  return step(0.0, down) * step(abs(at.x - foot.x), halfWidth);
}
