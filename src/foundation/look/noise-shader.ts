/** Noise for shaders: `noise` flows from about -1 to 1, `hash` jumps from 0 to 1. */
export const NOISE_SKSL = `
float3 mod289(float3 x) { return x - floor(x / 289.0) * 289.0; }
float3 permute(float3 x) { return mod289((34.0 * x + 1.0) * x); }

// Simplex noise, from about -1 to 1.
float noise(float2 v) {
  const float skew = 0.366025403784439;
  const float unskew = 0.211324865405187;
  float2 i = floor(v + dot(v, float2(skew)));
  float2 x0 = v - i + dot(i, float2(unskew));
  float2 i1 = x0.x > x0.y ? float2(1.0, 0.0) : float2(0.0, 1.0);
  float2 x1 = x0 + unskew - i1;
  float2 x2 = x0 - 0.577350269189626;
  i = i - floor(i / 289.0) * 289.0;
  float3 p = permute(permute(i.y + float3(0.0, i1.y, 1.0)) + i.x + float3(0.0, i1.x, 1.0));
  float3 m = max(0.5 - float3(dot(x0, x0), dot(x1, x1), dot(x2, x2)), 0.0);
  m = m * m;
  m = m * m;
  float3 gx = 2.0 * fract(p * 0.024390243902439) - 1.0;
  float3 gy = abs(gx) - 0.5;
  gx = gx - floor(gx + 0.5);
  m *= 1.79284291400159 - 0.85373472095314 * (gx * gx + gy * gy);
  float3 g = float3(gx.x * x0.x + gy.x * x0.y, gx.y * x1.x + gy.y * x1.y, gx.z * x2.x + gy.z * x2.y);
  return 130.0 * dot(m, g);
}

float hash(float2 p) {
  float3 q = fract(p.xyx * 0.1031);
  q += dot(q, q.yzx + 33.33);
  return fract((q.x + q.y) * q.z);
}
`;
