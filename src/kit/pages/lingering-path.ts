import { useEffect, useRef, useState } from 'react';

/** A page that was left is drawn for so long, in milliseconds, as it slides out. */
const LINGER_MS = 700;

type Path = readonly string[];

/** The pages that are on their way out after the path has changed. The same list when nothing is different. */
export function stillLeaving(before: Path, after: Path, leaving: Path): Path {
  const gone = before.filter((route) => !after.includes(route));
  const kept = leaving.filter((route) => !after.includes(route) && !gone.includes(route));
  return gone.length > 0 || kept.length < leaving.length ? [...kept, ...new Set(gone)] : leaving;
}

/** Each page once, also when the path leads to it twice. */
export const pagesToDraw = (path: Path, leaving: Path): Path => [...new Set([...path, ...leaving])];

/** The pages of a path, and after them those that have just been left. */
export function useLingeringPath(path: Path): Path {
  const [seen, setSeen] = useState(path);
  const [held, setLeaving] = useState<Path>([]);
  let leaving = held;
  if (path !== seen) {
    leaving = stillLeaving(seen, path, held);
    setSeen(path);
    setLeaving(leaving);
  }

  const timers = useRef(new Map<string, ReturnType<typeof setTimeout>>());
  useEffect(() => {
    const running = timers.current;
    for (const [route, timer] of running) {
      if (leaving.includes(route)) continue;
      clearTimeout(timer);
      running.delete(route);
    }
    for (const route of leaving) {
      if (running.has(route)) continue;
      const forget = () => {
        running.delete(route);
        setLeaving((current) => current.filter((other) => other !== route));
      };
      running.set(route, setTimeout(forget, LINGER_MS));
    }
  }, [leaving]);
  useEffect(() => {
    const running = timers.current;
    return () => {
      running.forEach(clearTimeout);
      running.clear();
    };
  }, []);

  return pagesToDraw(path, leaving);
}
