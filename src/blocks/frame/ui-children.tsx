import { memo, useContext, type ComponentType, type ReactNode } from 'react';
import type { ViewStyle } from 'react-native';

import { Fading } from '@/controls/fading';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { pointsOf, widthOf } from '../attributes';
import { passes } from '../expressions/evaluate';
import { isSilentTag } from '../tags';
import type { UiElement, UiNode } from '../ui-node';

import { groupNodes, sameNode } from './groups';
import { PictureGuard } from './picture-guard';
import {
  UiCellContext,
  UiPresenceContext,
  UiRegistryContext,
  useArrival,
  useOwnPresence,
  useUiRuntime,
  type UiPartProps,
} from './runtime';
import { RuntimeGate } from './runtime-gate';
import { UiProse, type ProseLook } from './ui-prose';

/** Draws a list of nodes: words as running text, and each other element by itself. */
export function UiChildren({ nodes, look }: { nodes: readonly UiNode[]; look?: ProseLook }) {
  return groupNodes(nodes).map((group) =>
    group.kind === 'prose' ? (
      <UiProse key={group.key} nodes={group.nodes} look={look} />
    ) : (
      <UiElementView key={group.node.id} node={group.node} />
    ),
  );
}

/** An element that has arrived whole is not drawn again while the rest of its block does. */
export const UiElementView = memo(
  ({ node }: { node: UiElement }) => (
    <RuntimeGate nodes={[node]}>
      <ElementBody node={node} />
    </RuntimeGate>
  ),
  (before, next) => sameNode(before.node, next.node),
);
UiElementView.displayName = 'UiElementView';

const ElementBody = memo(function ElementBody({ node }: { node: UiElement }) {
  const { scope } = useUiRuntime();
  const Part = useContext(UiRegistryContext).get(node.tag);
  if (isSilentTag(node.tag) || !passes(node.attrs.get('if'), scope)) return null;
  return (
    <PictureGuard node={node}>
      {Part ? <Placed node={node} part={Part} /> : <UiChildren nodes={node.children} />}
    </PictureGuard>
  );
});

const FADE = { duration: 320, easing: ease };
const FILL: ViewStyle = { flexGrow: 1 };

/** Puts an element into its place, where it fades in when it comes later than what it stands in. */
function Placed({ node, part: Part }: { node: UiElement; part: ComponentType<UiPartProps> }) {
  const { live } = useUiRuntime();
  const isReduced = useReducedMotion();
  // A spacer has nothing to fade, and takes its room only when no box is around it.
  const { arrived, own } = useArrival(live && !isReduced && node.tag !== 'spacer');
  const cell = useContext(UiCellContext);
  const sizing = sizingOf(node);
  const place = cell || sizing ? [cell?.place, sizing] : undefined;

  return (
    <UiPresenceContext value={own}>
      <UiCellContext value={null}>
        {arrived ? (
          <Fading to={1} timing={FADE} style={place}>
            <Part node={node} style={cell?.stretched ? FILL : undefined} />
          </Fading>
        ) : (
          <Part node={node} style={place} />
        )}
      </UiCellContext>
    </UiPresenceContext>
  );
}

function sizingOf({ attrs }: UiElement): ViewStyle | undefined {
  const width = widthOf(attrs.get('width'));
  if (!width) return undefined;
  return {
    flexGrow: 0,
    flexShrink: 0,
    flexBasis: 'auto',
    width: pointsOf(width) ?? (width as `${number}%`),
    minWidth: 0,
    maxWidth: '100%',
  };
}

/** What it holds at first shows at once; what comes later fades in. */
export function ArrivalScope({ children }: { children: ReactNode }) {
  return <UiPresenceContext value={useOwnPresence()}>{children}</UiPresenceContext>;
}
