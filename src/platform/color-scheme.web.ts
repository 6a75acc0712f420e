import type { ColorScheme } from './color-scheme';

const prefersDark = () => matchMedia('(prefers-color-scheme: dark)');

let forced: 'light' | 'dark' | null = null;

export const colorScheme = {
  get: () => forced ?? (prefersDark().matches ? 'dark' : 'light'),
  force(scheme) {
    forced = scheme;
    // The browser's own controls and scroll bars go along.
    document.documentElement.style.colorScheme = scheme ?? 'light dark';
  },
  watch(listener) {
    const query = prefersDark();
    query.addEventListener('change', listener);
    return () => query.removeEventListener('change', listener);
  },
} satisfies ColorScheme;
