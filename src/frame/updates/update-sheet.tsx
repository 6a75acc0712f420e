import { useState } from 'react';
import { Text, View } from 'react-native';

import { useUpdateState } from '@/app-state/app-update';
import { ICON_SHEET_TEXT_SCALE, IconSheet } from '@/controls/sheet/icon-sheet';
import { UpdateActions } from '@/controls/sheet/update-actions';
import { UpdateProgress } from '@/controls/sheet/update-progress';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { declineUpdate, installUpdate } from './app-updates';
import { updateCopy } from './update-copy';

const UPDATE_BLUE = { light: '#0088FF', dark: '#0091FF' } as const;

/** Offers a newer version of the app and shows how it comes. */
export function UpdateSheet() {
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  const { phase, progress } = useLastNews();
  const { title, body, progressLabel, action, decline } = updateCopy({ phase, progress });
  const blue = UPDATE_BLUE[scheme];

  return (
    <IconSheet
      title={title}
      actions={
        <UpdateActions
          action={action}
          onAction={() => void installUpdate({ backgroundColor: colors.background, spinnerColor: colors.foreground })}
          busy={phase === 'downloading' || phase === 'restarting'}
          decline={decline}
          onDecline={declineUpdate}
          fill={blue}
          ink="#ffffff"
        />
      }
    >
      <View style={styles.middle}>
        {progressLabel === null ? (
          <Text maxFontSizeMultiplier={ICON_SHEET_TEXT_SCALE} style={styles.body}>
            {body}
          </Text>
        ) : (
          <UpdateProgress progress={progress} label={progressLabel} fill={blue} />
        )}
      </View>
    </IconSheet>
  );
}

/** Once there is no update any more, the sheet goes away with the words that it has. */
function useLastNews() {
  const update = useUpdateState();
  const [news, setNews] = useState(update);
  if (update.phase !== 'none' && update !== news) setNews(update);
  return news;
}

const useStyles = createThemedStyles((colors) => ({
  // The sheet keeps its height when the bar takes the place of the words.
  middle: { alignSelf: 'stretch', alignItems: 'center', minHeight: 50, justifyContent: 'center' },
  body: { ...typography.subtitle, maxWidth: 280, color: colors.foregroundSoft, textAlign: 'center' },
}));
