import { useEffect, useState } from 'react';

import { cachedHighlight, requestHighlight, type CodeToColour, type Spans } from './highlight-jobs';

const MOST_CODE = 12_000;
/** Code that still changes is left alone until it rests for this long. */
const REST_MS = 140;
const PLAIN = new Set(['text', 'txt', 'plain', 'plaintext']);

/** The highlighter's name for a fence's language word, without what stands in braces right after it. */
const languageOf = (word: string) => {
  const lang = word.toLowerCase().split('{')[0] ?? '';
  return lang === 'terminal' ? 'shell' : lang;
};

interface Result extends CodeToColour {
  spans: Spans | null;
}

function cachedResult(code: CodeToColour): Result | null {
  const spans = code.lang && code.text.length <= MOST_CODE ? cachedHighlight(code) : undefined;
  return spans === undefined ? null : { ...code, spans };
}

/** The colours that the full highlighter gives to exactly this code. An empty language word asks for none. */
export function useHighlights(text: string, word: string, scheme: 'light' | 'dark', settled: boolean): Spans | null {
  const lang = languageOf(word);
  const [result, setResult] = useState(() => cachedResult({ text, lang, scheme }));
  const isCurrent = result?.text === text && result.lang === lang && result.scheme === scheme;
  const isWanted = !isCurrent && lang !== '' && text !== '' && text.length <= MOST_CODE && !PLAIN.has(lang);

  useEffect(() => {
    if (!isWanted) return;
    const code = { text, lang, scheme };
    const ask = () => requestHighlight(code, (spans) => setResult({ ...code, spans }));
    if (settled) return ask();

    let cancel: (() => void) | undefined;
    const rest = setTimeout(() => {
      cancel = ask();
    }, REST_MS);
    return () => {
      clearTimeout(rest);
      cancel?.();
    };
  }, [isWanted, text, lang, scheme, settled]);

  return isCurrent ? result.spans : null;
}
