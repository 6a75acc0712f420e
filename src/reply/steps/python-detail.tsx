/*
 * Shows what a Python step ran. With a run id, the run is followed through usePythonRun and drawn
 * as code, output, result, error and files, also while it is still going on. Without an id there
 * is no code to fetch, and just the error of the step is told.
 */
import { useState, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Shimmer } from '@/controls/shine/shimmer';
import { STEP_TEXT_SCALE } from '@/controls/step/step-line';
import { SandboxFileCard, type SandboxFile } from '@/files/sandbox-file-card';
import { formatSize } from '@/foundation/file-kinds/format-size';
import type { PhaseOf } from '@/message/phases';
import { CodeBlock } from '@/prose/code-block';

import { GlideBox } from '../glide-box';
import { useDetailStyles } from './detail-styles';
import { MonoBlock } from './mono-block';
import { usePythonRun, type PythonRun } from './python-run';

/** What a step ran as code, and what came of it. */
export function PythonDetail({ phase: { runId, error, files } }: { phase: PhaseOf<'python'> }) {
  const styles = useDetailStyles();
  // The hook that follows a run sits in a component of its own, so it is called only when there is
  // an id to ask for.
  if (runId) return <RunDetail runId={runId} error={error} files={files} />;
  return (
    <View style={styles.parts}>
      <Note>{error}</Note>
    </View>
  );
}

interface StepOutcome {
  error?: string;
  files?: readonly SandboxFile[];
}

/**
 * The error passed in comes from the step and is shown only when the run is missing; a run that
 * was found brings its own.
 */
function RunDetail({ runId, error, files }: StepOutcome & { runId: string }) {
  const styles = useDetailStyles();
  const run = usePythonRun(runId);
  // Keeps the answer of the first render. A run that had to load stays in its GlideBox after it
  // arrives, where a check of the present state would swap the wrapper at that moment and mount
  // the content anew. A run that is there at once gets no box.
  const [wasLoading] = useState(run === 'loading');
  const content = (
    <View style={styles.parts}>
      {run === 'loading' ? (
        <Note shimmers>Loading the code</Note>
      ) : run === 'missing' ? (
        <>
          <Note>Couldn’t load the code.</Note>
          {error && <MonoBlock text={error} />}
        </>
      ) : (
        <RunParts run={run} files={files} />
      )}
    </View>
  );
  return wasLoading ? <GlideBox>{content}</GlideBox> : content;
}

function RunParts({ run, files = [] }: { run: PythonRun } & Pick<StepOutcome, 'files'>) {
  // Cuts blanks at the end only, so '1\n' becomes '1' while the indentation of the first line
  // stays.
  const output = run.output?.trimEnd();
  const result = run.result?.trimEnd();
  // Needs ok to be exactly false: a run that has not said how it went shows no error.
  const error = run.ok === false && run.error?.trimEnd();
  return (
    <>
      {run.fresh && <Note>Started a new session</Note>}
      <CodeBlock code={run.code} lang="python" settled />
      {output && <MonoBlock text={output} />}
      {result && <MonoBlock text={result} ink="text" />}
      {error && <MonoBlock text={error} />}
      {run.skipped?.map((file, index) => (
        <Note key={index}>{skippedInWords(file)}</Note>
      ))}
      {!run.done && <Note shimmers>Running</Note>}
      {files.map((file, index) => (
        <SandboxFileCard key={`${file.url}:${index}`} file={file} />
      ))}
    </>
  );
}

/**
 * A path of '/mnt/data/a.bin' with the reason 'Too large' is told as a.bin, its size, and 'too
 * large' after a colon.
 */
function skippedInWords({ path, size, reason }: NonNullable<PythonRun['skipped']>[number]): string {
  // Lowers the first letter only before another small one, so 'CSV is too large' keeps its
  // capitals. A blank reason ends up empty, and the colon goes with it.
  const why = reason.trim().replace(/^[A-Z](?=[a-z])/, (letter) => letter.toLowerCase());
  return `Didn’t keep ${path.replace(/^\/mnt\/data\//, '')} (${formatSize(size)})${why && `: ${why}`}`;
}

function Note({ children, shimmers = false }: { children: ReactNode; shimmers?: boolean }) {
  const styles = useDetailStyles();
  const note = (
    <Text maxFontSizeMultiplier={STEP_TEXT_SCALE} style={styles.note}>
      {children}
    </Text>
  );
  if (!shimmers) return note;
  return (
    <View style={layout.hug}>
      <Shimmer>{note}</Shimmer>
    </View>
  );
}

/**
 * Keeps the shimmering box as wide as its words where a column would stretch it.
 */
const layout = StyleSheet.create({ hug: { alignSelf: 'flex-start' } });
