import { record, text } from '@/foundation/readers';

// For a screen on which the actions of a project are seen and changed. There is none yet.

/** Something that can be run in a project, as the desktop app keeps it. */
interface ProjectScript {
  id: string;
  name: string;
  command: string;
  icon: string;
  previewUrl?: string;
  autoOpenPreview?: boolean;
  runOnWorktreeCreate?: boolean;
  async?: boolean;
  runOnSettle?: boolean;
  stopOnSettle?: boolean;
}

const ICONS = ['play', 'test', 'lint', 'configure', 'build', 'debug'] as const;

/** The same on the phone. */
interface ProjectAction {
  id: string;
  name: string;
  command: string;
  icon: (typeof ICONS)[number];
  /** The text of its keys, such as "mod+shift+k". */
  keybinding?: string;
  previewUrl?: string;
  autoOpenPreview: boolean;
  runOnWorktreeCreate?: boolean;
  waitForSetup: boolean;
  runOnDone: boolean;
  stopOnDone: boolean;
}

/** Keys are bound to this. */
export const scriptCommand = (id: string) => `script.${id}.run`;

export function actionsOf(
  scripts: readonly ProjectScript[] | undefined,
  keys?: ReadonlyMap<string, string>,
): ProjectAction[] | undefined {
  if (!scripts?.length) return undefined;
  return scripts.map((script) => {
    const { id, name, command, icon, previewUrl, runOnWorktreeCreate } = script;
    const keybinding = keys?.get(scriptCommand(id));
    return {
      id,
      name,
      command,
      icon: ICONS.find((known) => known === icon) ?? 'play',
      ...(keybinding !== undefined && { keybinding }),
      ...(previewUrl && { previewUrl }),
      autoOpenPreview: script.autoOpenPreview === true,
      ...(runOnWorktreeCreate !== undefined && { runOnWorktreeCreate }),
      waitForSetup: script.async !== true,
      runOnDone: script.runOnSettle === true,
      stopOnDone: script.stopOnSettle === true,
    };
  });
}

export const scriptsOf = (actions: readonly ProjectAction[]): ProjectScript[] =>
  actions.map(({ keybinding: _, waitForSetup, runOnDone, stopOnDone, previewUrl, ...same }) => ({
    ...same,
    ...(previewUrl && { previewUrl }),
    async: !waitForSetup,
    runOnSettle: runOnDone,
    stopOnSettle: stopOnDone,
  }));

const LONGEST_ID = 20;
const MOST_ALIKE = 999;

/** An id for a new action that no other has. */
export function scriptIdFor(name: string, taken: ReadonlySet<string>): string {
  const plain = name.toLowerCase().replace(/[^a-z0-9]+/g, '-');
  const base = plain.replace(/^-|-$/g, '').slice(0, LONGEST_ID) || 'action';
  if (!taken.has(base)) return base;
  for (let count = 2; count <= MOST_ALIKE; count += 1) if (!taken.has(`${base}-${count}`)) return `${base}-${count}`;
  return `${base.slice(0, 16)}-${Date.now().toString(36).slice(-6)}`;
}

const MODIFIERS = ['mod', 'meta', 'ctrl', 'alt', 'shift'] as const;

export function keysOf(binding: unknown): string | undefined {
  const fields = record(binding);
  const key = text(fields?.key);
  return key && [...MODIFIERS.filter((name) => fields?.[`${name}Key`] === true), key.toLowerCase()].join('+');
}

/** How a model of the coding tool is called among the others. */
export const modelKeyOf = (choice: { instanceId: string; model: string } | undefined) =>
  choice && `code:${choice.instanceId}:${choice.model}`;
