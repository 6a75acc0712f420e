import { formatSize } from '@/foundation/file-kinds/format-size';
import { compact, number, record, text } from '@/foundation/readers';
import { isWebAddress, oneOf } from '@/message/readers/tolerant';

/** The desktop app for one system. */
export interface AppBuild {
  platform: 'macos' | 'windows';
  version: string;
  fileName: string;
  bytes: number;
  url: string;
  /** A page that offers the download. */
  page?: string;
}

const NO_BUILDS: readonly AppBuild[] = [];

const platformOf = oneOf('macos', 'windows');

function toAppBuild(raw: unknown): AppBuild | undefined {
  const fields = record(raw) ?? {};
  const platform = platformOf(fields.platform);
  const version = text(fields.version);
  const fileName = text(fields.fileName);
  const bytes = number(fields.bytes) ?? 0;
  const { url, page } = fields;
  if (!platform || !version || !fileName || bytes <= 0 || !isWebAddress(url)) return undefined;
  return compact({ platform, version, fileName, bytes, url, page: isWebAddress(page) ? page : undefined });
}

/** The builds that can be offered, from the backend or from what this phone has kept. */
export function toAppBuilds(answer: unknown): readonly AppBuild[] {
  const builds = Array.isArray(answer) ? answer.flatMap((raw) => toAppBuild(raw) ?? []) : NO_BUILDS;
  return builds.length > 0 ? builds : NO_BUILDS;
}

export const appBuildLink = ({ page, url }: AppBuild): string => page ?? url;

export const appBuildLine = ({ platform, version, bytes }: AppBuild): string =>
  [`Version ${version}`, platform === 'macos' && 'Apple silicon', formatSize(bytes)].filter(Boolean).join(' · ');
