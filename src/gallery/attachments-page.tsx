/*
 * Shows attachment tiles in two ways: a fixed set of made-up drafts, one for each look, and a live
 * list whose files come from real sources. In the live part one useAttachments list is shared by
 * the source buttons, the two panels, the quick photo strip and the tiles, so a file added by one
 * of them appears in the same row. Whatever goes wrong ends up in a single notice above them.
 */
import { lazy, Suspense, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { fieldOf, wordsAt, writeWords } from '@/app-state/begun-words';
import { attachFrom } from '@/attachments/attach-from';
import { AttachmentTile } from '@/attachments/attachment-tile';
import { heldWith } from '@/attachments/begun-files';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import { rejectionNotice } from '@/attachments/rejection-notice';
import { useAttachments } from '@/attachments/use-attachments';
import { NoticeLine } from '@/composer/composer-notice';
import { LeadingButton } from '@/composer/leading-button';
import { CAN_SHOW_CAMERA, CAN_SHOW_PHOTOS, loadCameraPanel, loadPhotosPanel } from '@/composer/photos/panels';
import { QuickPhotos, type QuickPhotosHandle } from '@/composer/photos/quick-photos';
import { createStore } from '@/foundation/store';
import { useColors } from '@/foundation/theme/theme';

import { Choice } from './choice';
import { Section, Stage } from './stage';

/**
 * The lazy components are made once, outside of render: made inside, they would be new types on
 * each render and lose their state. Their code is loaded when a panel is first shown.
 */
const PhotosPanel = lazy(loadPhotosPanel);
const CameraPanel = lazy(loadCameraPanel);

/**
 * The encoding is needed because a bare # in the colours would begin the fragment of the address
 * and cut the picture off.
 */
const PICTURE = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path fill="#c96" d="M0 0h9v9H0z"/><circle cx="4" cy="4" r="2" fill="#fff"/></svg>')}`;

/**
 * Builds a ready PDF draft and lets `fields` override any part of it. The progress is a separate
 * number because each draft needs a store of its own around it: 0.6 becomes a store that holds
 * 0.6.
 */
const draft = (id: string, fields: Partial<DraftAttachment>, progress = 1): DraftAttachment => ({
  id,
  name: 'A rather long name of a report.pdf',
  size: 1_536_000,
  type: 'application/pdf',
  uri: '',
  picture: false,
  status: 'ready',
  progress: createStore(progress),
  ...fields,
});

const photo = { name: 'cat.jpg', type: 'image/jpeg', uri: PICTURE, picture: true };
/**
 * `as const` keeps the status the literal 'error' instead of any string, so that it still fits
 * DraftAttachment when spread.
 */
const FAILED = { status: 'error', error: 'Couldn’t upload this file. Try again, or remove it.' } as const;
/**
 * Photos come first, then videos, then documents. Drafts 6 and 7 differ in that only the first
 * video has a length and a preview, and 12 is a failed document that also carries a library entry.
 * The ids serve as React keys, so they must stay distinct.
 */
const STATES: DraftAttachment[] = [
  draft('1', photo),
  draft('2', { ...photo, status: 'preparing' }, 0),
  draft('3', { ...photo, status: 'uploading' }, 0.6),
  draft('4', { ...photo, status: 'reading' }),
  draft('5', { ...photo, ...FAILED }),
  draft('6', { ...photo, type: 'video/mp4', durationMs: 61_001, preview: PICTURE }),
  draft('7', { ...photo, type: 'video/mp4' }),
  draft('8', {}),
  draft('9', { name: 'a.ts', type: 'text/plain', size: 1023, status: 'uploading' }, 0),
  draft('10', { status: 'reading' }),
  draft('11', FAILED),
  draft('12', { ...FAILED, library: { kind: 'document', id: '1' } }),
];

const nothing = () => {};

/** Tiles in every state, and a list that really uploads. */
export default function AttachmentsPage() {
  return (
    <Stage>
      <Section stacked title="Tiles">
        <View style={styles.tiles}>
          {STATES.map((attachment) => (
            <AttachmentTile
              key={attachment.id}
              attachment={attachment}
              onMention={nothing}
              onRemove={nothing}
              onRetry={nothing}
            />
          ))}
        </View>
      </Section>
      <Section stacked title="A list that uploads">
        <LiveList />
      </Section>
    </Stage>
  );
}

/**
 * Reading and writing the held files both go through this one place, so they must keep using the
 * same field.
 */
const PLACE = { at: fieldOf('gallery files'), passing: true };

/**
 * Holds the list and the state around it: one notice at a time, where a newer one replaces the
 * older, at most one open panel, and whether the photo strip is open.
 */
function LiveList() {
  const colors = useColors();
  const [notice, say] = useState<Notice | null>(null);
  // One value for both panels, so opening one closes the other, and pressing the button of the
  // open one sets it back to null.
  const [panel, setPanel] = useState<'photos' | 'camera' | null>(null);
  const [hasStrip, setStrip] = useState(false);
  const capsule = useRef<View>(null);
  const plus = useRef<View>(null);
  const strip = useRef<QuickPhotosHandle>(null);
  // The first argument turns the list's troubles into notices; the second lets it read and write
  // its files in the begun words at PLACE.
  const list = useAttachments(
    {
      onFailure: (message) => say({ message }),
      onRefused: ({ message }) => say({ message }),
      // The notice is built from a list of rejections, so the single one is wrapped.
      onLimit: (rejection) => say(rejectionNotice([rejection])),
    },
    heldWith(
      () => wordsAt(PLACE.at),
      (files) => writeWords(PLACE, { files }),
    ),
  );
  const allPhotos = () => void attachFrom('photos', list, say);

  return (
    <View style={styles.live}>
      <View style={styles.tiles}>
        {(['photos', 'camera', 'files'] as const).map((source) => (
          <Choice key={source} label={`Attach ${source}`} onPress={() => void attachFrom(source, list, say)} />
        ))}
        {CAN_SHOW_PHOTOS && <Choice label="Photos panel" onPress={() => setPanel(panel === 'photos' ? null : 'photos')} />}
        {CAN_SHOW_CAMERA && <Choice label="Camera panel" onPress={() => setPanel(panel === 'camera' ? null : 'camera')} />}
      </View>
      {notice && <NoticeLine notice={notice} onDismiss={() => say(null)} onUpgrade={nothing} />}
      {panel && (
        <View style={styles.panel}>
          <Suspense fallback={null}>
            {panel === 'photos' ? (
              <PhotosPanel width={350} attachments={list} onNotice={say} />
            ) : (
              <CameraPanel
                live
                attachments={list}
                onNotice={say}
                onBack={() => setPanel(null)}
                onDone={() => setPanel(null)}
              />
            )}
          </Suspense>
        </View>
      )}
      <ScrollView horizontal contentContainerStyle={styles.row}>
        {list.attachments.map((attachment) => (
          <AttachmentTile
            key={attachment.id}
            attachment={attachment}
            onMention={nothing}
            onRemove={list.remove}
            onRetry={list.retry}
          />
        ))}
      </ScrollView>
      {CAN_SHOW_PHOTOS && (
        <View ref={capsule} style={[styles.capsule, { backgroundColor: colors.hover }]}>
          <LeadingButton
            ref={plus}
            cancelling={false}
            onCancel={nothing}
            hold={{
              // Holding the button opens the strip, and the finger's points are then passed on to
              // it through its handle. Letting go doesn't close it here: that happens when the
              // strip calls onClose. The `?.` covers the time when no handle is set.
              onHold: () => setStrip(true),
              onHoldMove: (point) => strip.current?.track(point),
              onHoldEnd: (point) => strip.current?.drop(point),
            }}
          />
          <QuickPhotos
            ref={strip}
            open={hasStrip}
            onClose={() => setStrip(false)}
            plusRef={plus}
            capsuleRef={capsule}
            attachments={list}
            onNotice={say}
            onAllPhotos={allPhotos}
          />
        </View>
      )}
    </View>
  );
}

/**
 * The panel's 350 matches the width given to PhotosPanel, and the capsule's radius is half its
 * height, which makes its ends round.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  row: { gap: 8 },
  live: { alignSelf: 'stretch', gap: 12 },
  panel: { width: 350, height: 440, overflow: 'hidden', borderRadius: 36 },
  capsule: { height: 48, borderRadius: 24, flexDirection: 'row', alignItems: 'center' },
});
