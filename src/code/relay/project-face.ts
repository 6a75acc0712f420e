import { record, text } from '@/foundation/readers';

/** How the person has marked a project on their computer. */
export type ProjectFace =
  | { kind: 'emoji'; emoji: string }
  | { kind: 'letters'; text: string; tone?: Tone }
  /** A symbol by the phone's name for it. */
  | { kind: 'glyph'; name: string; tone?: Tone };

type Tone = 'red' | 'orange' | 'yellow' | 'green' | 'blue' | 'purple' | 'pink';

/** The computer has more colours than the phone. */
const COLORS: Record<Tone, string[]> = {
  red: ['red', 'rose'],
  orange: ['orange', 'amber'],
  yellow: ['yellow'],
  green: ['lime', 'green', 'emerald', 'teal'],
  blue: ['cyan', 'sky', 'blue', 'indigo'],
  purple: ['violet', 'purple'],
  pink: ['fuchsia', 'pink'],
};
const TONES = new Map(Object.entries(COLORS).flatMap(([tone, colors]) => colors.map((color) => [color, tone as Tone])));

/** The computer's names of symbols where the phone's differ. */
const GLYPHS = new Map([
  ['globe', 'global'],
  ['layout-grid', 'widget'],
  ['zap', 'bolt'],
  ['chart-line', 'chart'],
  ['dollar-sign', 'dollar'],
  ['shopping-cart', 'cart'],
  ['store', 'shop'],
  ['shopping-bag', 'bag'],
  ['message-circle', 'chat'],
  ['mail', 'letter'],
  ['image', 'gallery'],
  ['orbit', 'planet'],
  ['flame', 'fire'],
]);

/** Reads a face as the computer writes it. */
export function faceOf(face: unknown): ProjectFace | undefined {
  const written = record(face);
  if (!written) return undefined;
  const tone = TONES.get(text(written.color) ?? '');
  const toned = tone && { tone };
  const name = text(written.name) ?? '';
  switch (written.kind) {
    case 'emoji': {
      const emoji = text(written.emoji)?.trim();
      return emoji ? { kind: 'emoji', emoji } : undefined;
    }
    case 'monogram':
      return { kind: 'letters', text: text(written.text) ?? '', ...toned };
    case 'lucide':
      return { kind: 'glyph', name: GLYPHS.get(name) ?? name, ...toned };
    default:
      return undefined;
  }
}

const WRITTEN_GLYPHS = new Map([...GLYPHS].map(([written, name]) => [name, written]));

/** The face as the computer writes it. */
export function iconOf(face: ProjectFace | undefined) {
  if (!face) return undefined;
  if (face.kind === 'emoji') return { kind: 'emoji', emoji: face.emoji };
  const color = face.tone ?? 'gray';
  if (face.kind === 'letters') return { kind: 'monogram', text: face.text, color };
  return { kind: 'lucide', name: WRITTEN_GLYPHS.get(face.name) ?? face.name, color };
}
