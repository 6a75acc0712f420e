import type { Value } from 'convex/values';

/** What happens to the next call of a function, instead of or after its running. */
type Trap = { call: string } & ({ kind: 'fail'; words: string; data?: Value } | { kind: 'cut'; when: 'before' | 'after' });

/** How uploads go: so many bytes a second, and what becomes of the next ones instead of being stored. */
type Uploads = { speed?: number; next: UploadFault[] };
type UploadFault = 'refuse' | 'cut' | 'garble';

/** What befalls the next lines to the person's computers: so many of them, or all. */
type Lines = { fault: object; times?: number };

type Settings = { lines?: Lines; delay?: number; lacks: ReadonlySet<string>; traps: Trap[]; uploads?: Uploads };

/** Faults and slowness on demand, for one account or for everyone. */
export class Switches {
  private readonly settings = new Map<string | undefined, Settings>();

  /** How long a call waits before it is taken. An account's own delay counts before everyone's. */
  delay(account: string | undefined): number {
    return this.settings.get(account)?.delay ?? this.settings.get(undefined)?.delay ?? 0;
  }

  /** Whether the backend is to behave like an older one that knows no such function or argument. */
  lacks(account: string | undefined, name: string): boolean {
    return this.both(account).some((settings) => settings.lacks.has(name));
  }

  /** Takes the next trap that waits for this call, so that it springs once. */
  spring<K extends Trap['kind']>(account: string | undefined, call: string, kind: K, fits: (trap: Extract<Trap, { kind: K }>) => boolean = () => true) {
    for (const { traps } of this.both(account)) {
      const place = traps.findIndex((trap) => trap.call === call && trap.kind === kind && fits(trap as Extract<Trap, { kind: K }>));
      if (place >= 0) return traps.splice(place, 1)[0] as Extract<Trap, { kind: K }>;
    }
    return undefined;
  }

  uploadSpeed(account: string): number {
    return this.both(account).find(({ uploads }) => uploads?.speed)?.uploads?.speed ?? Infinity;
  }

  nextUpload(account: string): UploadFault | undefined {
    return this.both(account).find(({ uploads }) => uploads?.next.length)?.uploads?.next.shift();
  }

  nextLine(account: string): object | undefined {
    const lines = this.both(account).find(({ lines }) => lines && lines.times !== 0)?.lines;
    if (lines?.times) lines.times -= 1;
    return lines?.fault;
  }

  setLine(lines: Lines, account?: string): void {
    this.own(account).lines = lines;
  }

  setUploads(uploads: Uploads, account?: string): void {
    this.own(account).uploads = uploads;
  }

  setDelay(delay: number, account?: string): void {
    this.own(account).delay = delay;
  }

  setLacks(names: string[], account?: string): void {
    this.own(account).lacks = new Set(names);
  }

  setTrap(trap: Trap, account?: string): void {
    this.own(account).traps.push(trap);
  }

  reset(account?: string): void {
    if (account === undefined) this.settings.clear();
    else this.settings.delete(account);
  }

  private both(account: string | undefined) {
    return [...new Set([account, undefined])].flatMap((key) => this.settings.get(key) ?? []);
  }

  private own(account: string | undefined): Settings {
    const settings = this.settings.get(account) ?? { lacks: new Set<string>(), traps: [] };
    this.settings.set(account, settings);
    return settings;
  }
}
