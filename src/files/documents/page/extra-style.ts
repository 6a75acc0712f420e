import type { Look } from '../../page-style';

/**
 * At each letter Chromium goes through all drawn words, for the keyboard and for where the cursor stands. So blocks far
 * from the screen aren't drawn, except for
 * - the one with the cursor: a new block would only be drawn with the next frame, and of words typed right after Enter the
 *   first letter came last,
 * - the last one: the keys that lead to the end of a text stop before words that aren't drawn,
 * - tables: Chromium crashes when something is dragged over one that may be left out.
 * Safari would jump there on the way back from the end of a text, as nothing is anchored.
 */
const farBlocks = `
@supports (overflow-anchor: auto) {
  .doc-editor > :not(blockquote, :has(table)) { content-visibility: auto; contain: content; contain-intrinsic-size: auto 100px; overflow-clip-margin: 8px; }
  .doc-editor > :is(.is-written, :last-child) { content-visibility: visible; }
  .doc-editor > :is(ul, ol) > :first-child { margin-top: 0; }
  .doc-editor > :is(ul, ol) > :last-child, .doc-editor > :is(ul, ol) > :last-child > :is(ul, ol):last-child > :last-child { margin-bottom: 0; }
}`;

/** What the editor's own pieces need beside the style of the page. Browsers name the box of a task only when it holds a sign. */
export const extraStyle = ({ ink, muted, well, soft }: Look) => `
.ProseMirror { position: relative; word-wrap: break-word; -webkit-font-variant-ligatures: none; font-variant-ligatures: none; }
.bar-group[hidden] { display: none; }
.doc-editor li[data-checked] { position: relative; list-style: none; }
.doc-editor li[data-checked]::before {
  content: ''; content: '\\200b' / 'To do'; position: absolute; inset-inline-start: -1.4em; top: 0.3em; box-sizing: border-box; width: 1em; height: 1em;
  border: 1.5px solid ${muted}; border-radius: 0.25em; cursor: pointer;
}
.doc-editor li[data-checked='true']::before {
  content: ''; content: '\\200b' / 'Done'; border-color: ${ink}; background: ${ink};
}
.doc-editor li[data-checked='true']::after {
  content: ''; position: absolute; inset-inline-start: -1.06em; top: 0.46em; box-sizing: border-box; width: 0.32em; height: 0.58em;
  border: solid ${well}; border-width: 0 0.13em 0.13em 0; transform: rotate(45deg); pointer-events: none;
}
.doc-editor pre.doc-source { color: ${soft}; white-space: pre-wrap; }
.ProseMirror-gapcursor { display: none; pointer-events: none; position: absolute; }
.ProseMirror-gapcursor::after { content: ''; display: block; position: absolute; top: -2px; width: 20px; border-top: 1px solid ${ink}; }
.ProseMirror-focused .ProseMirror-gapcursor { display: block; }
${farBlocks}`;
