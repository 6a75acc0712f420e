/*
 * Checks one example or more for each score.
 */
import { expect, it } from 'vitest';

import { scoreText } from './score-text';

// "va5l" scores 35: it is found only once "nova 5 lite" loses its spaces.
it.each([
  ['Nova-5', 'nova5', 95],
  ['Nova 5 Lite', 'lite', 70],
  ['Nova Prime', 'prime nova', 25],
  ['Café', 'cafe', 100],
  ['Nova 5 Lite', 'nova 5', 85],
  ['Nova 5 Lite', 'va5l', 35],
  ['Nova 5 Lite', 'nova5l', 60],
  ['Supernova', 'nova', 45],
  ['Nova', 'luna', 0],
  ['Nova', ' - ', 0],
])('scores %j for %j', (text, query, score) => expect(scoreText(text, query)).toBe(score));
