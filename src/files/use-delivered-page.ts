import { useEffect, useState } from 'react';

import type { HtmlArtifact } from '@/message/artifacts';
import { inlineAssets } from '@/message/inline-assets';
import { useSteadyCallback } from '@/platform/steady-callback';
import { fetchText, WHOLE_BYTES } from '@/readers/fetch-file';
import { pageTitle } from '@/readers/sandboxed-page';

import type { SandboxFile } from './sandbox-file-card';

/** `unshown`: the page is too large or can't be had. */
export type DeliveredPage = { status: 'loading' | 'unshown' } | { status: 'ready'; page: HtmlArtifact };

async function readDeliveredPage(file: SandboxFile, signal: AbortSignal): Promise<DeliveredPage> {
  const { text, truncated } = await fetchText(file, WHOLE_BYTES, signal);
  if (truncated) return { status: 'unshown' };
  const content = await inlineAssets(text, file.assets ?? [], signal);
  const title = pageTitle(text, file.name);
  return { status: 'ready', page: { id: `file:${file.url}`, type: 'html', kind: 'full', title, content } };
}

/** A page among the files of a reply, read once its row is `near` the screen. It stays when the row moves away. */
export function useDeliveredPage(file: SandboxFile, near: boolean): DeliveredPage {
  const [read, setRead] = useState<{ key: string; result: DeliveredPage } | null>(null);
  const key = JSON.stringify([file.url, file.name, file.type, file.size, file.assets]);
  const isRead = read?.key === key;

  const start = useSteadyCallback((signal: AbortSignal) => readDeliveredPage(file, signal));
  useEffect(() => {
    if (!near || isRead) return;
    const controller = new AbortController();
    const { signal } = controller;
    start(signal)
      .catch((error: unknown): DeliveredPage => {
        if (!signal.aborted) console.warn("Couldn't read a delivered page.", error);
        return { status: 'unshown' };
      })
      .then((result) => {
        if (!signal.aborted) setRead({ key, result });
      });
    return () => controller.abort();
  }, [key, near, isRead, start]);

  return isRead ? read.result : { status: 'loading' };
}
