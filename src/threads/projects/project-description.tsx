import { useConvex } from 'convex/react';
import { useEffect, useRef, useState } from 'react';
import { Pressable, Text, TextInput, useWindowDimensions } from 'react-native';

import { endWords, fieldOf, useWords, writeWords, type Place } from '@/app-state/begun-words';
import { fieldInks } from '@/controls/form/field-inks';
import { run } from '@/foundation/backend/run';
import { useSteadyCallback } from '@/platform/steady-callback';
import { createThemedStyles, useTextHalo, useTheme } from '@/foundation/theme/theme';
import { MAX_PROJECT_DESCRIPTION } from '@/thread-data/projects';

import { wishDescription } from './description-wish';

interface Props {
  projectId: string;
  /** Empty when the project has none. */
  description: string;
  /** From the left, in points. */
  indent: number;
}

const ADD = 'Add a description';
const LINE = 20;

/** The line under a project's name. A press lets it be edited in place. */
export function ProjectDescription({ projectId, description, indent }: Props) {
  const styles = useStyles();
  const halo = useTextHalo();
  const client = useConvex();
  const [isEditing, setIsEditing] = useState(false);
  const place = { at: fieldOf('description', projectId) };

  const save = (typed: string) => {
    setIsEditing(false);
    const text = typed.replace(/\s+/g, ' ').trim();
    endWords(place.at);
    if (text !== description) run('Couldn’t save the description', wishDescription(client, { projectId, description: text }));
  };

  if (isEditing) return <Editor place={place} initial={description} indent={indent} onEnd={save} />;
  return (
    <Pressable
      role="button"
      aria-label={description ? `Description: ${description}. Edit` : ADD}
      hitSlop={{ top: 6, bottom: 6 }}
      onPress={() => setIsEditing(true)}
      style={{ marginLeft: indent }}
    >
      <Text numberOfLines={2} style={[styles.line, !description && styles.missing, halo]}>
        {description || ADD}
      </Text>
    </Pressable>
  );
}

interface EditorProps {
  place: Place;
  initial: string;
  indent: number;
  /** Called once, whichever way the edit ends. */
  onEnd: (text: string) => void;
}

function Editor({ place, initial, indent, onEnd }: EditorProps) {
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  const { fontScale } = useWindowDimensions();
  const text = useWords(place.at)?.text ?? initial;
  const hasEnded = useRef(false);
  const end = useSteadyCallback(() => {
    if (hasEnded.current) return;
    hasEnded.current = true;
    onEnd(text);
  });
  // A field that is taken away may not say that it has lost the focus.
  useEffect(() => end, [end]);

  return (
    <TextInput
      autoFocus
      value={text}
      onChangeText={(next) => writeWords(place, { text: next, over: initial })}
      onSubmitEditing={end}
      onBlur={end}
      maxLength={MAX_PROJECT_DESCRIPTION}
      placeholder={ADD}
      placeholderTextColor={colors.foregroundMuted}
      aria-label="Project description"
      returnKeyType="done"
      keyboardAppearance={scheme}
      {...fieldInks(colors)}
      style={[styles.field, { marginLeft: indent, height: LINE * fontScale }]}
    />
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: { fontSize: 15, lineHeight: LINE, color: colors.foregroundMuted },
  missing: { opacity: 0.7 },
  field: {
    padding: 0,
    fontSize: 15,
    includeFontPadding: false,
    color: colors.foreground,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
}));
