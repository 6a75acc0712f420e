import { Image } from 'expo-image';
import { useState } from 'react';

import { FileGlyph } from '@/attachments/file-glyph';
import { describeAttachment } from '@/attachments/file-types';
import { LogoMark } from '@/controls/logo-mark';
import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import { KIND_SYMBOLS, type StoreKind } from '@/store/kinds';
import type { MentionTarget } from '@/store/mentionables';

interface Props {
  target: MentionTarget;
  size?: number;
}

const STORE_KINDS = { app: 'app', server: 'server', skill: 'skill', 'own-skill': 'custom-skill' } as const satisfies Record<string, StoreKind>;

/** The small picture beside the name of what can be mentioned. */
export function MentionFace({ target, size = 20 }: Props) {
  const { foregroundMuted } = useColors();
  /** An address is not tried again once it has failed. */
  const [broken, setBroken] = useState<string>();
  const { kind, name, mark, logoUrl, previewUrl, fileType = '' } = target;
  const square = { width: size, height: size, borderRadius: 0.24 * size };

  if (kind === 'file') {
    if (previewUrl) return <Image source={{ uri: previewUrl }} contentFit="cover" accessibilityLabel="" style={square} />;
    return <FileGlyph kind={describeAttachment({ name, type: fileType }).kind} size={size} color={foregroundMuted} />;
  }
  const icon = <Icon {...KIND_SYMBOLS[STORE_KINDS[kind]]} size={size} ink="foregroundMuted" />;
  if (mark) return <LogoMark svg={mark} size={size} color={foregroundMuted} fallback={icon} />;
  if (!logoUrl || logoUrl === broken) return icon;
  return <Image source={{ uri: logoUrl }} contentFit="contain" accessibilityLabel="" onError={() => setBroken(logoUrl)} style={square} />;
}
