/*
 * Draws the menu's rows in three blocks: those down to the computer's row, the computers to choose
 * from, and those below. Each block takes its own animated style from dropdown, so opening moves
 * blocks that are already laid out. With still set, those styles are dropped and the choices are
 * mounted only while computersOpen is true. No state is kept here: presses go out through the
 * handlers, and the results come back as props.
 */
import IconBooks from '@tabler/icons-react-native/IconBooks';
import IconCamera from '@tabler/icons-react-native/IconCamera';
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import IconFolder from '@tabler/icons-react-native/IconFolder';
import IconLockFilled from '@tabler/icons-react-native/IconLockFilled';
import IconPhoto from '@tabler/icons-react-native/IconPhoto';
import IconPuzzle from '@tabler/icons-react-native/IconPuzzle';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import type { ComputerOption } from '@/code/computers/use-computer-option';
import { Icon, type IconPair } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import type { ModelChoice } from '@/models/model-choice';
import { ReachableView } from '@/platform/reachable-view';

import { ComputerChoices, ComputerRow } from './computer-rows';
import { MENU_INSET } from './measures';
import { MenuRow } from './menu-row';
import { ModelMark } from './model-mark';
import type { DropdownStyles } from './use-dropdown-styles';

interface Props {
  choice: ModelChoice;
  /** The person's plan takes no more files today. */
  filesLocked: boolean;
  /**
   * Null leaves out both the computer's row and its choices.
   */
  computer: ComputerOption | null;
  /**
   * While false, choices that are mounted for the animation are kept out of reach by
   * ReachableView.
   */
  computersOpen: boolean;
  /**
   * The chevron's style is used even when still is set; the other three are not.
   */
  dropdown: DropdownStyles;
  /** There is no room for all rows: they scroll, and the computers come and go at once. */
  still: boolean;
  /**
   * This only reports the press. Whoever holds computersOpen has to flip it.
   */
  onToggleComputers: () => void;
  /** A computer was chosen, or given up. */
  onComputerDone: () => void;
  /**
   * This and the next three are called whether or not files are locked, so the caller has to check
   * the lock.
   */
  onCamera: () => void;
  onPhotos: () => void;
  onFiles: () => void;
  onLibrary: () => void;
  onSkills: () => void;
  onModel: () => void;
}

/**
 * These four belong to the rows that ROWS_ABOVE_COMPUTER counts. Another row above the computer's
 * needs that number raised too, or MenuRoot scrolls to the wrong place.
 */
const CAMERA: IconPair = { sf: 'camera', fallback: IconCamera };
const PHOTOS: IconPair = { sf: 'photo.on.rectangle', fallback: IconPhoto };
const FILES: IconPair = { sf: 'folder', fallback: IconFolder };
const LIBRARY: IconPair = { sf: 'books.vertical', fallback: IconBooks };

/** How many rows stand above that of the computers. */
export const ROWS_ABOVE_COMPUTER = 4;

/** The rows of the menu's card. They stand as if the computers were dropped down, and move together while those are not. */
export function MenuRows({ choice, filesLocked: locked, computer, computersOpen, dropdown, still, ...on }: Props) {
  const { foreground } = useColors();
  // Auto comes before the name in the Model row's value. A model that is neither Auto nor known
  // gets no value at all, so its name is not shown.
  const { auto, known, model } = choice;
  return (
    <View style={styles.column}>
      <Animated.View style={!still && dropdown.above}>
        <FilesRow label="Camera" icon={CAMERA} locked={locked} onPress={on.onCamera} />
        <FilesRow label="Photos" icon={PHOTOS} locked={locked} onPress={on.onPhotos} />
        <FilesRow label="Files" icon={FILES} locked={locked} onPress={on.onFiles} />
        <FilesRow label="Library" icon={LIBRARY} locked={locked} onPress={on.onLibrary} />
        {computer && (
          <ComputerRow
            computer={computer}
            open={computersOpen}
            chevronStyle={dropdown.chevron}
            onToggle={on.onToggleComputers}
          />
        )}
      </Animated.View>
      {computer && (!still || computersOpen) && (
        <ReachableView isReachable={computersOpen}>
          <Animated.View style={!still && dropdown.choices}>
            <ComputerChoices computer={computer} onDone={on.onComputerDone} />
          </Animated.View>
        </ReachableView>
      )}
      <Animated.View style={!still && dropdown.below}>
        <MenuRow
          label="Skills & plugins"
          glyph={<Icon sf="puzzlepiece.extension" fallback={IconPuzzle} size={22} ink="foreground" />}
          onPress={on.onSkills}
        />
        <MenuRow
          label="Model"
          glyph={<ModelMark model={model} color={foreground} />}
          value={auto ? 'Auto' : known ? model.name : undefined}
          trailing={
            <Icon sf="chevron.right" fallback={IconChevronRight} size={13} weight="semibold" ink="foregroundMuted" />
          }
          onPress={on.onModel}
        />
      </Animated.View>
    </View>
  );
}

/**
 * A locked row is not disabled: it gets a lock and a spoken note, and can still be pressed.
 */
interface FilesRowProps {
  label: string;
  icon: IconPair;
  locked: boolean;
  onPress: () => void;
}

/** A row that adds files. Where those are locked, it offers what unlocks them. */
const FilesRow = ({ label, icon, locked, onPress }: FilesRowProps) => (
  <MenuRow
    label={label}
    glyph={<Icon {...icon} size={22} ink="foreground" />}
    note={locked ? 'Requires an upgrade' : undefined}
    trailing={locked && <Icon sf="lock.fill" fallback={IconLockFilled} size={14} ink="foregroundMuted" />}
    onPress={onPress}
  />
);

/**
 * With box-none the column's own padding takes no touches, while the rows inside it do.
 */
const styles = StyleSheet.create({ column: { paddingVertical: MENU_INSET, pointerEvents: 'box-none' } });
