import { useEffect, useState } from 'react';

import { FileProblem, type FileProblemCode } from '@/foundation/file-kinds/limits';
import { useTheme } from '@/foundation/theme/theme';
import { useSteadyCallback } from '@/platform/steady-callback';
import { readForPhone, type FileView } from '@/readers/preview';

import type { ViewerFile } from './file-viewer';

type FileReading =
  | { status: 'loading' }
  | { status: 'ready'; shown: FileView }
  /** The file can't be shown here. */
  | { status: 'problem'; code: FileProblemCode }
  | { status: 'failed' };

const LOADING: FileReading = { status: 'loading' };

const failureOf = (error: unknown): FileReading =>
  error instanceof FileProblem ? { status: 'problem', code: error.code } : { status: 'failed' };

/** Reads a file once its sheet has `landed`. `bottom` is what lies over the lower edge of its page. */
export function useFileShown(file: ViewerFile, landed: boolean, bottom = 0) {
  const { scheme } = useTheme();
  const [retries, setRetries] = useState(0);
  const [read, setRead] = useState<{ asked: string; reading: FileReading } | null>(null);
  const asked = `${scheme}:${bottom}:${retries}:${file.line ?? ''}:${file.url}`;

  const start = useSteadyCallback((signal: AbortSignal) =>
    readForPhone(file, signal, { theme: scheme, bottom, drawsPdf: false }),
  );
  useEffect(() => {
    if (!landed) return;
    const controller = new AbortController();
    const { signal } = controller;
    const show = (reading: FileReading) => {
      if (!signal.aborted) setRead({ asked, reading });
    };
    start(signal).then(
      (shown) => show({ status: 'ready', shown }),
      (error: unknown) => show(failureOf(error)),
    );
    return () => controller.abort();
  }, [asked, landed, start]);

  return {
    reading: read?.asked === asked ? read.reading : LOADING,
    retry: () => setRetries((count) => count + 1),
  };
}
