/*
 * Shows a set of files as pictures, videos, sounds and cards, in that order, whatever order they
 * came in. `sortFiles` makes the groups; a picture that fails to load has its address added to
 * `broken`, and the files are sorted again with that in mind.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { fileKind } from '@/foundation/file-kinds/describe-file';
import { formatSize } from '@/foundation/file-kinds/format-size';
import { Picture } from '@/media/picture';
import { usePicturePresenter, type ViewerImage } from '@/media/picture-viewer';
import { AudioFileView } from '@/media/players/audio-file-view';
import { VideoFileView } from '@/media/players/video-file-view';

import { DeliveredPageTile } from './delivered-page-tile';
import { SandboxFileCard, type SandboxFile } from './sandbox-file-card';
import { sortFiles } from './sort-files';

/**
 * Caps the height by way of the width: a picture of 1000 by 1200 gets at most 480 × 1000 / 1200 =
 * 400 points of width, while one of 300 by 200 stays at 300 and is not enlarged.
 */
const TALLEST_PICTURE = 480;

/** The files that the assistant's code has made, or that a reply hands over. */
export function PythonFiles({ files }: { files: readonly SandboxFile[] }) {
  // Where there is no presenter, pictures get no press handler. Otherwise the viewer receives the
  // whole group in the order shown, so `index` points at the picture that was pressed.
  const present = usePicturePresenter();
  // Holds addresses. Each failure makes a new set, because React would skip the render if the same
  // one came back.
  const [broken, setBroken] = useState<ReadonlySet<string>>(new Set());
  const { pictures, videos, sounds, others } = sortFiles(files, broken);
  // Has to stay below the hooks, which must run on every render.
  if (files.length === 0) return null;
  // The path tells apart two files that share an address.
  const keyOf = ({ url, path }: SandboxFile) => `${url}:${path}`;
  return (
    <View style={styles.files}>
      {pictures.map((file, index) => (
        <Picture
          key={keyOf(file)}
          uri={file.url}
          width={file.width}
          height={file.height}
          moving={file.type === 'image/gif'}
          accessibilityLabel={file.figure ? 'View figure' : `View ${file.name}`}
          onPress={present && ((origin) => present(pictures.map(viewed), index, origin))}
          onError={() => setBroken((urls) => new Set(urls).add(file.url))}
          style={file.width && file.height ? { maxWidth: Math.min(file.width, (TALLEST_PICTURE * file.width) / file.height) } : undefined}
        />
      ))}
      {videos.map((file) => (
        <VideoFileView
          key={keyOf(file)}
          media={{ url: file.url, source: file.url, title: file.name, loops: false }}
          name={file.name}
          site={`Video · ${formatSize(file.size)}`}
        />
      ))}
      {sounds.map((file) => (
        <AudioFileView
          key={keyOf(file)}
          media={{ url: file.url, source: file.url, title: file.name, name: file.name, host: formatSize(file.size) }}
        />
      ))}
      {others.map((file) => {
        // A component chosen at render time: pages get a tile of their own, other files the plain
        // card.
        const Card = fileKind(file) === 'html' ? DeliveredPageTile : SandboxFileCard;
        return <Card key={keyOf(file)} file={file} />;
      })}
    </View>
  );
}

/**
 * A figure goes without a caption; other pictures carry their name and size.
 */
const viewed = ({ url, name, size, width, height, figure }: SandboxFile): ViewerImage => ({
  url,
  ...(!figure && { caption: `${name} · ${formatSize(size)}` }),
  width,
  height,
});

const styles = StyleSheet.create({ files: { gap: 8 } });
