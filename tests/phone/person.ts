import { setTimeout as wait } from 'node:timers/promises';

import type { Phone } from './device/phone';
import { SCREEN } from './native/screen-size';
import type { View } from './native/types';
import { isText, wordsOf } from './native/view-tree';

/** Far more than anything takes, for machines that are busy. */
const PATIENCE_MS = 60_000;

/** Nobody presses faster what has only just come: the app takes that for a slip. */
const REACTION_MS = 450;

/** The screen is done when it has shown the same for so long. */
const REST_MS = 300;
const LIVELY_MS = 3000;

/** It may lie further down: a person would scroll there. */
const isInReach = ({ frame }: View) => {
  const x = frame && frame.pageX + frame.width / 2;
  return Boolean(x && frame.height && x > 0 && x < SCREEN.width);
};

/** What a person does with a phone, and sees on it. */
export function personAt(phone: Phone) {
  const words = () => phone.views().filter(isText).map(wordsOf);

  async function until<T>(what: string, look: () => T | undefined | false): Promise<T> {
    for (const began = performance.now(); performance.now() - began < PATIENCE_MS; await wait(20)) {
      phone.layOut();
      const found = look();
      if (found) return found;
      if (phone.faults.length) break;
    }
    throw new Error(`Waited in vain for ${what}. ${phone.faults.join('\n') || `The phone shows: ${words().join(' | ')}`}`);
  }

  /** The topmost view of that name: its label, or its own words. */
  const named = (name: string | RegExp) =>
    phone.views().findLast((view) => {
      const own: string = view.props.accessibilityLabel ?? (isText(view) ? wordsOf(view) : '');
      return (typeof name === 'string' ? own === name : name.test(own)) && isInReach(view);
    });
  const see = (name: string | RegExp) => until(`"${name}"`, () => named(name));

  async function press(name: string | RegExp) {
    await see(name);
    await wait(REACTION_MS);
    const view = await see(name);
    const { pageX, pageY, width, height } = view.frame!;
    const place = { pageX: pageX + width / 2, pageY: pageY + height / 2, locationX: width / 2, locationY: height / 2 };
    const touch = { identifier: 1, ...place, target: view.tag, force: 0 };
    const finger = () => ({ ...touch, timestamp: performance.now() });
    phone.touch(view, 'topTouchStart', { ...finger(), touches: [touch], changedTouches: [finger()], targetTouches: [touch] });
    // As short as people press.
    await wait(60);
    phone.touch(view, 'topTouchEnd', { ...finger(), touches: [], changedTouches: [finger()], targetTouches: [] });
  }

  let changes = 0;
  async function type(field: string, text: string) {
    const view = await see(field);
    phone.keyboard.focus(view);
    view.text = text;
    const selection = { start: text.length, end: text.length };
    phone.touch(view, 'topChange', { text, eventCount: ++changes, selection });
    phone.touch(view, 'topSelectionChange', { selection });
  }

  /** Takes a photo or the like. The keyboard goes for that, and the app stands still as soon as it `hasMade` room. */
  async function lookAway(hasMade: () => boolean) {
    phone.keyboard.blur();
    await until('the app to see the keyboard go', hasMade);
    phone.standStill(10_000);
  }

  /** Closes the sheet that lies on top. */
  async function pullDown() {
    const sheet = await until('a sheet', () => phone.views().findLast(({ props }) => props.stackPresentation === 'formSheet'));
    phone.touch(sheet, 'topDismissed', { dismissCount: 1 });
    await until('the sheet to go', () => !phone.views().includes(sheet));
  }

  /** Lets what is still being loaded come onto the screen. Where something lives, such as a clock, that never ends. */
  async function rest() {
    for (const began = performance.now(); phone.restedFor() < REST_MS && performance.now() - began < LIVELY_MS; ) await wait(20);
  }

  return { rest, lookAway, pullDown, words, until, named, see, press, type };
}
