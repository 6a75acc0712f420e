import { isolated } from '@/foundation/isolated';

/** What greets the person on the page of a new chat. "{name}" stands for theirs. */
export const GREETINGS = [
  "What's up, {name}",
  'Hey there, {name}',
  'Back again, {name}?',
  'Miss me, {name}?',
  'Oh hey, {name}',
  'Howdy, {name}',
  'Look who it is',
  'Hiya, {name}',
  'Yo, {name}',
  'Greetings, {name}',
  'Fancy seeing you, {name}',
  'Ready when you are, {name}',
  'Hello hello, {name}',
  'Good to see you, {name}',
  'Rise and shine, {name}',
  'Long time no see, {name}',
  '{name} has arrived',
  'Welcome back, {name}',
  "Let's get into it, {name}",
  'Sup, {name}',
] as const;

/** What stands there in a temporary chat. */
export const TAGLINES = [
  'Off the record.',
  'This chat never happened.',
  'Leave no trace.',
  'Just between us.',
  'Nobody was here.',
  'Gone when you are.',
  'Written in disappearing ink.',
  'Ask away. I’ll forget.',
] as const;

/** Which greeting and which tagline, as their places in the lists. */
export interface GreetingPick {
  greeting: number;
  tagline: number;
}

/** A piece of the line that greets. The person's name is set off from the rest. */
export interface LinePart {
  text: string;
  isName: boolean;
}

const NAME = '{name}';

/** The template with the name put in for its token. */
export const greetingParts = (template: string, name: string): LinePart[] =>
  template
    .split(/(\{name\})/)
    .filter(Boolean)
    .map((piece) => (piece === NAME ? { text: isolated(name), isName: true } : { text: piece, isName: false }));

interface Person {
  firstName?: string | null;
  username?: string | null;
  primaryEmailAddress?: { emailAddress: string } | null;
}

/** How to address someone of whom little may be known. */
export function nameToGreet(person: Person | null | undefined): string {
  const mailbox = person?.primaryEmailAddress?.emailAddress.split('@')[0];
  return person?.firstName?.trim() || person?.username?.trim() || mailbox || 'there';
}

/** A random place in a list of so many, other than the one to avoid. */
export function rollIndex(count: number, avoid?: number): number {
  if (count <= 1) return 0;
  if (avoid === undefined) return Math.floor(Math.random() * count);
  const rolled = Math.floor(Math.random() * (count - 1));
  return rolled < avoid ? rolled : rolled + 1;
}

export const rollGreeting = (avoid?: GreetingPick): GreetingPick => ({
  greeting: rollIndex(GREETINGS.length, avoid?.greeting),
  tagline: rollIndex(TAGLINES.length, avoid?.tagline),
});
