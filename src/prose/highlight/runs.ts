export type Tone = 'comment' | 'keyword' | 'type' | 'string' | 'number' | 'variable';

export interface Run {
  text: string;
  tone: Tone | undefined;
}

/** Collects the pieces of a code in order: no run is empty, and no two neighbours have the same tone. */
export class Runs {
  readonly list: Run[] = [];

  add(text: string, tone?: Tone) {
    if (!text) return;
    const last = this.list.at(-1);
    if (last && last.tone === tone) last.text += text;
    else this.list.push({ text, tone });
  }
}
