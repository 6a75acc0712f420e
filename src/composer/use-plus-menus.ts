import { useRef, useState } from 'react';
import type { View } from 'react-native';

import { attachFrom } from '@/attachments/attach-from';
import type { Notice } from '@/attachments/notice';
import type { Attachments } from '@/attachments/use-attachments';
import { hold } from '@/foundation/haptics';
import { onceLifted } from '@/platform/small-differences';

import { CAN_SHOW_PHOTOS } from './photos/panels';
import type { QuickPhotosHandle } from './photos/quick-photos';
import type { HoldHandlers } from './use-plus-hold';

interface Options {
  files: Attachments;
  say: (notice: Notice | null) => void;
  /** Given when no more files can be uploaded: takes the place of picking them. */
  onUploadsLocked?: () => void;
}

/** What the plus button opens: the menu by a tap, the newest photos by holding it. */
export function usePlusMenus({ files, say, onUploadsLocked }: Options) {
  const plusRef = useRef<View>(null);
  const capsuleRef = useRef<View>(null);
  const photosRef = useRef<QuickPhotosHandle>(null);
  const [open, setOpen] = useState<'menu' | 'photos' | null>(null);
  const close = () => setOpen(null);
  const pickPhotos = () => void attachFrom('photos', files, say);

  const handlers: HoldHandlers = {
    onHold() {
      hold();
      close();
      if (onUploadsLocked) onUploadsLocked();
      else if (CAN_SHOW_PHOTOS) setOpen('photos');
      else onceLifted(pickPhotos);
    },
    onHoldMove: (point) => photosRef.current?.track(point),
    onHoldEnd: (point) => photosRef.current?.drop(point),
  };

  return {
    plusRef,
    capsuleRef,
    photosRef,
    hold: handlers,
    isMenuOpen: open === 'menu',
    arePhotosOpen: open === 'photos',
    openMenu: () => setOpen('menu'),
    close,
    pickPhotos,
  };
}
