/*
 * Checks that words in a sequence get another ink only where the marked part below them makes
 * theirs hard to read.
 */
import { expect, test } from 'vitest';

import { diagramLook } from '../look';
import { mendLabels } from './mend-labels';

const PALE = 'rgb(230, 245, 255)';
const DEEP = 'rgb(20, 30, 60)';

/** A part of a sequence that the diagram has marked, and words of a message. */
const marked = (fill: string, y: number, height: number) =>
  `<rect class="rect" x="0" y="${y}" width="200" height="${height}" style="fill: ${fill}"/>`;
const message = (words: string, y: number) =>
  `<text class="messageText" x="100" y="${y}" style="fill: rgb(255, 255, 255)">${words}</text>`;

test('words are readable on the parts of a sequence that a diagram has marked', () => {
  // The pale part lies on the deep one. The words at 150 are within both, and the later one
  // counts; those at 400 are in neither and keep their ink.
  document.body.innerHTML = `<svg>${marked(DEEP, 0, 300)}${marked(PALE, 100, 100)}
    ${message('deep', 50)}${message('pale', 150)}${message('outside', 400)}</svg>`;
  const svg = document.querySelector('svg')!;
  const look = diagramLook('dark');
  mendLabels(svg, document.body, look);
  // The svg has been taken off the page by now, so the inks are read from the style attributes.
  const inks = Array.from(svg.querySelectorAll('text'), ({ style }) => style.fill);
  expect(inks).toEqual(['rgb(255, 255, 255)', look.ground, 'rgb(255, 255, 255)']);
});
