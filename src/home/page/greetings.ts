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
