import { NOISE_SKSL } from '@/foundation/look/noise-shader';

/**
 * Blobs of colour that swirl over a ground. As `uE` goes from 0 to 1 they take on the colours of a picture, which breaks
 * through where they are densest and comes into focus. The picture comes in four sizes, blurred in advance.
 */
export const PAINT_SKSL = `
uniform float2 uSize;
uniform float uDensity;
uniform float uT;
uniform float uE;
uniform float uIn;
uniform float uFrame;
uniform float uDark;
uniform float3 uBg;
uniform float3 uC[7];
uniform float2 uCover;
uniform float2 uTexel;
uniform shader uSharp;
uniform shader uSoft;
uniform shader uSofter;
uniform shader uSoftest;

${NOISE_SKSL}
float2 covered(float2 uv) { return 0.5 + (uv - 0.5) * uCover; }

// How often the picture's shorter side, taken as 1024, is halved.
float3 level(float2 uv, float lod) {
  if (lod < 2.0) return mix(uSharp.eval(uv).rgb, uSoft.eval(uv).rgb, lod / 2.0);
  if (lod < 4.0) return mix(uSoft.eval(uv).rgb, uSofter.eval(uv).rgb, (lod - 2.0) / 2.0);
  return mix(uSofter.eval(uv).rgb, uSoftest.eval(uv).rgb, min((lod - 4.0) / 2.5, 1.0));
}

float2 spiral(float f, float start, float reach) {
  float a = f * 2.3999632 + start;
  return float2(cos(a), sin(a)) * uTexel * sqrt(f / 6.0) * reach;
}

float3 blurred(float2 place, float lod, float2 px) {
  float2 uv = covered(place);
  if (lod < 0.02) return uSharp.eval(uv).rgb;
  float reach = exp2(lod) * 1.1 / 1024.0;
  float start = hash(px) * 6.2831853;
  float3 sum = level(uv, lod);
  for (int i = 0; i < 6; i++) sum += level(uv + spiral(float(i) + 0.5, start, reach), lod);
  return sum / 7.0;
}

float3 haze(float2 place, float2 px) {
  float2 uv = covered(place);
  float reach = exp2(6.5) * 1.1 / 1024.0;
  float start = hash(px) * 6.2831853;
  float3 sum = uSoftest.eval(uv).rgb;
  for (int i = 0; i < 6; i++) sum += uSoftest.eval(uv + spiral(float(i) + 0.5, start, reach)).rgb;
  return sum / 7.0;
}

float3 scene(float2 uv, float2 px) {
  float aspect = uSize.x / uSize.y;
  float2 p = float2((uv.x - 0.5) * aspect, uv.y - 0.5);
  float t = uT;
  float2 warp = float2(
    noise(1.5 * p + float2(0.16 * t, -0.11 * t)),
    noise(1.5 * p + float2(-0.13 * t, 0.18 * t) + 7.3));
  float2 q = p + 0.085 * warp;
  float turn = 0.21 * t;
  float co = cos(turn);
  float si = sin(turn);
  float grown = 0.45 + 0.55 * uIn;

  float3 colours = float3(0.0);
  float density = 0.0;
  for (int i = 0; i < 7; i++) {
    float n = float(i);
    float s1 = 0.38 + 0.09 * n;
    float s2 = 0.33 + 0.08 * mod(3.0 * n, 7.0);
    float h = 2.39 * n;
    float2 c = float2(
      0.27 * aspect * sin(t * s1 + h) + 0.06 * sin(2.3 * t * s1 + 1.4 * h),
      0.33 * cos(t * s2 + 1.3 * h + 0.6) + 0.06 * cos(1.9 * t * s2 + h));
    c = float2(c.x * co + c.y * si, -c.x * si + c.y * co);
    float r = (0.16 + 0.05 * sin(1.7 * n + 0.9 * t)) * grown;
    float2 d = q - c;
    float g = exp(-dot(d, d) / (r * r));
    colours += uC[i] * g;
    density += g;
  }
  float3 blob = colours / max(density, 0.0001);
  float cover = smoothstep(0.12, 1.0, density) * uIn;
  float3 field = mix(uBg, blob, cover);
  if (uE <= 0.0) return field;

  float v = 1.0 - uE;
  float3 hint = haze(uv + 0.03 * v * warp, px);
  field = mix(field, mix(blob, hint, 0.85), smoothstep(0.0, 0.45, uE) * cover);
  field = mix(field, hint, 0.7 * smoothstep(0.05, 0.6, uE));

  float front = 0.8 * density + 0.4 * noise(2.2 * p + float2(3.1, -0.05 * t));
  float threshold = mix(2.6, -0.8, uE);
  float shown = max(smoothstep(threshold - 0.35, threshold + 0.35, front), smoothstep(0.86, 1.0, uE));
  float2 place = 0.5 + (uv - 0.5) / (1.0 + 0.07 * v * v * v) + 0.045 * v * v * warp;
  float lod = 6.5 * (1.0 - smoothstep(0.08, 1.0, uE));
  return mix(field, blurred(place, lod, px), shown);
}

half4 main(float2 position) {
  float2 px = floor(position * uDensity) + 0.5;
  float3 colour = scene(position / uSize, px);
  float grain = (hash(px + 17.31 * uFrame) - 0.5) * mix(0.055, 0.07, uDark);
  colour += grain * (1.0 - smoothstep(0.75, 1.0, uE));
  return half4(half3(clamp(colour, 0.0, 1.0)), 1.0);
}
`;
