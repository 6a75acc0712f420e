import { recordIn } from '@/foundation/readers';
import { FRAME_MANNERS } from '@/platform/frame-manners';
import type { Unruly } from '@/platform/web-view';
import { IN_PAGE_LINKS } from '@/readers/in-page-links';
import { OUTWARD_LINKS } from '@/readers/outward-links';

/**
 * How the app, the host page in a web view, and the sandboxed frame in that page speak to each other. What a model wrote runs
 * in the frame alone; only the host page holds the key without which the app believes nothing.
 */

/** What the frame says to the host page. */
export const HELLO = 'korvu-frame-hello';
export const LEAVING = 'korvu-artifact-leaving';
export const LEFT = 'korvu-artifact-left';
export const HEIGHT = 'korvu-frame-height';
export const BOOT = 'korvu-artifact-boot';
export const BOOT_FAILED = 'korvu-frame-boot-failed';
export const READY = 'korvu-artifact-ready';
export const SHOWN = 'korvu-artifact-shown';
export const DATA_REQUEST = 'korvu-artifact-data-request';
export const TOUCHED = 'korvu-frame-touched';
/** What the page has stored, which the next one in its place gets as the name of its window. */
export const KEEP = 'korvu-frame-keep';
/** The page wants to begin anew; also the function with which its scripts say so. */
export const ANEW = 'korvuAnew';
/** The page says or asks something in a dialog; also the answer. */
export const ASK = 'korvu-frame-ask';

/** What the host page says to the frame. */
export const THEME = 'korvu-artifact-theme';
export const RUNTIME = 'korvu-artifact-runtime';
export const MODE = 'korvu-artifact-mode';
export const CODE = 'korvu-artifact-code';
export const MEASURE = 'korvu-frame-measure';
export const DATA_RESULT = 'korvu-artifact-data-result';

/** What stands on the host page's window. */
export const HOST_ENTRY = '__korvuHost';
export const HOST_KEY = '__korvuKey';
export const HOST_KEYED = '__korvuKeyed';

export interface ThemeCommand {
  type: 'theme';
  dark: boolean;
  /** CSS custom properties by name. */
  tokens: Readonly<Record<string, string>>;
  /** The page needs a ground of its own, as its theme isn't the app's. */
  ground: boolean;
}

/** What the app tells the host page. */
export type HostCommand =
  | ThemeCommand
  | { type: 'runtime'; source: string }
  | { type: 'code'; code: string }
  | { type: 'measure' };

/** Why a frame is gone: it never came up, it went to another page, or it had to be ended. */
export type Gone = 'never' | 'left' | Unruly;

/** What the host page tells the app. */
type HostReport =
  | { type: 'up' | 'runtime' | 'ready' | 'shown' | 'touched' }
  | { type: 'kept'; kept: string }
  | { type: 'height'; height: number }
  /** `pressed` is null where the web view doesn't say whether the person has just pressed something. */
  | { type: 'link'; href: string; pressed: boolean | null }
  | { type: 'gone'; reason: Gone };

/** Gives nothing for texts that the host page can't have sent. */
export function readHostMessage(key: string, text: string): HostReport | null {
  if (!text.startsWith(key)) return null;
  const { type, height, href, pressed, reason, kept } = recordIn(text.slice(key.length)) ?? {};
  switch (type) {
    case 'up':
    case 'runtime':
    case 'ready':
    case 'shown':
    case 'touched':
      return { type };
    case 'kept':
      return typeof kept === 'string' ? { type, kept } : null;
    case 'height':
      return typeof height === 'number' && height > 0 ? { type, height } : null;
    case 'link':
      return typeof href === 'string' ? { type, href, pressed: typeof pressed === 'boolean' ? pressed : null } : null;
    case 'gone':
      return reason === 'never' || reason === 'left' ? { type, reason } : null;
    default:
      return null;
  }
}

export const hostCommandScript = (command: HostCommand) =>
  `window.${HOST_ENTRY} && window.${HOST_ENTRY}(${JSON.stringify(command)}); true;`;

/** Hands the host page its key. Some systems run such scripts in nested frames too, which must not get it. */
export const keyScript = (key: string) =>
  `if (window === top) { window.${HOST_KEY} = ${JSON.stringify(key)}; ` +
  `if (typeof window.${HOST_KEYED} === 'function') window.${HOST_KEYED}(); } true;`;

/** The first script of every page in a frame. */
export const LINK_SCRIPT = `${FRAME_MANNERS}
(function () {
  var say = function (message) { parent.postMessage(message, '*'); };
  say({ type: '${HELLO}' });
  addEventListener('beforeunload', function () { say({ type: '${LEAVING}' }); });
  addEventListener('pagehide', function () { say({ type: '${LEFT}' }); });
  ['pointerup', 'keydown'].forEach(function (type) {
    addEventListener(type, function () { say({ type: '${TOUCHED}' }); }, { capture: true, once: true });
  });
})();
${OUTWARD_LINKS}
${IN_PAGE_LINKS}`;
