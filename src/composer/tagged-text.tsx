import type { ComponentType } from 'react';
import { Platform, Text, type TextStyle } from 'react-native';

import type { ImageTag } from './image-tags';

interface Props {
  text: string;
  /** In the order of the text. */
  tags: readonly ImageTag[];
  /** Stands for the "@" of a tag that has a picture. */
  Mark: ComponentType<{ tag: ImageTag }>;
}

/** The field of a browser draws its text in one weight, so there the names are only painted bolder, not set wider. */
const NAME = Platform.select<TextStyle>({ web: { WebkitTextStroke: '0.4px' } as TextStyle, default: { fontWeight: '600' } });

/** The words of a draft with the pictures that they name set off. */
export const TaggedText = ({ text, tags, Mark }: Props) => (
  <>
    {tags.map((tag, index) => {
      const hasPicture = tag.mention.previewUrl !== '';
      return (
        <Text key={tag.start}>
          {text.slice(tags[index - 1]?.end ?? 0, tag.start)}
          {hasPicture && <Mark tag={tag} />}
          <Text style={NAME}>{text.slice(hasPicture ? tag.start + 1 : tag.start, tag.end)}</Text>
        </Text>
      );
    })}
    {text.slice(tags.at(-1)?.end ?? 0)}
  </>
);
