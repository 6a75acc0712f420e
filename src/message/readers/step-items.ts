/*
 * Turns the untyped lists found in reply steps into typed items. Most of these readers hand each
 * entry to a small function that returns undefined when a defining field is missing, and the
 * shared list helper drops such entries. A list left with nothing becomes undefined, so callers
 * need not tell an empty list from a missing one. Optional fields that can't be read don't cost
 * the entry its place.
 */
import { compact, flag, number, record, text } from '@/foundation/readers';

import { withHtmlAssets } from '../html-assets';
import { readSize } from '../measured-sizes';
import type { Answer, Question, QuestionOption } from '../questions';
import { each, isWebAddress, marked, oneOf } from './tolerant';

/** Readers of what the steps of a reply list. Entries that lack what defines them are dropped. */

export const op = oneOf('create', 'edit');
/**
 * Another word gives undefined, as with the other word readers here; matching is exact, including
 * case.
 */
export const decision = oneOf('allowed', 'denied');
export const toMemoryOp = oneOf('save', 'search', 'forget');

/**
 * Drops entries that aren't strings, but keeps empty strings.
 */
export const strings = (raw: unknown) => each(raw, (entry) => (typeof entry === 'string' ? entry : undefined));

export const toSources = (raw: unknown) =>
  each(raw, (entry) => {
    const fields = record(entry);
    const url = text(fields?.url);
    // The address doubles as the title when there is none, so a source has something to show.
    return url ? compact({ url, title: text(fields?.title) ?? url, author: text(fields?.author) }) : undefined;
  });

export const toFoundImages = (raw: unknown) =>
  each(raw, (entry) => {
    const fields = record(entry) ?? {};
    const { url, sourceUrl } = fields;
    if (!isWebAddress(url) || !isWebAddress(sourceUrl)) return undefined;
    const width = number(fields.width);
    const height = number(fields.height);
    // Width and height are kept together or not at all, since one alone gives no proportions.
    const size = width !== undefined && height !== undefined ? { width, height } : undefined;
    return compact({ url, title: text(fields.title) ?? 'Image', sourceUrl, width: size?.width, height: size?.height });
  });

/**
 * Gives an item even when no field can be read, so mapping over a list keeps its length. The calc
 * step uses it for the step itself as well as for its items.
 */
export function toCalcItem(raw: unknown) {
  const { expression, result, label, error } = record(raw) ?? {};
  return compact({ expression: text(expression), result: text(result), label: text(label), error: text(error) });
}

const questionType = oneOf('single', 'multi', 'text', 'attachment');

export const toQuestions = (raw: unknown) =>
  each(raw, (entry): Question | undefined => {
    const fields = record(entry) ?? {};
    const id = text(fields.id);
    const prompt = text(fields.prompt);
    const type = questionType(fields.type);
    if (!id || !prompt || !type) return undefined;
    // Undefined when no option has a label; the question is kept all the same, whatever its type.
    const options = each(fields.options, toOption);
    return compact({ id, prompt, header: text(fields.header), type, options, placeholder: text(fields.placeholder) });
  });

function toOption(raw: unknown): QuestionOption | undefined {
  const label = text(record(raw)?.label);
  return label ? compact({ label, description: text(record(raw)?.description) }) : undefined;
}

/**
 * Only the id is required. An answer with an empty selection reads like one without a selection.
 */
export const toAnswers = (raw: unknown) =>
  each(raw, (entry): Answer | undefined => {
    const fields = record(entry) ?? {};
    const id = text(fields.id);
    return id
      ? compact({
          id,
          selected: strings(fields.selected),
          text: text(fields.text),
          attachments: strings(fields.attachments),
          skipped: flag(fields.skipped),
        })
      : undefined;
  });

/**
 * Both fields are required, as neither has a substitute.
 */
export const toSuggestedApps = (raw: unknown) =>
  each(raw, (entry) => {
    const integrationId = text(record(entry)?.integrationId);
    const name = text(record(entry)?.name);
    return integrationId && name ? { integrationId, name } : undefined;
  });

/**
 * The files are read one by one first, because withHtmlAssets works on the whole list; it is not
 * called when no file is left.
 */
export function toSandboxFiles(raw: unknown) {
  const files = each(raw, toSandboxFile);
  return files && withHtmlAssets(files);
}

function toSandboxFile(raw: unknown) {
  const fields = record(raw) ?? {};
  const { url } = fields;
  if (!isWebAddress(url)) return undefined;
  // Unlike the found images, files have their measurements checked by readSize, and both are left
  // out when it gives nothing.
  const size = readSize(fields.width, fields.height);
  // Only the address is essential: name, size and type fall back to general values, so a file
  // without them is still listed.
  return compact({
    name: text(fields.name) ?? 'File',
    path: text(fields.path),
    url,
    size: number(fields.size) ?? 0,
    type: text(fields.type) ?? 'application/octet-stream',
    width: size?.width,
    height: size?.height,
    figure: marked(fields.figure),
  });
}

export const toChangedFiles = (raw: unknown) =>
  each(raw, (entry) => {
    const { path, added, removed } = record(entry) ?? {};
    const name = text(path);
    // The path is what identifies a changed file; changedFiles later uses it to list each file
    // once.
    return name ? compact({ path: name, added: lineCount(added), removed: lineCount(removed) }) : undefined;
  });

/**
 * A count of 0 is kept, a negative one is dropped, and a fraction is rounded: 2.6 gives 3.
 */
function lineCount(raw: unknown): number | undefined {
  const count = number(raw);
  return count !== undefined && count >= 0 ? Math.round(count) : undefined;
}

/**
 * A step needs only its title; its times may be absent.
 */
export const toPlanSteps = (raw: unknown) =>
  each(raw, (entry) => {
    const fields = record(entry) ?? {};
    const title = text(fields.title);
    return title
      ? compact({
          title,
          startedAt: number(fields.startedAt),
          endedAt: number(fields.endedAt),
          from: number(fields.from),
        })
      : undefined;
  });
