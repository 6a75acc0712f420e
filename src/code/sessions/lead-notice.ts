/** The first of the sessions that call for the person, and how many more do. The one that is written to already doesn't count. */
export function leadNotice<N extends { id: string }>(notices: readonly N[], targetId: string | undefined) {
  const [lead, ...others] = notices.filter(({ id }) => id !== targetId);
  return lead ? { lead, more: others.length } : null;
}
