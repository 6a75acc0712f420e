import { OpenCard } from '@/controls/open-card';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { FILE_ICONS } from '@/foundation/file-kinds/file-icons';
import { openLink } from '@/foundation/open-link';

interface Props {
  url: string;
  title?: string;
  name: string;
  /** Its media type. */
  type: string;
  /** The site that it comes from. */
  host: string;
}

/** A file on the web that opens outside the app. */
export function FileLinkCard({ url, title, name, type, host }: Props) {
  const { glyph, label } = describeFile({ name, type });
  return (
    <OpenCard icon={FILE_ICONS[glyph]} title={title ?? name} detail={`${label} · ${host}`} onPress={() => openLink(url)} />
  );
}
