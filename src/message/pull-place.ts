/** Where a pull request lives on its code host. */
export interface PullPlace {
  host: string;
  repository: string;
  number: number;
}

const LINK = /^https?:\/\/([^/]+)\/(.+?)\/(?:-\/)?(?:pulls?|merge_requests|pull-requests)\/(\d+)(?:[/?#].*)?$/is;

/** Reads the link of a pull or merge request on any host. */
export function prPlaceOf(link: string | undefined): PullPlace | null {
  const [, host, repository, number] = LINK.exec(link?.trim() ?? '') ?? [];
  return host && repository ? { host: host.toLowerCase(), repository, number: Number(number) } : null;
}
