import { useCallback, useEffect } from 'react';

import { DialogLayer } from './page/dialog-layer';
import type { DialogKeys } from './page/modal-dialog';
import type * as phone from './picture-layer';
import { useSteadyCallback } from './steady-callback';

const TURNS: Partial<Record<string, 1 | -1>> = { ArrowRight: 1, ArrowLeft: -1 };

export const PictureLayer = (({ children, onShow, onBack, onTurn }) => {
  const show = useSteadyCallback(onShow);
  useEffect(() => show(), [show]);
  const keys: DialogKeys = useCallback(
    (_, key) => {
      const by = TURNS[key];
      if (by) onTurn(by);
      return by !== undefined;
    },
    [onTurn],
  );
  return (
    <DialogLayer onBack={onBack} keys={keys}>
      {children}
    </DialogLayer>
  );
}) satisfies typeof phone.PictureLayer;
