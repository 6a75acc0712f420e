import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';

import type { Project } from './fetch-project';

const KEPT = 32;
const FRESH_MS = 60_000;
const GIVE_UP_MS = 15_000;

type Reader = (project: Project) => void;
interface Flight {
  abort: () => void;
  readers: Set<Reader>;
}

const projects = new Map<string, { project: Project; freshUntil: number }>();
const flights = new Map<string, Flight>();

/**
 * Hands over the project that is kept under a key, and a newer one when that is no longer fresh. All who ask for the
 * same key share one request. Gives what stops the reading, unless nothing more will come.
 */
export function watchProject(
  key: string,
  load: (signal: AbortSignal) => Promise<Project>,
  read: Reader,
): (() => void) | undefined {
  const kept = projects.get(key);
  if (kept) read(kept.project);
  if (kept && kept.freshUntil > Date.now()) return undefined;
  const flight = flights.get(key) ?? takeOff(key, load);
  flight.readers.add(read);
  return () => {
    flight.readers.delete(read);
    if (flight.readers.size === 0 && flights.get(key) === flight) flight.abort();
  };
}

function takeOff(key: string, load: (signal: AbortSignal) => Promise<Project>): Flight {
  const controller = new AbortController();
  const readers = new Set<Reader>();
  const end = () => {
    clearTimeout(timer);
    if (flights.get(key) === flight) flights.delete(key);
  };
  const flight: Flight = {
    readers,
    abort() {
      end();
      controller.abort();
    },
  };
  const timer = setTimeout(flight.abort, GIVE_UP_MS);
  flights.set(key, flight);
  load(controller.signal)
    .then((project) => {
      if (controller.signal.aborted) return;
      projects.delete(key);
      projects.set(key, { project, freshUntil: Date.now() + FRESH_MS });
      dropOldest(projects, KEPT);
      for (const read of readers) read(project);
    })
    // A project without a face is drawn by its name.
    .catch(() => {})
    .finally(() => {
      end();
      readers.clear();
    });
  return flight;
}

forgetOnSignOut('faces of projects', () => {
  const underWay = [...flights.values()];
  flights.clear();
  projects.clear();
  for (const flight of underWay) flight.abort();
});
