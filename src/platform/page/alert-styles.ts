/** How long a closed alert stays in the page, to fade. */
export const EXIT_MS = 200;

/** The look of an alert in a browser: the app's own greys, which know no accent here, on a pane of glass. */
export const ALERT_STYLES = `
.korvu-alert {
  --ink: light-dark(#0d0d0d, #ffffff);
  --ink-soft: light-dark(#5d5d5d, #c4c4c4);
  --on-ink: light-dark(#ffffff, #0d0d0d);
  --danger: light-dark(#d70009, #ff7b7d);
  position: fixed;
  inset: 0;
  width: 100%;
  height: 100%;
  max-width: none;
  max-height: none;
  margin: 0;
  padding: 24px;
  border: 0;
  box-sizing: border-box;
  grid-template-rows: minmax(0, 1fr);
  place-items: center;
  background: none;
  color: var(--ink);
  font-family: -apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif;
  -webkit-font-smoothing: antialiased;
  pointer-events: auto;
  overflow: hidden;
  outline: none;
  opacity: 0;
  transition: opacity ${EXIT_MS}ms ease-out, display ${EXIT_MS}ms allow-discrete, overlay ${EXIT_MS}ms allow-discrete;
}
.korvu-alert[open] { display: grid; opacity: 1; }
.korvu-alert:not([open]) { pointer-events: none; }

.korvu-alert::backdrop {
  background: light-dark(rgba(0, 0, 0, 0.22), rgba(0, 0, 0, 0.5));
  opacity: 0;
  transition: opacity ${EXIT_MS}ms ease-out, display ${EXIT_MS}ms allow-discrete, overlay ${EXIT_MS}ms allow-discrete;
}
.korvu-alert[open]::backdrop { opacity: 1; }

.korvu-alert-card {
  display: flex;
  flex-direction: column;
  box-sizing: border-box;
  width: min(100%, 320px);
  max-height: 100%;
  padding: 14px;
  border-radius: 34px;
  background: light-dark(rgba(251, 251, 251, 0.86), rgba(38, 38, 38, 0.82));
  backdrop-filter: blur(36px) saturate(180%);
  -webkit-backdrop-filter: blur(36px) saturate(180%);
  box-shadow:
    inset 0 0 0 0.5px light-dark(rgba(255, 255, 255, 0.9), rgba(255, 255, 255, 0.16)),
    0 0 0 0.5px light-dark(rgba(0, 0, 0, 0.08), rgba(0, 0, 0, 0.6)),
    0 18px 60px light-dark(rgba(0, 0, 0, 0.18), rgba(0, 0, 0, 0.55));
  transition: transform 380ms cubic-bezier(0.2, 1.15, 0.3, 1);
  /* Seen only where all colours are forced, as the card then has no other edge. */
  outline: 1px solid transparent;
}

.korvu-alert-words { min-height: 0; overflow-y: auto; padding: 10px 12px 12px; user-select: text; -webkit-user-select: text; cursor: default; }
.korvu-alert-title { margin: 0; font-size: 17px; font-weight: 600; line-height: 22px; letter-spacing: -0.2px; overflow-wrap: anywhere; text-wrap: balance; }
.korvu-alert-message { margin: 0; color: var(--ink-soft); font-size: 15px; line-height: 21px; white-space: pre-line; overflow-wrap: anywhere; text-wrap: pretty; }
.korvu-alert-title + .korvu-alert-message { margin-top: 6px; }

.korvu-alert-actions { display: flex; flex: none; gap: 8px; margin-top: 8px; }
.korvu-alert-actions[data-layout="column"] { flex-direction: column; }

.korvu-alert-button {
  flex: 1 1 0;
  min-width: 0;
  min-height: 48px;
  margin: 0;
  padding: 10px 14px;
  border: 0;
  border-radius: 24px;
  background: light-dark(rgba(0, 0, 0, 0.07), rgba(255, 255, 255, 0.12));
  color: inherit;
  font-family: inherit;
  font-size: 17px;
  font-weight: 500;
  line-height: 22px;
  white-space: nowrap;
  cursor: pointer;
  touch-action: manipulation;
  -webkit-tap-highlight-color: transparent;
  outline: 2px solid transparent;
  outline-offset: 2px;
  transition: transform 160ms ease-out, filter 160ms ease-out;
}
.korvu-alert-actions[data-layout="column-reverse"] { flex-direction: column-reverse; }
[data-layout^="column"] .korvu-alert-button { flex: none; white-space: normal; overflow-wrap: anywhere; }
.korvu-alert-button[data-look="main"] { background: var(--ink); color: var(--on-ink); font-weight: 600; }
.korvu-alert-button[data-look="destructive"] { background: light-dark(rgba(231, 0, 11, 0.1), rgba(255, 100, 103, 0.18)); color: var(--danger); font-weight: 600; }
@media (hover: hover) { .korvu-alert-button:hover { filter: opacity(0.85); } }
.korvu-alert-button:active { transform: scale(0.97); }
.korvu-alert[data-keys] .korvu-alert-button:focus { outline-color: light-dark(rgba(0, 0, 0, 0.45), rgba(255, 255, 255, 0.6)); }

@starting-style {
  .korvu-alert[open], .korvu-alert[open]::backdrop { opacity: 0; }
  .korvu-alert[open] .korvu-alert-card { transform: scale(1.08); }
}

@media (prefers-reduced-motion: reduce) {
  .korvu-alert-card, .korvu-alert-button { transition: none; }
  .korvu-alert-button:active { transform: none; }
}
`;
