/*
 * Draws the pictures of a paragraph that holds nothing else as a column. Addresses that failed to
 * load are kept in state: they show a failed picture with a way to retry, and are left out of the
 * gallery that a press opens.
 */
import type { Token, Tokens } from 'marked';
import { useState } from 'react';
import { View } from 'react-native';

import { FailedPicture } from '@/media/failed-picture';
import { Picture } from '@/media/picture';
import { usePicturePresenter } from '@/media/picture-viewer';

const isBlank = (token: Token) => token.type === 'br' || (token.type === 'text' && token.raw.trim() === '');

/** The pictures of a paragraph that holds nothing else. */
export function picturesOnly(tokens: readonly Token[]): Tokens.Image[] | null {
  const images = tokens.filter((token): token is Tokens.Image => token.type === 'image');
  const isOnlyPictures = tokens.every((token) => token.type === 'image' || isBlank(token));
  return isOnlyPictures && images.length > 0 ? images : null;
}

/**
 * Finds the ending before a query, a fragment or the end: "a.GIF?x=1" counts, "a.gift" does not.
 */
const isGif = (address: string) => /\.gif(?=$|[?#])/i.test(address);

/** A column of pictures. */
export function ProseImages({ images }: { images: readonly Tokens.Image[] }) {
  const present = usePicturePresenter();
  const [failed, setFailed] = useState<ReadonlySet<string>>(new Set());
  const shown = images.filter((image) => !failed.has(image.href));
  // A press looks up its index in `shown`, so the gallery must keep the same order: when b of a,
  // b, c has failed, c opens at 1.
  const gallery = shown.map(({ href, text, title }) => ({ url: href, caption: text || title || undefined }));
  // Failure goes by address, so a picture that occurs twice fails and is retried as one.
  const retry = (address: string) => setFailed((before) => new Set([...before].filter((each) => each !== address)));
  return (
    <View style={{ gap: 8 }}>
      {images.map((image, index) => {
        const key = `${index} ${image.href}`;
        if (failed.has(image.href)) return <FailedPicture key={key} alt={image.text} retry={() => retry(image.href)} />;
        return (
          <Picture
            key={key}
            uri={image.href}
            radius={12}
            moving={isGif(image.href)}
            accessibilityLabel={image.text || 'Image'}
            onPress={present && ((origin) => present(gallery, shown.indexOf(image), origin))}
            onError={() => setFailed((before) => new Set(before).add(image.href))}
          />
        );
      })}
    </View>
  );
}
