import type { Reply } from '../../service/chat/reply';

/** Words that stand at the end of a reply, or where it waits for the person. */
export function lastWords({ parts }: Reply): string | undefined {
  const stop = parts.findIndex((part) => typeof part === 'object' && ('ends' in part || 'waitsFor' in part));
  const reached = parts.slice(0, stop < 0 ? undefined : stop);
  const written = reached.flatMap((part) => (typeof part === 'string' ? part : 'burst' in part ? part.burst : []));
  const prose = written.join('\n').replace(/```.*?```|^\[.*?\]: .*$/gms, '');
  const runs = prose.match(/[\p{L}\p{N}][\p{L}\p{N} ,]{5,}/gu);
  return runs?.at(-1)?.trim();
}
