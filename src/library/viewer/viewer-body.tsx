/*
 * Chooses what one page of the viewer draws. Pictures with a URL come first, as they can show a
 * thumbnail even while they lie to the side. Everything else stays a poster with glyph and name
 * until its page is in front and the viewer has landed; then a document, a page or another file is
 * handed to its own component, which also covers what is still loading or gone.
 */
import { Image } from 'expo-image';
import { memo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { ReadPage } from '@/files/documents/read-page';
import { SvgPage } from '@/files/documents/svg-page';
import { ZoomBox } from '@/files/documents/zoom-box';
import { FileBody, Waiting } from '@/files/file-body';
import { FrameNotice } from '@/files/frame-notice';
import { useDocument, useHtmlArtifact } from '@/files/made-artifacts';
import { opensInSheet } from '@/files/open-file';
import { PageFrame } from '@/files/visuals/page-frame';
import { Icon } from '@/foundation/icon';
import { openLink } from '@/foundation/open-link';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { rememberedRatio } from '@/media/remembered-pictures';
import { describeArtifact, isSvgArtifact } from '@/message/artifacts';

import type { FileItem, LibraryItem } from '../item';
import { glyphOf, isPictureFile } from '../item-rules';

interface Props {
  item: LibraryItem;
  /** It is the page in front. */
  active: boolean;
  landed: boolean;
  width: number;
  height: number;
  /** Hears when one finger moves a zoomed picture, and when it turns pages again. */
  onZoom: (isZoomed: boolean) => void;
}

/** One page of the viewer. Only the one in front loads what it shows. */
export const ViewerBody = memo(function ViewerBody({ item, active, landed, ...room }: Props) {
  // This stands before the check for the front page, so that a neighbour already shows its
  // thumbnail while one swipes. A picture without a URL falls through and ends, once in front, at
  // the notice in `OtherFile`.
  if (isPictureFile(item) && item.url) return <WholePicture item={item} url={item.url} active={active} {...room} />;
  // The slide-in is waited for as well, so that nothing heavier than a poster is mounted while the
  // viewer moves.
  if (!active || !landed) return <Poster item={item} />;
  if (item.kind === 'document') return <DocumentBody id={item.id} />;
  if (item.kind === 'page') return <PageBody id={item.id} />;
  return <OtherFile item={item} />;
});

/**
 * `landed` is left out because a picture doesn't wait for the slide-in.
 */
interface PictureProps extends Omit<Props, 'item' | 'landed'> {
  item: FileItem;
  url: string;
}

function WholePicture({ item, url, active, ...room }: PictureProps) {
  // Starts from the remembered ratio, where there is one, so that the box can have its shape
  // before the picture has loaded.
  const [ratio, setRatio] = useState(() => rememberedRatio(url));
  const thumbnail = item.thumbUrl ? { uri: item.thumbUrl } : undefined;
  // The full picture is loaded only in front, so a neighbour without a thumbnail has nothing to
  // draw.
  if (!active && !thumbnail) return null;
  return (
    <ZoomBox {...room} ratio={ratio} zooms={active}>
      <Image
        source={active ? { uri: url } : thumbnail}
        placeholder={active ? thumbnail : undefined}
        contentFit="contain"
        placeholderContentFit="contain"
        cachePolicy="memory-disk"
        recyclingKey={item.id}
        transition={null}
        accessible
        accessibilityLabel={item.name}
        onLoad={({ source: { width, height } }) => {
          // A source of 1200 by 800 gives 1.5. A side of zero would give 0, Infinity or NaN, so
          // the old ratio stays. This runs for a neighbour's thumbnail too, as that is then the
          // source.
          if (width > 0 && height > 0) setRatio(width / height);
        }}
        style={styles.fill}
      />
    </ZoomBox>
  );
}

function Poster({ item }: { item: LibraryItem }) {
  const { poster, name } = usePosterStyles();
  return (
    <View style={poster}>
      <Icon {...glyphOf(item)} size={40} ink="foregroundMuted" />
      <Text numberOfLines={2} style={name}>
        {item.name}
      </Text>
    </View>
  );
}

function DocumentBody({ id }: { id: string }) {
  const document = useDocument(id);
  // Undefined means that it is still loading and null that it is gone, so the two are told apart
  // strictly. `PageBody` keeps the same rule.
  if (document === undefined) return <Waiting label="Loading" />;
  if (document === null) return <FrameNotice title="This document isn’t available anymore." />;
  const { content, format, language } = document;
  const page = { id: `library:${id}`, content, language };
  // An SVG is told by the whole document and has to be caught here, before `ReadPage` would take
  // it by its format.
  if (isSvgArtifact(document)) return <SvgPage {...page} title={describeArtifact(document).title} />;
  return <ReadPage {...page} format={format} />;
}

function PageBody({ id }: { id: string }) {
  const page = useHtmlArtifact(id);
  if (page === undefined) return <Waiting label="Loading" />;
  if (page === null) return <FrameNotice title="This page isn’t available anymore." />;
  return <PageFrame visual={page} />;
}

function OtherFile({ item }: { item: FileItem }) {
  const { url, name, type, size, fileKind } = item;
  // Checked first, because both ways below need the URL.
  if (!url) return <FrameNotice title="This file isn’t available anymore." />;
  if (opensInSheet(item)) return <FileBody file={{ name, type, size, url }} landed />;
  // What doesn't open in the sheet is played in the browser. Only the words differ: whatever isn't
  // a video is called audio.
  const title = fileKind === 'video' ? 'Videos play in your browser.' : 'Audio plays in your browser.';
  return <FrameNotice title={title} action={{ label: 'Play', onPress: () => openLink(url) }} />;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });

const usePosterStyles = createThemedStyles((colors) => ({
  poster: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, marginHorizontal: 24 },
  name: { ...typography.footnote, color: colors.foregroundMuted, textAlign: 'center' },
}));
