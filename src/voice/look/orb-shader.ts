import { NOISE_SKSL } from '@/foundation/look/noise-shader';

/** Up to four rounded shapes that melt together, filled with drifting fields of colour. */
export const ORB_SKSL = `
uniform float uT;
uniform float uRot;
uniform float2 uSize;
uniform float uPixelRatio;
uniform float uWarp;
uniform float uSwirl;
uniform float uDim;
uniform float uK;
uniform float4 uS0;
uniform float4 uS1;
uniform float4 uS2;
uniform float4 uS3;
uniform float3 uBg;
uniform float3 uC0;
uniform float3 uC1;
uniform float3 uC2;
uniform float3 uC3;

${NOISE_SKSL}
float shape(float2 p, float4 s) {
  float2 b = max(s.zw, float2(0.002));
  float r = min(b.x, b.y);
  float2 q = abs(p - s.xy) - b + r;
  return length(max(q, float2(0.0))) + min(max(q.x, q.y), 0.0) - r;
}

float melt(float a, float b) {
  float h = max(uK - abs(a - b), 0.0) / uK;
  return min(a, b) - h * h * uK / 4.0;
}

half4 main(float2 xy) {
  float2 p = 2.0 * (float2(xy.x / uSize.x, 1.0 - xy.y / uSize.y) - 0.5);
  float px = 2.0 / (uSize.x * uPixelRatio);
  float d = melt(melt(melt(shape(p, uS0), shape(p, uS1)), shape(p, uS2)), shape(p, uS3));
  float mask = 1.0 - smoothstep(-px, px, d);
  if (mask <= 0.0) return half4(0.0);

  // The twist grows towards the middle.
  float2 q = p / 0.6;
  float a = uRot + uSwirl * max(0.0, 1.0 - length(p)) * 1.4;
  q = float2(cos(a) * q.x + sin(a) * q.y, -sin(a) * q.x + cos(a) * q.y);
  float2 w = float2(noise(1.5 * q + float2(0.2, -0.13) * uT), noise(1.5 * q + float2(-0.16, 0.22) * uT + 7.3));
  q += w * uWarp;

  float3 sum = float3(0.0);
  float density = 0.0;
  for (int i = 0; i < 6; i++) {
    float j = float(i);
    float s1 = 0.31 + 0.07 * j;
    float s2 = 0.27 + 0.06 * mod(3.0 * j, 6.0);
    float f = 2.39 * j;
    float2 centre = float2(
      0.46 * sin(s1 * uT + f) + 0.1 * sin(2.1 * s1 * uT + 1.4 * f),
      0.46 * cos(s2 * uT + 1.3 * f + 0.6) + 0.1 * cos(1.7 * s2 * uT + f));
    float radius = 0.36 + 0.08 * sin(1.7 * j + 0.8 * uT);
    float2 away = q - centre;
    float weight = exp(-dot(away, away) / (radius * radius));
    float3 colour = i == 0 || i == 4 ? uC0 : i == 1 || i == 5 ? uC1 : i == 2 ? uC2 : uC3;
    sum += colour * weight;
    density += weight;
  }
  float3 colour = mix(uC1, sum / max(density, 0.0001), smoothstep(0.05, 0.9, density));
  float grey = dot(colour, float3(0.3, 0.59, 0.11));
  colour = mix(colour, mix(float3(grey), uBg, 0.4), uDim);
  colour += (hash(xy * uPixelRatio) - 0.5) / 255.0;
  return half4(half3(colour * mask), half(mask));
}
`;
