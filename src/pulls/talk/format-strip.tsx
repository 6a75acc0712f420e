/*
 * Draws a row of buttons that either completes a mention or asks for Markdown marks. As long as
 * `people` has entries they replace the formats, and a press hands over the person; otherwise it
 * hands over the two marks. No text is held or changed here: that is left to the two callbacks.
 * Taps are to get through while the keyboard is up, so that writing can go on after a press.
 */
import { Pressable, StyleSheet, Text, type TextStyle } from 'react-native';

import { Avatar } from '@/controls/avatar';
import { Strip } from '@/controls/strip';
import { useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import type { Actor } from '../records/actor';

interface Format {
  glyph: string;
  label: string;
  before: string;
  /**
   * Left out where nothing closes the mark; the callback then gets undefined, which insertAround
   * takes as an empty string.
   */
  after?: string;
  look?: TextStyle;
}

/**
 * Labels are also the React keys, so no two may be alike. "Mention" writes a bare "@", which
 * peopleFor reads as an empty query at the start of the text or after a blank.
 */
const FORMATS: readonly Format[] = [
  { glyph: '@', label: 'Mention', before: '@' },
  { glyph: 'B', label: 'Bold', before: '**', after: '**', look: { fontWeight: '800' } },
  { glyph: 'I', label: 'Italic', before: '_', after: '_', look: { fontStyle: 'italic' } },
  { glyph: '</>', label: 'Code', before: '`', after: '`' },
  { glyph: 'Link', label: 'Link', before: '[', after: '](url)' },
  { glyph: '❯', label: 'Quote', before: '> ' },
  { glyph: '•', label: 'List', before: '- ' },
  { glyph: '☐', label: 'Task', before: '- [ ] ' },
];

interface Props {
  /** Stand in place of the formats. */
  people: readonly Actor[];
  disabled: boolean;
  onMention: (person: Actor) => void;
  onFormat: (before: string, after?: string) => void;
}

/** What can be put into a comment with one press. */
export function FormatStrip({ people, disabled, onMention, onFormat }: Props) {
  const { foreground } = useColors();
  // A format's `look` stands after these in the style list, so its weight or slant wins over that
  // of the label.
  const words = [typography.label, { color: foreground }];
  // Without `as const` the role would widen to string and no longer fit the Pressable it is spread
  // into.
  const button = { role: 'button', disabled, 'aria-disabled': disabled, style: styles.button } as const;
  return (
    <Strip
      keyboardShouldPersistTaps="always"
      style={styles.strip}
      contentContainerStyle={styles.buttons}
    >
      {people.length > 0
        ? people.map((person) => (
            <Pressable key={person.login} {...button} aria-label={person.login} onPress={() => onMention(person)}>
              <Avatar actor={person} size={24} />
              <Text style={words}>{person.login}</Text>
            </Pressable>
          ))
        : FORMATS.map(({ glyph, label, before, after, look }) => (
            <Pressable key={label} {...button} aria-label={label} onPress={() => onFormat(before, after)}>
              <Text style={[words, look]}>{glyph}</Text>
            </Pressable>
          ))}
    </Strip>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0 },
  buttons: { paddingHorizontal: 4 },
  button: { minWidth: 40, minHeight: 40, paddingHorizontal: 10, gap: 7, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
});
