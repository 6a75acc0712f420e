/*
 * Puts the plus menu together: one layer that holds the rows, the photo or camera panel, the model
 * list and the controls over them. useMenuState supplies the geometry, the current panel and the
 * motions, and useMenuSearch the field that the controls and the model list share. Choices leave
 * by two ways: close shuts the menu at once, while pickWith hands its work to closeThen. The
 * composer owns the open flag, so the menu can only ask for it to be taken back.
 */
import { lazy, Suspense, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';

import { attachFrom, type AttachSource } from '@/attachments/attach-from';
import type { Notice } from '@/attachments/notice';
import type { Attachments } from '@/attachments/use-attachments';
import type { ComputerOption } from '@/code/computers/use-computer-option';
import { useSteadyCallback } from '@/platform/steady-callback';
import type { ModelChoice } from '@/models/model-choice';
import { LAYER_HAS_FIELDS } from '@/platform/over-keyboard';
import { ReachableView } from '@/platform/reachable-view';

import type { CameraPanelHandle } from '../photos/camera-panel';
import { loadCameraPanel, loadPhotosPanel } from '../photos/panels';
import type { Anchors } from './anchors';
import { PanelFace } from './faces';
import { MenuLayer } from './menu-layer';
import { MenuModels } from './menu-models';
import { MenuRoot } from './menu-root';
import { menuShapeFor } from './menu-shape';
import { PanelControls } from './panel-controls';
import { useMenuSearch } from './use-menu-search';
import { useMenuState } from './use-menu-state';

/**
 * Made once at module level; a lazy component created during a render would be a new type each
 * time and lose its state.
 */
const PhotosPanel = lazy(loadPhotosPanel);
const CameraPanel = lazy(loadCameraPanel);

interface Props extends Anchors {
  open: boolean;
  /** Asks the composer to take `open` back. */
  onClose: () => void;
  attachments: Attachments;
  onNotice: (notice: Notice | null) => void;
  /** Opens the list of mentions and commands. */
  onOpenPalette: () => void;
  onOpenLibrary: () => void;
  /** Gives the keyboard back to the composer's field. */
  onRefocus: () => void;
  choice: ModelChoice;
  /** The person's plan takes no more files today. */
  uploadsLocked?: boolean;
  /** Offers an upgrade in place of a picker. */
  onUploadsLocked?: () => void;
  computer: ComputerOption | null;
}

/** What a message can carry beside its words, and who answers it. */
export function PlusMenu(props: Props) {
  const { open, onClose, plusRef, capsuleRef, attachments, choice, onOpenLibrary, onRefocus } = props;
  const { uploadsLocked = false, onUploadsLocked = nothing } = props;

  // What is chosen as the menu closes must not change the card that is still seen.
  const computer = useHeld(props.computer, !open);
  // The shape comes from the held computer, the same value that MenuRoot draws, so card and rows
  // agree while the menu closes.
  const menu = useMenuState({ open, onClose, plusRef, capsuleRef, shape: menuShapeFor(computer) });
  const search = useMenuSearch({ open, menu, onRefocus });
  const say = useSteadyCallback(props.onNotice);
  // Null until the camera panel has loaded and mounted, so a flip asked for before then does
  // nothing.
  const camera = useRef<CameraPanelHandle>(null);

  const { geometry, panel, panelUp, motion, shutNow, closeThen, backToRows } = menu;
  // Stands below the hooks, which have to run in the same order on each render, with or without a
  // geometry.
  if (!geometry) return null;

  const close = () => {
    shutNow();
    onClose();
  };
  // Used by the rows and by the controls of the panels alike, so the upload limit is checked here
  // for both. A locked picker is never opened: onUploadsLocked runs in its place.
  const pickWith = (source: AttachSource) =>
    closeThen(() => {
      if (uploadsLocked) onUploadsLocked();
      else void attachFrom(source, attachments, say);
    });
  // Turns false as soon as open does, even if panelUp hasn't followed yet. The controls, the reach
  // of the panel and the live camera all hang on it.
  const isUp = open && panelUp;

  return (
    <>
      {!LAYER_HAS_FIELDS && search.proxy}
      <MenuLayer
        open={open}
        onClose={close}
        menu={menu}
        host={search.host}
        controls={
          <>
            {LAYER_HAS_FIELDS && (
              <ReachableView isReachable={isUp && panel === 'model'} style={styles.proxy}>
                {search.proxy}
              </ReachableView>
            )}
            {panel && (
              <PanelControls
                panel={panel}
                motion={motion}
                up={isUp}
                search={search.field}
                choice={choice}
                photosPicked={attachments.attachments.some(({ sourceId }) => sourceId !== undefined)}
                onBack={backToRows}
                onDone={close}
                onAllPhotos={() => pickWith('photos')}
                onFullCamera={() => pickWith('camera')}
                onFlipCamera={() => camera.current?.flip()}
              />
            )}
          </>
        }
      >
        <MenuRoot
          menu={menu}
          choice={choice}
          onClose={close}
          uploadsLocked={uploadsLocked}
          onUploadsLocked={onUploadsLocked}
          onOpenLibrary={onOpenLibrary}
          computer={computer?.offered ? computer : null}
          pickWith={pickWith}
          onPalette={() => {
            // The composer is asked to take open back before it is asked for the palette.
            close();
            props.onOpenPalette();
          }}
        />
        {(panel === 'photos' || panel === 'camera') && (
          <PanelFace key={panel} motion={motion} isReachable={isUp}>
            <Suspense>
              {panel === 'photos' ? (
                <PhotosPanel width={geometry.panel.width} attachments={attachments} onNotice={say} />
              ) : (
                <CameraPanel
                  ref={camera}
                  live={isUp}
                  attachments={attachments}
                  onNotice={say}
                  onBack={backToRows}
                  onDone={close}
                />
              )}
            </Suspense>
          </PanelFace>
        )}
        <MenuModels open={open} choice={choice} menu={menu} search={search} />
      </MenuLayer>
    </>
  );
}

/**
 * Lets pickWith call onUploadsLocked without a check, and stays the same function from render to
 * render.
 */
const nothing = () => {};

/**
 * Takes the wrapper out of the layout, so the unseen field claims no room among the controls.
 */
const styles = StyleSheet.create({ proxy: { position: 'absolute' } });

/** The value, or the last one from before it was held. */
function useHeld<T>(value: T, held: boolean): T {
  // What is there on the first render is kept even if it starts out held. T must not be a
  // function, since React would call it as an initializer or updater.
  const [last, setLast] = useState(value);
  // While held, a change from A to B still yields A; the first render after the hold yields B.
  if (held || Object.is(last, value)) return last;
  // Set during the render, so React repeats it before anything is drawn. The repeat sees the same
  // value, finds it equal to last and settles.
  setLast(value);
  return value;
}
