/*
 * Checks the name that is chosen, how it is put into a template, and the random picks.
 */
import { expect, it, vi } from 'vitest';

import { greetingParts, nameToGreet, rollIndex } from './greetings';

const email = (emailAddress: string) => ({ primaryEmailAddress: { emailAddress } });

// A blank first name trims to an empty string and falls through to the next choice, just as null
// does.
it.each([
  [{ firstName: ' Ana ', username: 'ana1', ...email('a.b@example.com') }, 'Ana'],
  [{ firstName: ' ', username: 'ana1', ...email('a.b@example.com') }, 'ana1'],
  [{ firstName: null, username: null, ...email('a.b@example.com') }, 'a.b'],
  [{ primaryEmailAddress: null }, 'there'],
  [null, 'there'],
])('%o is greeted as %s', (person, name) => {
  expect(nameToGreet(person)).toBe(name);
});

it('sets the name off from the rest of the line', () => {
  expect(greetingParts('{name} has arrived', 'Ana')).toEqual([
    { text: 'Ana', isName: true },
    { text: ' has arrived', isName: false },
  ]);
  // A right-to-left name is wrapped in Unicode isolates, so that it cannot reorder the punctuation
  // around it; 'Ana' stays bare.
  expect(greetingParts('Back again, {name}?', 'יוסי')[1]).toEqual({ text: '\u2068יוסי\u2069', isName: true });
  expect(greetingParts('Look who it is', 'Ana')).toEqual([{ text: 'Look who it is', isName: false }]);
});

it('rolls each index but the one to avoid', () => {
  const rolls = (count: number, avoid?: number) =>
    [0, 0.2, 0.4, 0.6, 0.8, 0.999].map((chance) => {
      vi.spyOn(Math, 'random').mockReturnValue(chance);
      return rollIndex(count, avoid);
    });
  expect(new Set(rolls(1, 0))).toEqual(new Set([0]));
  expect(new Set(rolls(2, 0))).toEqual(new Set([1]));
  // Three places are rolled, and those from 1 up move one on: 0, 1, 2 become 0, 2, 3.
  expect(new Set(rolls(4, 1))).toEqual(new Set([0, 2, 3]));
  expect(new Set(rolls(4))).toEqual(new Set([0, 1, 2, 3]));
});
