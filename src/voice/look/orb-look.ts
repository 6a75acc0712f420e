import type { OrbMood } from '@/app-state/voice-call';

/** What a mood does to the orb: speed, spin, swirl, warp and dimness of its colours, and how its shapes melt together. */
export const MOODS: Record<OrbMood, readonly number[]> = {
  idle: [0.5, 0.15, 0.35, 0.09, 0, 0.045],
  listening: [0.8, 0.12, 0.2, 0.1, 0, 0.045],
  thinking: [1.6, 1.2, 1.2, 0.14, 0, 0.045],
  speaking: [1.2, 0.9, 1.4, 0.14, 0, 0.045],
  asleep: [0.12, 0.03, 0.1, 0.05, 0.85, 0.045],
};

const GREY = [0.5, 0.5, 0.5];

/** Red, green and blue of a colour, from 0 to 1. */
export function rgbOf(colour: string): number[] {
  const text = colour.trim();
  const long = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})/i.exec(text);
  if (long) return long.slice(1).map((pair) => parseInt(pair, 16) / 255);
  const short = /^#([\da-f])([\da-f])([\da-f])/i.exec(text);
  if (short) return short.slice(1).map((digit) => parseInt(digit + digit, 16) / 255);
  const numbers = /^rgba?\(\s*([\d.]+)[\s,]+([\d.]+)[\s,]+([\d.]+)/i.exec(text);
  return numbers ? numbers.slice(1).map((channel) => Number(channel) / 255) : GREY;
}

export const ORB_PALETTES = {
  light: ['#1b4f9c', '#2a78d6', '#5b9cf0', '#8cc0ff', '#e2efff'].flatMap(rgbOf),
  dark: ['#0e3577', '#2a78d6', '#4f9bff', '#86bcff', '#d4e7ff'].flatMap(rgbOf),
};
