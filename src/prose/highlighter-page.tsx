'use dom';

import type { DOMProps } from 'expo/dom';
import { useEffect } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

import type { HighlightJob, Spans } from './highlight-jobs';
import { colourCode } from './review-highlighter';

interface Props {
  job: HighlightJob | null;
  onAnswer: (jobId: number, spans: Spans | null) => Promise<void>;
  dom?: DOMProps;
}

/** The full highlighter, in a web page of its own: its grammars need an engine that phones only have there. */
export default function HighlighterPage({ job, onAnswer }: Props) {
  const jobId = job?.id;
  const work = useSteadyCallback(() => {
    if (job) void onAnswer(job.id, answer(job));
  });
  // The page gets new copies of the same job whenever its host is drawn.
  useEffect(() => work(), [jobId, work]);
  return null;
}

function answer(job: HighlightJob): Spans | null {
  try {
    return colourCode(job);
  } catch {
    return null;
  }
}
