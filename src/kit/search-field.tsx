import IconCircleXFilled from '@tabler/icons-react-native/IconCircleXFilled';
import IconSearch from '@tabler/icons-react-native/IconSearch';
import { useRef, useState } from 'react';
import { Pressable, TextInput, View } from 'react-native';

import { fieldInks } from '@/controls/form/field-inks';
import { Icon } from '@/foundation/icon';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { radius, spacing } from '@/foundation/theme/tokens';
import { passKeys } from '@/platform/key-place';
import { realKeyboard } from '@/platform/real-keyboard';
import { keepsFieldFocus } from '@/platform/small-differences';

interface SearchFieldProps {
  prompt?: string;
  onChange?: (text: string) => void;
}

/** The search field of a page. It keeps its own text. */
export function SearchField({ prompt = 'Search', onChange }: SearchFieldProps) {
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  const [text, setText] = useState('');
  const field = useRef<TextInput>(null);
  const write = (next: string) => {
    setText(next);
    onChange?.(next);
  };
  const clear = () => {
    write('');
    passKeys(field);
  };
  return (
    <View style={styles.field}>
      <Icon sf="magnifyingglass" fallback={IconSearch} size={18} ink="foregroundMuted" />
      <TextInput
        ref={field}
        value={text}
        onChangeText={write}
        onKeyPress={(event) => {
          if (!text || !realKeyboard.asksToLeave(event)) return;
          event.preventDefault();
          write('');
        }}
        placeholder={prompt}
        placeholderTextColor={colors.foregroundMuted}
        aria-label={prompt}
        returnKeyType="search"
        blurOnSubmit={!realKeyboard.isUsed()}
        autoCapitalize="none"
        autoCorrect={false}
        keyboardAppearance={scheme}
        {...fieldInks(colors)}
        style={styles.input}
      />
      {text !== '' && (
        <Pressable {...keepsFieldFocus} role="button" aria-label="Clear search" hitSlop={8} onPress={clear}>
          <Icon sf="xmark.circle.fill" fallback={IconCircleXFilled} size={18} ink="foregroundMuted" />
        </Pressable>
      )}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  field: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md + spacing.xs,
    borderRadius: radius.controlSmall,
    borderCurve: 'continuous',
    backgroundColor: colors.sheetCard,
  },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    includeFontPadding: false,
    textAlignVertical: 'center',
    fontSize: 17,
    color: colors.foreground,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
}));
