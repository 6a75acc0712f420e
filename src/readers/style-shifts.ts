import { shiftOfStyle, type Shift } from '@/foundation/raised-signs';

/** Takes down the classes of a sheet of styles that raise or lower words. */
export function noteShifts(sheet: string, shifts: Map<string, Shift>) {
  for (const rule of sheet.split('}')) {
    const [selectors = '', style = ''] = rule.split('{');
    const shift = shiftOfStyle(style);
    if (!shift) continue;
    for (const selector of selectors.split(',')) {
      const [, name] = /\.([\w-]+)$/.exec(selector.trim()) ?? [];
      if (name) shifts.set(name, shift);
    }
  }
}
