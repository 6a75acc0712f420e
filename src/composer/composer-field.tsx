import type { Ref } from 'react';
import {
  Platform,
  StyleSheet,
  Text,
  TextInput,
  useWindowDimensions,
  View,
  type TextInputScrollEvent,
  type TextStyle,
} from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, useSharedValue, withTiming } from 'react-native-reanimated';

import { fieldInks } from '@/controls/form/field-inks';
import { duration, ease } from '@/foundation/motion';
import { useStore, type Store } from '@/foundation/store';
import { useTheme } from '@/foundation/theme/theme';
import { keepUndo } from '@/platform/keep-undo';
import { realKeyboard, type ListKey } from '@/platform/real-keyboard';
import { mayBePasted } from '@/platform/small-differences';

import type { Selection } from './draft';
import { FieldPlaceholder } from './field-placeholder';
import { FIELD_SCALE, FIELD_TEXT, sizingText } from './field-text';
import type { ImageTag } from './image-tags';
import { fieldHeight, lineHeightAt, MAX_LINES, TAP, textInsetAt } from './metrics';
import { FieldMark, TagLayer } from './tag-layer';
import { TaggedText } from './tagged-text';

const IS_BROWSER = Platform.OS === 'web';
const NO_TAGS: readonly ImageTag[] = [];

interface Props {
  ref?: Ref<TextInput>;
  value: string;
  /** The attached pictures that the text names, in its order. */
  tags?: readonly ImageTag[];
  placeholder: string;
  /** Whether the field has the focus, as the rest of the composer knows it. */
  fieldFocus: Pick<Store<boolean>, 'get' | 'subscribe'>;
  onChangeText: (text: string, mayBePasted: boolean) => void;
  onSelectionChange: (selection: Selection) => void;
  onFocus: () => void;
  onBlur: () => void;
  /** A key of a real keyboard asks to send, in the other way than usual if it was held together with Ctrl or Cmd. */
  onSendKey: (takesOther: boolean) => void;
  /** Moves through the list that belongs to the field. Tells whether there is one. */
  onListKey?: (key: ListKey) => boolean;
  /** The id of the list's row that the keys have moved to. */
  markedRow?: string | null;
  /** Something else stands in the field's place. */
  hidden?: boolean;
}

/** The field of the composer: it grows with its text up to a height and then scrolls. */
export function ComposerField({
  ref,
  value,
  tags = NO_TAGS,
  placeholder,
  fieldFocus,
  onChangeText,
  onSelectionChange,
  onFocus,
  onBlur,
  onSendKey,
  onListKey,
  markedRow,
  hidden = false,
}: Props) {
  const { colors, scheme } = useTheme();
  const isFocused = useStore(fieldFocus);
  const lineHeight = lineHeightAt(useWindowDimensions().fontScale);
  const inset = textInsetAt(lineHeight);
  const maxHeight = hidden ? TAP : fieldHeight(MAX_LINES, lineHeight);

  const shown = useDerivedValue(() => withTiming(hidden ? 0 : 1, { duration: duration.fast, easing: ease }));
  const shownStyle = useAnimatedStyle(() => ({ opacity: shown.get() }));
  const scroll = useSharedValue(0);

  const isTagged = tags.length > 0;
  const text = isTagged && !IS_BROWSER ? { children: <TaggedText text={value} tags={tags} Mark={FieldMark} /> } : { value };
  const ink = isTagged && IS_BROWSER ? 'transparent' : colors.foreground;

  return (
    <Animated.View aria-hidden={hidden} style={[styles.box, { maxHeight }, hidden && styles.untouchable, shownStyle]}>
      <View style={[styles.field, { top: inset, bottom: inset }]}>
        <TextInput
          ref={ref}
          {...text}
          multiline
          submitBehavior="newline"
          editable={!hidden}
          aria-label="Message"
          {...(markedRow && { 'aria-activedescendant': markedRow })}
          placeholder={placeholder}
          placeholderTextColor={isFocused && !IS_BROWSER ? colors.foregroundMuted : 'transparent'}
          onChange={(event) => onChangeText(event.nativeEvent.text, mayBePasted(event))}
          onSelectionChange={({ nativeEvent }) => onSelectionChange(nativeEvent.selection)}
          onFocus={({ target }) => {
            keepUndo(target);
            onFocus();
          }}
          onBlur={onBlur}
          onKeyPress={(event) => {
            const listKey = realKeyboard.listKey(event);
            const isTaken = listKey !== null && onListKey?.(listKey);
            if (!isTaken && !realKeyboard.asksToSend(event)) return;
            event.preventDefault();
            if (!isTaken) onSendKey(realKeyboard.asksToSendLines(event));
          }}
          onScroll={(event) => scroll.set(scrolledBy(event))}
          hitSlop={{ top: inset, bottom: inset }}
          keyboardAppearance={scheme}
          {...fieldInks(colors)}
          {...FIELD_SCALE}
          style={[styles.input, { color: ink }, IS_BROWSER && browserInput(colors.foreground)]}
        />
      </View>
      {isTagged ? (
        <TagLayer {...{ text: value, tags, lineHeight, inset, maxHeight, scroll }} />
      ) : (
        // Gives the box the height of the text.
        <Text aria-hidden {...FIELD_SCALE} style={[styles.twin, { paddingVertical: inset }]}>
          {sizingText(value)}
        </Text>
      )}
      {/* A browser would break its own one into lines, of which only the first is seen. */}
      <FieldPlaceholder words={placeholder} shown={value === '' && (IS_BROWSER || !isFocused)} inset={inset} />
    </Animated.View>
  );
}

const scrolledBy = ({ nativeEvent }: TextInputScrollEvent) =>
  IS_BROWSER ? (nativeEvent as unknown as { target: HTMLElement }).target.scrollTop : nativeEvent.contentOffset.y;

/** A bar beside the text would make its lines shorter than those of the layers. */
const browserInput = (caretColor: string) => ({ caretColor, scrollbarWidth: 'none' }) as TextStyle;

const styles = StyleSheet.create({
  box: { minHeight: TAP, overflow: 'hidden' },
  untouchable: { pointerEvents: 'none' },
  field: { position: 'absolute', left: 0, right: 0 },
  input: {
    ...FIELD_TEXT,
    flex: 1,
    paddingVertical: 0,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  twin: { ...FIELD_TEXT, opacity: 0, pointerEvents: 'none' },
});
