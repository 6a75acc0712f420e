/*
 * Builds, as one string, the CSS of the web page that holds the document editor. pageStyle fills
 * the colours and the text scale of a Look into its rules and ends with those of toolbarStyle,
 * which can also be called alone with another height. Text sizes pass through one scaling step and
 * follow the phone's setting, while spacing given in plain pixels stays fixed. Colours go in as
 * they are, so they must be valid CSS.
 */
import type { Scheme } from '@/foundation/theme/palettes';

import { PAGE_PADDING } from './page-measures';

/**
 * Includes the line below the bar, as the bar is sized by its border box.
 */
export const TOOLBAR_HEIGHT = 48;

/** How the editor's page looks: colours as CSS has them. */
export interface Look {
  /**
   * Ends up in color-scheme, so that the browser's own parts, such as scroll bars, match the
   * theme.
   */
  scheme: Scheme;
  ink: string;
  soft: string;
  muted: string;
  /**
   * Painted only once the page is marked ready. Until then the background is transparent and shows
   * what lies behind.
   */
  page: string;
  /** Behind code, formulas and what is selected. */
  well: string;
  /** Beside quotes. */
  rule: string;
  hairline: string;
  /** The phone's text size as a factor. */
  scale: number;
}

const MONO = "ui-monospace, 'SF Mono', Menlo, monospace";

/**
 * Letter spacing is minus one hundredth of the size: 24 gives -0.24. Tags must be parted by a
 * comma and a space, since within splits on exactly that.
 */
const HEADINGS = [
  { tags: 'h1', size: 24, line: 30, spacing: -0.24 },
  { tags: 'h2', size: 21, line: 27, spacing: -0.21 },
  { tags: 'h3', size: 19, line: 25, spacing: -0.19 },
  { tags: 'h4, h5, h6', size: 17, line: 24, spacing: -0.17 },
];

/**
 * Puts the parent before each tag: '.doc-editor' with 'h1, h2' gives '.doc-editor h1, .doc-editor
 * h2'. Put before the list as a whole, it would bind only the first tag and let the rest match
 * anywhere on the page.
 */
const within = (parent: string, tags: string) =>
  tags
    .split(', ')
    .map((tag) => `${parent} ${tag}`)
    .join(', ');

/** Makes the document editor's page look like the app's own prose. `bottom` is the room below the text. */
export function pageStyle(look: Look, bottom: number): string {
  const { scheme, ink, soft, muted, page, well, rule, hairline } = look;
  // Scales a size and rounds it to a tenth of a pixel: 13 at a scale of 1.12 is 14.56 and becomes
  // 14.6px.
  const px = (value: number) => `${Math.round(value * look.scale * 10) / 10}px`;
  // Size and line height scale together, so larger text keeps its proportions and lines don't run
  // into each other.
  const type = (size: number, line: number) => `font-size: ${px(size)}; line-height: ${px(line)};`;
  const headings = HEADINGS.map(
    ({ tags, size, line, spacing }) =>
      `${within('.doc-editor', tags)} { ${type(size, line)} letter-spacing: ${spacing}px; }`,
  ).join('\n');

  // The shell stays hidden until html carries data-ready, so unfinished content is never seen.
  // Only .scroller scrolls vertically; its min-height of 0 lets it shrink to the room below the
  // bar instead of growing with the text. Paragraphs and headings take their direction from their
  // own text, while code is held left to right. The rule for code inside pre undoes the inline
  // look, which would otherwise add a second background and shrink the block's text further.
  // Margins of the first and last block are dropped, so that only the page's padding stands around
  // the text.
  return `
:root { color-scheme: ${scheme}; }
html, body { height: 100%; margin: 0; padding: 0; overflow: hidden; overscroll-behavior: none; background: transparent; }
html[data-ready] { background: ${page}; }
#root { display: block; height: 100%; }
body {
  font-family: system-ui, -apple-system, sans-serif; color: ${ink};
  -webkit-text-size-adjust: none; text-size-adjust: none; -webkit-tap-highlight-color: transparent;
}
.shell { position: fixed; inset: 0; display: flex; flex-direction: column; visibility: hidden; }
html[data-ready] .shell { visibility: visible; }
.scroller {
  flex: 1; min-height: 0; display: flex; flex-direction: column;
  overflow-x: hidden; overflow-y: auto; overscroll-behavior: contain;
}
.page {
  flex: 1 0 auto; box-sizing: border-box; cursor: text;
  padding: ${PAGE_PADDING.top}px ${PAGE_PADDING.side}px ${bottom}px;
}
.doc-editor { outline: none; ${type(17, 24)} overflow-wrap: break-word; caret-color: ${ink}; }
.doc-editor.ProseMirror { white-space: pre-wrap; }
.doc-editor > * { margin: 0 0 16px; }
.doc-editor :is(p, h1, h2, h3, h4, h5, h6) { unicode-bidi: plaintext; }
.doc-editor * > p { text-align: -webkit-match-parent; text-align: match-parent; }
${within('.doc-editor', 'h1, h2, h3, h4, h5, h6')} { margin: 22px 0 8px; font-weight: 600; color: ${ink}; }
${headings}
.doc-editor > :first-child { margin-top: 0; }
.doc-editor > :last-child { margin-bottom: 0; }
.doc-editor strong { font-weight: 600; }
.doc-editor a {
  color: ${ink}; text-decoration: underline; text-decoration-color: ${muted};
  text-underline-offset: 3px; word-break: break-all;
}
.doc-editor code, .doc-editor pre { font-family: ${MONO}; }
.doc-editor code { border-radius: 6px; background: ${well}; padding: 0.1em 0.35em; font-size: 0.875em; }
.doc-editor ul, .doc-editor ol { padding-inline-start: 1.4em; }
.doc-editor li { margin: 4px 0; }
.doc-editor li > p { margin: 0; }
.doc-editor li::marker { color: ${muted}; }
.doc-editor blockquote { border-inline-start: 3px solid ${rule}; padding-inline-start: 14px; margin-left: 0; margin-right: 0; color: ${soft}; }
.doc-editor blockquote p { margin: 0; }
.doc-editor hr { margin: 24px 0; border: 0; border-top: 1px solid ${hairline}; }
.doc-editor pre {
  overflow-x: auto; border-radius: 14px; background: ${well}; padding: 12px 16px; ${type(13, 21)}
}
.ProseMirror pre { white-space: pre; direction: ltr; }
.doc-editor pre code { border-radius: 0; background: none; padding: 0; font-size: inherit; }
.tableWrapper { overflow-x: auto; }
.doc-editor table { width: 100%; border-collapse: collapse; ${type(15, 21)} }
.doc-editor tr + tr, .doc-editor thead + tbody tr { border-top: 1px solid ${hairline}; }
.doc-editor th, .doc-editor td { min-width: 3em; padding: 8px 12px; text-align: start; vertical-align: top; }
.doc-editor th p, .doc-editor td p { margin: 0; }
.doc-editor th { font-size: ${px(13)}; font-weight: 500; color: ${muted}; }
.doc-editor .selectedCell { background: ${well}; }
.doc-editor img { display: inline-block; max-width: 100%; height: auto; border-radius: 12px; vertical-align: baseline; }
.doc-math {
  border-radius: 6px; background: ${well}; padding: 0.1em 0.35em;
  font-family: ${MONO}; font-size: 0.875em; color: ${soft};
}
.doc-math[data-empty], .doc-math-block[data-empty] { color: ${muted}; }
.doc-math-block {
  display: block; overflow-x: auto; border-radius: 14px; background: ${well}; padding: 12px 14px;
  font-family: ${MONO}; ${type(14, 22)} color: ${soft}; white-space: pre-wrap;
}
.doc-math-field {
  width: 100%; min-width: 6em; margin: 0; border: 0; padding: 0; outline: none; resize: none;
  background: transparent; font: inherit; color: ${ink};
}
.doc-math .doc-math-field { width: auto; }
.is-editor-empty:first-child::before {
  content: attr(data-placeholder); float: left; height: 0; pointer-events: none; color: ${muted};
}
.doc-editor-selection { background: ${well}; }
hr.ProseMirror-selectednode, img.ProseMirror-selectednode, .doc-math.ProseMirror-selectednode,
.doc-math-block.ProseMirror-selectednode { outline: 2px solid ${muted}; outline-offset: 2px; }
.ProseMirror-gapcursor::after { border-color: ${ink}; }
${toolbarStyle(look, TOOLBAR_HEIGHT)}`;
}

/**
 * Takes no scale from the look: the buttons stay 36px and fit the 48px bar at any text size.
 * Groups that don't fit sideways are scrolled to, as flex-shrink of 0 keeps them from being
 * squeezed. The divider hangs on a group that follows another, so none stands before the first. A
 * button looks switched on only while its aria-pressed is 'true'.
 */
export function toolbarStyle({ ink, soft, well, hairline }: Look, height: number): string {
  return `
.bar {
  display: flex; flex-shrink: 0; align-items: center; box-sizing: border-box; height: ${height}px; padding: 0 12px;
  overflow-x: auto; overflow-y: hidden; overscroll-behavior: contain; scrollbar-width: none;
  border-bottom: 1px solid ${hairline}; -webkit-user-select: none; user-select: none;
}
.bar::-webkit-scrollbar { display: none; }
.bar-group { display: flex; flex-shrink: 0; align-items: center; gap: 2px; }
.bar-group + .bar-group::before { content: ''; width: 1px; height: 20px; margin: 0 6px; background: ${hairline}; }
.bar-button {
  display: flex; flex-shrink: 0; align-items: center; justify-content: center; width: 36px; height: 36px;
  margin: 0; border: 0; padding: 0; border-radius: 10px; background: transparent; color: ${soft}; font: inherit;
  touch-action: manipulation; transition: background 160ms ease, color 160ms ease, opacity 160ms ease;
}
.bar-button:active, .bar-button[aria-pressed='true'] { background: ${well}; color: ${ink}; }
.bar-button:disabled { opacity: 0.35; pointer-events: none; }
.bar-button svg { display: block; }`;
}
