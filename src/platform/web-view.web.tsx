import { memo, useEffect, useImperativeHandle, useLayoutEffect, useMemo, useRef } from 'react';
import { flushSync } from 'react-dom';
import { StyleSheet, View } from 'react-native';

import { FRAME_MANNERS, LEAVES } from './frame-manners';
import { pageIn } from './page-address';
import { THERE_ANSWER, watchAnswers } from './page/frame-answers';
import { FOCUS_ANSWER, guardTyping } from './page/frame-focus';
import { goBack, topCover } from './page/keys';
import { useSteadyCallback } from './steady-callback';
import type * as phone from './web-view';

/** A page may run scripts, but in an origin of its own, away from the app's storage. */
const SANDBOX = 'allow-scripts allow-forms allow-popups';
/** The players of other sites work only in their own origins. None of them may take the app's place in the window. */
const PLAYER_SANDBOX = `${SANDBOX} allow-popups-to-escape-sandbox allow-presentation allow-same-origin`;
const PLAYER_MAY = 'autoplay; encrypted-media; fullscreen; picture-in-picture';

/**
 * What phones offer a page: a way to tell the app something, and the other way round. The app's scripts find the page on top
 * of the window, where it is on phones.
 */
const BRIDGE = `
  window.ReactNativeWebView = { postMessage: (text) => parent.postMessage({ korvuSays: String(text) }, '*') };
  addEventListener('message', ({ source, data }) => {
    if (source !== parent) return;
    if (typeof data?.korvuCalls === 'string') try { window[data.korvuCalls](data.value); } catch (_) {}
    if (typeof data?.korvuRuns !== 'string') return;
    const script = document.createElement('script');
    script.textContent = '(function (top) {' + data.korvuRuns + '\\n})(window);';
    document.documentElement.append(script);
    script.remove();
  });
  ${FRAME_MANNERS}${FOCUS_ANSWER}
  ${THERE_ANSWER}`;

/** In an iframe. Only pages that the app has made itself can be talked to: no script gets into those of others. */
export const WebView = memo(function WebView(props: phone.WebViewProps) {
  const { uri = '', player, beforeLoad, mayTakeFocus = false, scrolls, pageScrolls, style, ref } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  const html = player?.html;
  const content = useMemo(() => {
    const page = html ?? pageIn(uri);
    return page === null ? { src: uri } : { srcDoc: withScript(page, `${BRIDGE}\n(function (top) {${beforeLoad ?? ''}\n})(window);`) };
  }, [beforeLoad, html, uri]);

  const hear = useSteadyCallback(({ source, data }: MessageEvent) => {
    if (!frame.current || source !== frame.current.contentWindow) return;
    if (typeof data?.korvuSays === 'string') props.onMessage?.(data.korvuSays);
    if (data?.[LEAVES] === true) leaveFrom(frame.current);
  });
  // Not after the next paint: on a busy machine the page has spoken by then.
  useLayoutEffect(() => {
    const listener = (event: MessageEvent) => hear(event);
    window.addEventListener('message', listener);
    return () => window.removeEventListener('message', listener);
  }, [hear]);

  const end = useSteadyCallback((how: phone.Unruly) => flushSync(() => props.onUnruly?.(how)));
  useEffect(() => (mayTakeFocus ? undefined : guardTyping(frame.current!, () => end('thief'))), [content, end, mayTakeFocus]);
  useEffect(() => watchAnswers(frame.current!, () => end('stuck')), [content, end]);

  useImperativeHandle(ref, () => ({
    run: (script) =>
      frame.current?.contentWindow?.postMessage({ korvuRuns: `try { ${script}\n } catch (_) {}` }, '*'),
    // A long text within a script would have to be read as one.
    call: (name, value) => frame.current?.contentWindow?.postMessage({ korvuCalls: name, value }, '*'),
  }), []);

  return (
    <View style={[styles.box, style]}>
      {/* Another page gets another frame: one that is given a second page while its first still loads may show neither. */}
      <iframe
        key={content.srcDoc ?? content.src}
        ref={frame}
        {...content}
        title={props.name}
        sandbox={player ? PLAYER_SANDBOX : SANDBOX}
        allow={player && PLAYER_MAY}
        scrolling={scrolls || pageScrolls ? 'auto' : 'no'}
        style={{ flex: 1, width: '100%', border: 0, background: 'transparent' }}
      />
    </View>
  );
}) satisfies typeof phone.WebView;

/**
 * Escape was pressed in a page, where it is heard alone. It leads back all the same. A page may say so by itself, but not
 * when the person is elsewhere: it would close whatever they open.
 */
function leaveFrom(frame: HTMLElement) {
  const cover = topCover();
  if (document.activeElement !== frame || (cover && !cover.contains(frame))) return;
  frame.closest<HTMLElement>('dialog, [role=dialog]')?.focus({ preventScroll: true });
  goBack('key');
}

/** Before all else but the line that says which kind of page it is. */
function withScript(page: string, script: string): string {
  const start = /^\s*<!doctype[^>]*>/i.exec(page)?.[0] ?? '';
  return `${start}<script>${script.replace(/<\/(script)/gi, '<\\/$1')}</script>${page.slice(start.length)}`;
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
