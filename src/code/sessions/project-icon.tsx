import { Image } from 'expo-image';
import { memo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { glyphFor } from '@/foundation/glyphs/glyph-for';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';

import type { Project } from '../relay/fetch-project';
import { firstLetters, initialsOf } from './initials';

interface Props {
  project?: Project;
  size?: number;
}

/** How a project looks: by its face, its picture or its initials. */
export const ProjectIcon = memo(function ProjectIcon({ project, size = 16 }: Props) {
  const styles = useStyles();
  const [failed, setFailed] = useState<string>();
  const box = [styles.tile, { width: size, height: size, borderRadius: 0.28 * size }];
  if (!project) return <View style={[box, styles.none]} />;

  const { name, face, icon } = project;
  const glyph = face?.kind === 'glyph' ? glyphFor(face.name) : undefined;
  if (glyph) {
    return (
      <View style={[box, styles.filled]}>
        <Icon {...glyph} size={0.65 * size} ink="foreground" />
      </View>
    );
  }
  if (face?.kind === 'emoji') {
    return (
      <View style={box}>
        <Text allowFontScaling={false} style={[styles.emoji, { fontSize: 0.8 * size, lineHeight: size }]}>
          {face.emoji}
        </Text>
      </View>
    );
  }
  const letters = face?.kind === 'letters' ? firstLetters(face.text.trim(), 2) : '';
  if (!letters && icon !== undefined && icon !== failed) {
    return (
      <View style={box}>
        <Image
          source={icon}
          contentFit="contain"
          accessibilityLabel=""
          cachePolicy="memory"
          recyclingKey={icon}
          onError={() => setFailed(icon)}
          style={StyleSheet.absoluteFill}
        />
      </View>
    );
  }
  return (
    <View style={[box, styles.filled]}>
      <Text allowFontScaling={false} numberOfLines={1} style={[styles.letters, { fontSize: 0.46 * size }]}>
        {letters || initialsOf(name)}
      </Text>
    </View>
  );
});

const useStyles = createThemedStyles((colors) => ({
  tile: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden', borderCurve: 'continuous' },
  none: { borderWidth: 1, borderStyle: 'dashed', borderColor: colors.foregroundMuted },
  filled: { backgroundColor: colors.hover },
  // Some have no colours of their own.
  emoji: { color: colors.foreground },
  letters: { fontWeight: '700', letterSpacing: -0.2, color: colors.foregroundSoft },
}));
