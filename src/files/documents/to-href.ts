const KNOWN = /^(?:https?|mailto|tel):/i;
const MAIL = /^[^\s@/]+@[^\s@/]+\.[^\s@/]+$/;
const HOST = /^[^\s/?#.]+(?:\.[^\s/?#.]+)+(?:[/?#]\S*)?$/;

/** The link that somebody meant who typed this; null when it is none. */
export function toHref(typed: string): string | null {
  const text = typed.trim();
  if (!text) return null;
  if (/^[#/]/.test(text)) return text;
  if (KNOWN.test(text)) return /\s/.test(text) ? null : text;
  if (MAIL.test(text)) return `mailto:${text}`;
  return HOST.test(text) ? `https://${text}` : null;
}
