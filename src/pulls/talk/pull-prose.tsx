/*
 * Draws a host's Markdown as a column of pieces. `pullMarkdown` cuts the text up, and `Piece`
 * picks the control for each kind. The `false` given to `FetchesContext` reaches everything below,
 * including pictures nested in quotes and lists.
 */
import { memo, useMemo } from 'react';
import { View } from 'react-native';

import { useTheme } from '@/foundation/theme/theme';
import { FetchesContext } from '@/media/fetches';
import { ProseBlock } from '@/prose/prose-blocks';
import { ProseText } from '@/prose/prose-text';

import { HostImage } from './host-image';
import { pullMarkdown, type ProsePiece } from './pull-markdown';

const LINK_COLORS = { light: '#0969da', dark: '#79b8ff' };

/**
 * Small print sits 5 points below what precedes it, everything else 14. The first piece gets no
 * gap.
 */
const gapAbove = (piece: ProsePiece) => (piece.kind === 'words' && piece.small ? 5 : 14);

/** What people and bots write on a code host: Markdown with HTML in it. */
export const PullProse = memo(function PullProse({ text }: { text: string }) {
  const { scheme } = useTheme();
  // The scheme goes into the parsing itself, so a change of theme parses the text again.
  const pieces = useMemo(() => pullMarkdown(text, scheme), [text, scheme]);
  return (
    <FetchesContext value={false}>
      <View>
        {pieces.map((piece, index) => (
          <View key={index} style={index > 0 && { marginTop: gapAbove(piece) }}>
            <Piece piece={piece} path={String(index)} linkColor={LINK_COLORS[scheme]} />
          </View>
        ))}
      </View>
    </FetchesContext>
  );
});

/**
 * `path` is the piece's index in the text, handed on to `ProseBlock` alone.
 */
function Piece({ piece, path, linkColor }: { piece: ProsePiece; path: string; linkColor: string }) {
  switch (piece.kind) {
    case 'words':
      return <ProseText tokens={piece.tokens} role={piece.small ? 'caption' : 'compact'} linkColor={linkColor} />;
    case 'image':
      // Another picture in its place is loaded anew, also where this one has failed.
      return <HostImage key={piece.image.src} image={piece.image} linkColor={linkColor} />;
    case 'block':
      return <ProseBlock block={piece.block} path={path} settled codeAnswer />;
  }
}
