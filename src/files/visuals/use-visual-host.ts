import { useEffect, useMemo, useRef, useState } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { useIsThere } from '@/foundation/is-there';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useScheme } from '@/foundation/theme/scheme';
import type { HtmlArtifact } from '@/message/artifacts';
import { colorScheme } from '@/platform/color-scheme';
import { randomId } from '@/platform/random-id';
import type { Unruly, WebViewHandle } from '@/platform/web-view';

import { compileVisual, type Compiled } from './compile-visual';
import { buildReactPage } from './component-page';
import { frameTheme, needsGround, themeCommand, type Look } from './frame-theme';
import { hostPageUri, type HostPage } from './host-page';
import { buildHtmlDocument } from './html-page';
import { keepStorage, keptStorage } from './kept-storage';
import { hostCommandScript, keyScript, readHostMessage, type Gone, type HostCommand } from './protocol';
import { usePressedLinks } from './use-pressed-links';
import { loadVisualRuntime } from './visual-runtime';
import { htmlWrittenForLight, writtenForLight } from './written-for-light';

/** Those that reached for what the person was typing never run again. */
const thieves = new Set<string>();
forgetOnSignOut('visuals that were ended', () => thieves.clear());

/** The key may be put on the page too early: until the page is up it is put there again. */
const KEY_AGAIN_MS = [250, 750, 2000];

export type Visual = Pick<HtmlArtifact, 'id' | 'kind' | 'content' | 'runtime'>;

interface Options {
  artifact: Visual;
  fill: boolean;
  still?: boolean;
  onHeight?: (height: number) => void;
  onTouched?: () => void;
}

function lookOf({ content, runtime }: Visual): Look {
  return (runtime === 'react' ? writtenForLight(content) : htmlWrittenForLight(content)) ? 'light' : 'app';
}

/**
 * The address of a visual's page, in the colours of the moment: another scheme is sent to the page, which goes on with
 * what it is at. A component's page is the same for all of them.
 */
function pageOf({ kind, content, runtime }: Omit<Visual, 'id'>, look: Look, host: Pick<HostPage, 'fill' | 'still' | 'kept'>): string {
  if (runtime === 'react') return hostPageUri({ ...host, kind: 'react', page: buildReactPage() });
  const scheme = colorScheme.get();
  const { fill } = host;
  const options = { theme: frameTheme(scheme, look), ground: needsGround(scheme, look), fill, inset: !fill || kind === 'inline' };
  return hostPageUri({ ...host, kind: 'html', page: buildHtmlDocument(content, options) });
}

/** The app's side of one visual on the screen. */
export function useVisualHost({ artifact, fill, still = false, onHeight, onTouched }: Options) {
  const { id, kind, content, runtime } = artifact;
  const isComponent = runtime === 'react';
  const web = useRef<WebViewHandle>(null);
  const [key] = useState(randomId);
  const begin = (generation: number) => ({ generation, shown: false, gone: (thieves.has(id) ? 'thief' : null) as Gone | null, kept: keptStorage(id) });
  const [page, setPage] = useState(() => begin(0));
  const { generation, kept } = page;
  const setGone = (gone: Gone) => setPage((before) => ({ ...before, gone }));

  const scheme = useScheme();
  const look = useMemo(() => lookOf({ id, kind, content, runtime }), [id, kind, content, runtime]);
  // A component that has changed is sent to the page that is there.
  const text = isComponent ? '' : content;
  const uri = useMemo(
    () => pageOf({ kind, content: text, runtime }, look, { fill, still, kept }),
    [kind, text, runtime, look, fill, still, kept],
  );
  const beforeLoad = keyScript(key);
  const compiled = useCompiled(isComponent ? artifact : null, generation, () => setGone('never'));
  const code = compiled?.ok ? compiled.code : null;

  const isUp = useRef(false);
  const isHere = useIsThere();
  const { openPressed, noteTouch } = usePressedLinks();

  const send = useSteadyCallback((command: HostCommand) => web.current?.run(hostCommandScript(command)));
  const sendCode = () => {
    if (code !== null) send({ type: 'code', code });
  };
  const sendRuntime = async () => {
    const source = await loadVisualRuntime();
    if (!isHere.current) return;
    if (source === null) setGone('never');
    else send({ type: 'runtime', source });
  };

  const onMessage = useSteadyCallback((message: string) => {
    const report = readHostMessage(key, message);
    switch (report?.type) {
      case 'up':
        isUp.current = true;
        send(themeCommand(scheme, look));
        return sendCode();
      case 'runtime':
        return void sendRuntime();
      case 'ready':
        return sendCode();
      case 'height':
        return onHeight?.(report.height);
      case 'shown':
        return setPage((before) => ({ ...before, shown: true }));
      case 'touched':
        return onTouched?.();
      case 'kept':
        return keepStorage(id, report.kept);
      case 'link':
        return openPressed(report.href, report.pressed);
      case 'gone':
        return setGone(report.reason);
    }
  });

  useEffect(() => {
    isUp.current = false;
    const timers = KEY_AGAIN_MS.map((ms) =>
      setTimeout(() => {
        if (!isUp.current) web.current?.run(beforeLoad);
      }, ms),
    );
    return () => timers.forEach(clearTimeout);
  }, [beforeLoad, generation, uri]);
  useEffect(() => {
    if (isUp.current) send(themeCommand(scheme, look));
  }, [scheme, look, send]);
  useEffect(() => {
    if (isUp.current && code !== null) send({ type: 'code', code });
  }, [code, send]);

  const reload = useSteadyCallback(() => {
    isUp.current = false;
    setPage(begin(generation + 1));
  });
  const lose = useSteadyCallback(() => setGone('never'));
  const end = useSteadyCallback((how: Unruly) => {
    if (how === 'thief') thieves.add(id);
    setGone(how);
  });

  return {
    web,
    uri,
    beforeLoad,
    onMessage,
    reload,
    lose,
    end,
    noteTouch,
    ...page,
    /** Why a component can't run at all. */
    failure: compiled?.ok === false ? compiled.reason : null,
  };
}

/** Null while it is compiled. Each generation of the page is another try. */
function useCompiled(component: Visual | null, generation: number, onFailed: () => void): Compiled | null {
  const [made, setMade] = useState<{ source: string; result: Compiled } | null>(null);
  const failed = useSteadyCallback(onFailed);
  const id = component?.id;
  const source = component?.content;
  useEffect(() => {
    if (id === undefined || source === undefined) return;
    let isWanted = true;
    compileVisual(id, source).then(
      (result) => isWanted && setMade({ source, result }),
      () => isWanted && failed(),
    );
    return () => {
      isWanted = false;
    };
  }, [failed, generation, id, source]);
  return made && made.source === source ? made.result : null;
}
