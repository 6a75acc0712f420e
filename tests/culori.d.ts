/** The colour library, which checks the app's own colour sums in tests, comes without types. */
declare module 'culori' {
  export function converter(mode: 'oklch'): (color: string) => { l: number; c: number; h?: number };
  export function converter(mode: 'rgb'): (color: string) => { r: number; g: number; b: number };
  export function wcagLuminance(color: string): number;
}
