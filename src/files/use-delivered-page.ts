import { useEffect, useState } from 'react';

import type { HtmlArtifact } from '@/message/artifacts';
import { inlineAssets } from '@/message/inline-assets';
import { useSteadyCallback } from '@/platform/steady-callback';
import { fetchText, WHOLE_BYTES } from '@/readers/fetch-file';
import { pageTitle } from '@/readers/sandboxed-page';

import type { SandboxFile } from './sandbox-file-card';

/** `unshown`: the page is too large or can't be had. */
type DeliveredPage = { status: 'loading' | 'unshown' } | { status: 'ready'; page: HtmlArtifact };

async function readDeliveredPage(file: SandboxFile, signal: AbortSignal): Promise<DeliveredPage> {
  const { text, truncated } = await fetchText(file, WHOLE_BYTES, signal);
  if (truncated) return { status: 'unshown' };
  const content = await inlineAssets(text, file.assets ?? [], signal);
  const title = pageTitle(text, file.name);
  return { status: 'ready', page: { id: `file:${file.url}`, type: 'html', kind: 'full', title, content } };
}

/** After a failure it is tried again in a second, in two, in four … as long as the row is near. */
const MOST_TRIES = 8;

/** A page among the files of a reply, read once its row is `near` the screen. It stays when the row moves away. */
export function useDeliveredPage(file: SandboxFile, near: boolean): DeliveredPage {
  const [read, setRead] = useState<{ key: string; result: DeliveredPage } | null>(null);
  const [failedKey, setFailedKey] = useState<string | null>(null);
  const key = JSON.stringify([file.url, file.name, file.type, file.size, file.assets]);
  const isRead = read?.key === key;

  const start = useSteadyCallback((signal: AbortSignal) => readDeliveredPage(file, signal));
  useEffect(() => {
    if (!near || isRead) return;
    const controller = new AbortController();
    const { signal } = controller;
    let pause: ReturnType<typeof setTimeout> | undefined;
    const attempt = (tries: number) =>
      start(signal).then(
        (result) => {
          if (!signal.aborted) setRead({ key, result });
        },
        (error: unknown) => {
          if (signal.aborted) return;
          console.warn("Couldn't read a delivered page.", error);
          setFailedKey(key);
          if (tries < MOST_TRIES) pause = setTimeout(() => void attempt(tries + 1), 500 * 2 ** tries);
        },
      );
    void attempt(1);
    return () => {
      controller.abort();
      clearTimeout(pause);
    };
  }, [key, near, isRead, start]);

  if (isRead) return read.result;
  return { status: failedKey === key ? 'unshown' : 'loading' };
}
