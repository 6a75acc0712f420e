import { Notice } from '@/controls/notice';
import { Surface } from '@/controls/surface';

interface Props {
  /** What the picture shows. */
  alt?: string;
  retry: () => void;
}

/** Stands in the place of a picture that didn't load. */
export function FailedPicture({ alt, retry }: Props) {
  return (
    <Surface inset>
      <Notice text={alt ? `Couldn’t load the picture “${alt}”.` : 'Couldn’t load this picture.'} retry={retry} />
    </Surface>
  );
}
