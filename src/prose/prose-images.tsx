import type { Token, Tokens } from 'marked';
import { useEffect, useState } from 'react';
import { View } from 'react-native';

import { usePicturePresenter } from '@/media/picture-viewer';

import { Picture } from '@/media/picture';

const isBlank = (token: Token) => token.type === 'br' || (token.type === 'text' && token.raw.trim() === '');

/** The pictures of a paragraph that holds nothing else. */
export function picturesOnly(tokens: readonly Token[]): Tokens.Image[] | null {
  const images = tokens.filter((token): token is Tokens.Image => token.type === 'image');
  const isOnlyPictures = tokens.every((token) => token.type === 'image' || isBlank(token));
  return isOnlyPictures && images.length > 0 ? images : null;
}

const isGif = (address: string) => /\.gif(?=$|[?#])/i.test(address);

interface Props {
  images: readonly Tokens.Image[];
  /** Told whether any picture is left. */
  onEmpty?: (isEmpty: boolean) => void;
}

/** A column of pictures. One that does not load leaves it. */
export function ProseImages({ images, onEmpty }: Props) {
  const present = usePicturePresenter();
  const [failed, setFailed] = useState<ReadonlySet<string>>(new Set());
  const shown = images.filter((image) => !failed.has(image.href));
  const gallery = shown.map(({ href, text, title }) => ({ url: href, caption: text || title || undefined }));
  const isEmpty = shown.length === 0;
  useEffect(() => {
    onEmpty?.(isEmpty);
    return () => onEmpty?.(false);
  }, [onEmpty, isEmpty]);
  if (isEmpty) return null;
  return (
    <View style={{ gap: 8 }}>
      {shown.map((image, index) => (
        <Picture
          key={`${images.indexOf(image)} ${image.href}`}
          uri={image.href}
          radius={12}
          moving={isGif(image.href)}
          accessibilityLabel={image.text || 'Image'}
          onPress={present && ((origin) => present(gallery, index, origin))}
          onError={() => setFailed((before) => new Set(before).add(image.href))}
        />
      ))}
    </View>
  );
}
