import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { clipCell } from './cell-text';
import type { SheetsContent } from './contents';
import { readInTime } from './read-in-time';
import { decodeEntities } from './xml';

const TIME = String.raw`(?:(\d{1,2}):)?(\d{1,2}):(\d\d)[.,](\d)\d{0,2}`;
const TIMING = new RegExp(String.raw`^${TIME}[^\S\n]+-->[^\S\n]+${TIME}.*`, 'm');

function clock(hours = '', minutes = '', seconds = '', tenth = ''): string {
  const start = Number(hours) > 0 ? `${Number(hours)}:${minutes.padStart(2, '0')}` : Number(minutes);
  return `${start}:${seconds}.${tenth}`;
}

/** Drops what stands between two signs. A sign without its partner stays. */
function without(text: string, pattern: RegExp, close: string): string {
  // With a partner ahead, no search is in vain.
  const end = text.lastIndexOf(close) + 1;
  return text.slice(0, end).replace(pattern, '') + text.slice(end);
}

function readCue(block: string): string[] | undefined {
  const timing = TIMING.exec(block);
  if (!timing) return undefined;
  const lines = block.slice(timing.index + timing[0].length).trim().replaceAll('\n', ' ');
  const text = decodeEntities(without(without(lines, /<[^<>]*>/g, '>'), /\{\\[^{}]*\}/g, '}')).trim();
  return text ? [clock(...timing.slice(1, 5)), clock(...timing.slice(5, 9)), clipCell(text)] : undefined;
}

function* subtitleSheet(text: string): Generator<void, SheetsContent> {
  const lines = text.replace(/^\ufeff/, '').replace(/\r\n?/g, '\n');
  const rows: string[][] = [];
  const gap = /\n{2,}|$/g;
  for (let start = 0, steps = 1; start < lines.length && rows.length <= LIMITS.sheetRows; steps++) {
    if (steps % 512 === 0) yield;
    gap.lastIndex = start;
    const { index, 0: found } = gap.exec(lines)!;
    const cue = readCue(lines.slice(start, index));
    if (cue) rows.push(cue);
    start = index + found.length;
  }
  if (rows.length === 0) throw new FileProblem('empty', 'No subtitles in it.');
  const shown = rows.slice(0, LIMITS.sheetRows);
  return { view: 'sheets', sheets: [{ name: 'Subtitles', rows: [['Start', 'End', 'Text'], ...shown], more: rows.length > shown.length }] };
}

export const readSubtitles = (text: string): Promise<SheetsContent> => readInTime(subtitleSheet(text));
