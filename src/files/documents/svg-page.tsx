import IconCode from '@tabler/icons-react-native/IconCode';
import IconPhoto from '@tabler/icons-react-native/IconPhoto';
import IconPhotoFilled from '@tabler/icons-react-native/IconPhotoFilled';
import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { WashTabs, type TabOption } from '@/controls/wash-tabs';
import { spacing } from '@/foundation/theme/tokens';

import { useSvgDrawing, type Drawing } from './drawing';
import { ReadPage, type PageProps } from './read-page';
import { SvgDrawing } from './svg-drawing';
import { ZoomBox } from './zoom-box';

type Show = 'picture' | 'source';

const SOURCE = 'chevron.left.forwardslash.chevron.right';
const OPTIONS: readonly TabOption<Show>[] = [
  {
    value: 'picture',
    label: 'Picture',
    glyph: { sf: 'photo', sfChosen: 'photo.fill', fallback: IconPhoto, fallbackChosen: IconPhotoFilled },
  },
  {
    value: 'source',
    label: 'Source',
    glyph: { sf: SOURCE, sfChosen: SOURCE, fallback: IconCode, fallbackChosen: IconCode },
  },
];

/** A drawing, and the text that it is made of. */
export function SvgPage({ title, ...page }: PageProps & { title: string }) {
  const { content, foot } = page;
  const drawing = useSvgDrawing(content);
  const [show, setShow] = useState<Show>('picture');
  const source = <ReadPage {...page} format="code" />;
  if (drawing === undefined) return null;
  if (drawing === null) return source;
  return (
    <View style={styles.fill}>
      <View style={styles.tabs}>
        <WashTabs label="Show as" value={show} onChange={setShow} options={OPTIONS} />
      </View>
      {show === 'source' ? (
        source
      ) : (
        <>
          <Stage title={title} drawing={drawing} hasFoot={!!foot} fallback={<ReadPage {...page} foot={undefined} format="code" />} />
          {foot}
        </>
      )}
    </View>
  );
}

interface StageProps {
  title: string;
  drawing: Drawing;
  hasFoot: boolean;
  fallback: ReactNode;
}

function Stage({ title, drawing, hasFoot, fallback }: StageProps) {
  const { bottom } = useSafeAreaInsets();
  const [room, setRoom] = useState<{ width: number; height: number } | null>(null);
  return (
    <View accessible role="img" aria-label={title} style={[styles.fill, { paddingBottom: hasFoot ? 0 : bottom }]}>
      <View style={styles.fill} onLayout={({ nativeEvent: { layout } }) => setRoom({ width: layout.width, height: layout.height })}>
        {room && (
          <ZoomBox {...room} zooms>
            <View style={styles.drawing}>
              <SvgDrawing drawing={drawing} fallback={fallback} />
            </View>
          </ZoomBox>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  tabs: { alignItems: 'center', marginTop: spacing.sm },
  drawing: { flex: 1, padding: spacing.xl },
});
