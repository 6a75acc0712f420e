import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { deleteCachedCopy } from '@/attachments/cached-copies';
import type { Notice } from '@/attachments/notice';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useStore } from '@/foundation/store';
import { appState } from '@/platform/app-state';
import { localFile } from '@/platform/local-file';
import { randomId } from '@/platform/random-id';

import { createDictation } from './dictation';
import { transcribeClip } from './transcribe-clip';

interface Options {
  onTranscript: (text: string) => void;
  onProblem: (notice: Notice) => void;
}

export function useDictation(options: Options) {
  const convex = useConvex();
  const onTranscript = useSteadyCallback(options.onTranscript);
  const onProblem = useSteadyCallback(options.onProblem);
  const [dictation] = useState(() =>
    createDictation({
      onTranscript,
      onProblem,
      async transcribe(file, signal) {
        const uri = localFile.write(`voice-${randomId()}.wav`, file, 'audio/wav');
        return transcribeClip({ convex, uri, signal }).finally(() => deleteCachedCopy(uri));
      },
    }),
  );

  useEffect(() => {
    // What was said until then still becomes words.
    const stop = appState.subscribe((state) => {
      if (state === 'background') dictation.finish();
    });
    return () => {
      stop();
      dictation.cancel();
    };
  }, [dictation]);

  return { ...useStore(dictation.state), dictation };
}
