/** What both kinds of pages in a frame begin with. */
export const FRAME_STYLES = `*, *::before, *::after { box-sizing: border-box; }
html, body { margin: 0; padding: 0; }
:root {
  accent-color: var(--korvu-accent); -webkit-tap-highlight-color: transparent;
  -webkit-text-size-adjust: 100%; text-size-adjust: 100%;
}
:focus-visible { outline: 2px solid var(--korvu-ring); outline-offset: 2px; }
::selection { background: var(--korvu-accent-soft); }`;
