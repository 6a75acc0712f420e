import { linkedOnly, type Computer } from './computer';

export const DOVRA_DESCRIPTION =
  'Korvu can read your Dovra Code projects and manage sessions. Start a task in chat, follow its progress, and review the pull request here.';

/** Access can always be taken back, and given where there is something to reach. */
export const canChangeDovra = ({ online, dovraEnabled, dovraAvailable, dovraRunning }: Computer): boolean =>
  dovraEnabled === true || (online && dovraAvailable === true && dovraRunning === true);

/** The computers on which access can be switched, and what to do when there are none. */
export function dovraConnections(computers: readonly Computer[]): { instances: readonly Computer[]; hint: string } {
  const linked = linkedOnly(computers);
  return { instances: linked.filter(canChangeDovra), hint: hintFor(linked) };
}

function hintFor(linked: readonly Computer[]): string {
  const online = linked.filter((computer) => computer.online);
  if (linked.length === 0) return 'Link a computer in Settings → Devices, then open Dovra Code on it.';
  if (online.length === 0) return 'Open Korvu and Dovra Code on your computer to connect.';
  if (!online.some(({ dovraAvailable }) => dovraAvailable)) {
    return 'Update Korvu on your computer to connect to Dovra Code.';
  }
  return 'Open Dovra Code on your computer to connect.';
}

export function connectionLine({ name, online, dovraAvailable, dovraRunning, dovraEnabled }: Computer): string {
  if (!online) return `${name} is offline`;
  if (!dovraAvailable) return `Update Korvu on ${name}`;
  if (!dovraRunning) return `Open Dovra Code on ${name}`;
  return dovraEnabled ? `Connected on ${name}` : `Available on ${name}`;
}
