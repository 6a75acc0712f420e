/*
 * Turns a reply into plain lines for a screen reader. spokenReply walks the phases in order with a
 * position in the content, reading the text up to each card and then the card itself. Text goes
 * through the Markdown lexer, and wordsOf calls itself on nested tokens until only words are left.
 * Blank pieces fall out when the lines are joined.
 */
import type { Token, Tokens } from 'marked';

import { plainReply } from '@/blocks/copy-text';
import { chartWords } from '@/charts/chart-words';
import { diagramWords } from '@/charts/diagrams/diagram-words';
import { phaseLabel } from '@/code/step-words/phase-label';
import { decodeReferences } from '@/foundation/character-references';
import type { Phase } from '@/message/phases';
import { lexBlocks } from '@/prose/lexer';
import { stripTags } from '@/prose/lexer/markup';
import { softBreaks } from '@/prose/markup-text';
import { toForecast } from '@/weather/forecast';
import { weatherUnits } from '@/weather/units';
import { conditionLabel, formatDegrees } from '@/weather/weather-words';

import { isWork } from './step-kinds';
import { answerStart } from './worked-fold';

const inLine = (tokens: readonly Token[] | undefined): string => (tokens ?? []).map(wordsOf).join('');
const lines = (parts: readonly string[]) => parts.filter((part) => part.trim()).join('\n');

/** What is to be heard of a piece of Markdown. */
function wordsOf(piece: Token): string {
  const token = piece as Tokens.Generic;
  switch (token.type) {
    case 'space':
    case 'hr':
    case 'def':
    case 'checkbox':
      return '';
    case 'br':
      return '\n';
    case 'list':
      // A nested list is a block of its item, so its entries become lines of their own at the same
      // level.
      return lines((token as Tokens.List).items.map(({ tokens }) => lines(tokens.map(wordsOf))));
    case 'blockquote':
      return lines((token.tokens ?? []).map(wordsOf));
    case 'table': {
      const { header, rows } = token as Tokens.Table;
      // The header is read as the first row. Empty cells are dropped, so a row with a gap has
      // fewer commas.
      return lines([header, ...rows].map((cells) => cells.map(({ tokens }) => inLine(tokens)).filter(Boolean).join(', ')));
    }
    case 'code':
      return token.lang === 'mermaid' ? diagramWords(token.text) : token.text;
    case 'codespan':
    case 'escape':
      return token.text;
    case 'image':
      return token.text || 'Image';
    case 'html':
      return decodeReferences(stripTags(token.text));
    default:
      // Children come first, since a parent's own text still holds the Markdown signs: "**rise**"
      // is read as "rise".
      return token.tokens ? inLine(token.tokens) : softBreaks(decodeReferences(token.text ?? token.raw));
  }
}

function wordsOfCard(card: Phase): string {
  if (card.kind === 'chart' && card.chart) return chartWords(card.chart);
  const forecast = card.kind === 'weather' && toForecast(card, weatherUnits());
  // Also serves a chart card without a chart and a weather card that yields no forecast.
  if (!forecast) return phaseLabel(card);
  const { temp, code, low, high } = forecast;
  const range = low === undefined || high === undefined ? '' : `, low ${formatDegrees(low)}, high ${formatDegrees(high)}`;
  return `${card.place ?? 'Weather'}: ${formatDegrees(temp)}, ${conditionLabel(code)}${range}`;
}

const wordsIn = (text: string) => lexBlocks(plainReply(text)).map(wordsOf);

/** What a screen reader says of a finished reply: its answer, and what it has made. The work on the way there is left out. */
export function spokenReply(content: string, phases: readonly Phase[]): string {
  const said: string[] = [];
  let at = answerStart(content, phases);
  for (const phase of phases) {
    if (isWork(phase)) continue;
    // A phase without an offset takes all remaining text before it. An offset behind the position
    // gives an empty slice, so no text is read twice.
    const end = Math.max(at, phase.contentOffset ?? content.length);
    said.push(...wordsIn(content.slice(at, end)), wordsOfCard(phase));
    at = end;
  }
  // Reads what follows the last card, or the whole answer when there are no cards.
  return lines([...said, ...wordsIn(content.slice(at))]);
}
