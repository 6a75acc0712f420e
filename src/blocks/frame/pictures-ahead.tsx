import { useMemo, useState, type ReactNode } from 'react';

import { useMessageMeasures } from '@/media/message-measures';
import { PictureAhead } from '@/media/picture-ahead';

import { conditionNames } from '../expressions/evaluate';
import type { InlineNode } from '../inline-text';
import type { UiNode } from '../ui-node';

import { LoadedAheadContext } from './picture-guard';
import { useUiRuntime, type BlockRuntime } from './runtime';
import { textTokens } from './text-tokens';
import { pictureAddress } from './use-picture-address';

const ADDRESSES = ['src', 'url', 'image', 'cover', 'avatar', 'thumbnail'];

const picturesOf = (tokens: readonly InlineNode[]): string[] =>
  tokens.flatMap((token) => (token.type === 'image' ? [token.src] : 'children' in token ? picturesOf(token.children) : []));

/** The pictures that show or not by what the person types. */
function guardedPictures(nodes: readonly UiNode[], runtime: BlockRuntime, isGuarded = false): string[] {
  return nodes.flatMap((node) => {
    if (node.type === 'text') return isGuarded ? picturesOf(textTokens(node, runtime, false, false)) : [];
    const isInner = isGuarded || conditionNames(node.attrs.get('if')).some((name) => runtime.typed.has(name));
    const own = isInner ? ADDRESSES.map((name) => pictureAddress(node.attrs.get(name), runtime)) : [];
    return [...own.filter((address) => address !== undefined), ...guardedPictures(node.children, runtime, isInner)];
  });
}

/**
 * Asks for these pictures as soon as their addresses are known, whatever is typed: when one then appears, its host
 * doesn't hear of it. Those of a locked thread stay out, since a phone would have to ask for them again.
 */
export function PicturesAhead({ nodes, children }: { nodes: readonly UiNode[]; children: ReactNode }) {
  const runtime = useUiRuntime();
  const { offDisk = false } = useMessageMeasures();
  const [loaded, setLoaded] = useState<ReadonlySet<string>>(new Set());
  const addresses = useMemo(
    () => (runtime.typed.size > 0 && !offDisk ? [...new Set(guardedPictures(nodes, runtime))] : []),
    [nodes, runtime, offDisk],
  );
  return (
    <LoadedAheadContext value={loaded}>
      {children}
      {addresses.map((uri) => (
        <PictureAhead key={uri} uri={uri} onLoad={() => setLoaded((known) => new Set([...known, uri]))} />
      ))}
    </LoadedAheadContext>
  );
}
