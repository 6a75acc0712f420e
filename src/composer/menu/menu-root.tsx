/*
 * Lays out the menu's first face at the place and size that geometry gives, and turns presses on
 * its rows into panels, picks or closing. The one state it holds is whether the computers are
 * dropped down, which it passes on to the motion through setDrop. Rows that fit go straight into
 * the face; the others go into a ScrollView, where the computers come without animation and are
 * scrolled into view.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import type { AttachSource } from '@/attachments/attach-from';
import type { ComputerOption } from '@/code/computers/use-computer-option';
import type { ModelChoice } from '@/models/model-choice';

import { CAN_SHOW_CAMERA, CAN_SHOW_PHOTOS } from '../photos/panels';
import { RowsFace } from './faces';
import { menuHeightFor } from './geometry';
import { ROW_HEIGHT } from './measures';
import { MenuRows, ROWS_ABOVE_COMPUTER } from './menu-rows';
import { menuShapeFor } from './menu-shape';
import { useDropdownStyles } from './use-dropdown-styles';
import type { MenuState } from './use-menu-state';

interface Props {
  menu: Pick<MenuState, 'geometry' | 'panelUp' | 'showPanel' | 'closeThen' | 'motion'>;
  choice: ModelChoice;
  onClose: () => void;
  uploadsLocked: boolean;
  onUploadsLocked: () => void;
  onOpenLibrary: () => void;
  /** Null where the menu has no row for it. */
  computer: ComputerOption | null;
  pickWith: (source: AttachSource) => void;
  onPalette: () => void;
}

/** The menu's first face, and what its rows do. */
export function MenuRoot(props: Props) {
  const { menu, choice, onClose, uploadsLocked, onUploadsLocked, onOpenLibrary, computer, pickWith, onPalette } = props;
  const { geometry, panelUp, showPanel, closeThen, motion } = menu;
  const { setDrop } = motion.moves;
  const dropdown = useDropdownStyles(motion);
  const [wantsComputers, setWantsComputers] = useState(false);
  // There may be none left to choose from.
  const hasComputer = computer !== null;
  // Set while rendering, so React starts over before it draws the children. Should a computer be
  // offered again later, its choices begin closed.
  if (wantsComputers && !hasComputer) setWantsComputers(false);
  // An effect rather than the toggle tells the motion, so the reset above reaches it too.
  useEffect(() => setDrop(wantsComputers), [setDrop, wantsComputers]);

  const scroller = useRef<ScrollView>(null);
  // This has to come after the hooks, whose number must not change between renders.
  if (!geometry) return null;
  const { menu: card, dropped, origin } = geometry;
  const { rows, dropRows } = menuShapeFor(computer);
  // In a low window, or with many computers.
  const isCut = menuHeightFor(rows + dropRows) > dropped.height;
  // transformOrigin counts from the face's own corner. With origin.x 20, origin.width 40 and
  // dropped.x 10, the middle is at 20 + 20 - 10 = 30.
  const middle = [origin.x + origin.width / 2 - dropped.x, origin.y + origin.height / 2 - dropped.y, 0];
  // While uploads are locked the press goes to pickWith, even where the panel could be shown.
  const picture = (canShow: boolean, source: 'camera' | 'photos') => () =>
    canShow && !uploadsLocked ? showPanel(source) : pickWith(source);

  const content = (
    <MenuRows
      choice={choice}
      filesLocked={uploadsLocked}
      computer={computer}
      computersOpen={wantsComputers}
      dropdown={dropdown}
      still={isCut}
      onToggleComputers={() => setWantsComputers((was) => !was)}
      onComputerDone={onClose}
      onCamera={picture(CAN_SHOW_CAMERA, 'camera')}
      onPhotos={picture(CAN_SHOW_PHOTOS, 'photos')}
      onFiles={() => pickWith('files')}
      onLibrary={() => closeThen(uploadsLocked ? onUploadsLocked : onOpenLibrary)}
      onSkills={onPalette}
      onModel={() => showPanel('model')}
    />
  );

  return (
    <RowsFace
      motion={motion}
      isReachable={!panelUp}
      style={{ left: dropped.x, top: dropped.y, width: dropped.width, height: dropped.height, transformOrigin: middle }}
    >
      {isCut ? (
        <ScrollView
          ref={scroller}
          // Else the computers would drop down below the card's edge.
          onContentSizeChange={() => {
            // The choices are mounted on opening, so their height is known only here. Closing
            // changes the size as well, but then the scroll position is left alone.
            if (wantsComputers) scroller.current?.scrollTo({ y: ROWS_ABOVE_COMPUTER * ROW_HEIGHT });
          }}
          alwaysBounceVertical={false}
          keyboardShouldPersistTaps="always"
          // Where the card shows them while the computers are away.
          contentContainerStyle={[styles.rows, card.y > dropped.y && styles.atFoot]}
        >
          {content}
        </ScrollView>
      ) : (
        content
      )}
    </RowsFace>
  );
}

const styles = StyleSheet.create({
  rows: { flexGrow: 1 },
  atFoot: { justifyContent: 'flex-end' },
});
