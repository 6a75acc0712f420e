/** What a screen reader says after a message, once it has said "Thinking": on phones and in browsers the same. */
export const SENTENCES: readonly { says: string; presses?: readonly string[]; hears: readonly (string | RegExp)[] }[] = [
  { says: 'show dusk', hears: [/^Because the blue.*\nTry it tonight: .* after the sun has already left you\.$/s] },
  { says: 'show weather', hears: [/^Let me look\.\nLisbon, Portugal: \d+°, Mainly clear, low \d+°, high \d+°\nLisbon has/] },
  { says: 'show error', hears: ['Something went wrong.\nThe local service broke this reply off on purpose.'] },
  { says: 'show stopped', hears: ['Stopped'] },
  { says: 'show secret', hears: ['Password of your booking', 'Asked you to type something private'] },
  { says: 'show session', presses: ['Start'], hears: [/^Start it when you like/, /^Run this command\?\nnpm install/] },
];
