/*
 * Draws one interactive block from its source text. The source is read into nodes, and from these
 * come the direction, the saved state and the scope, which are bundled into a runtime and given to
 * the parts through contexts. The reading happens in `UiBlockView`, below the error boundary, so a
 * failure there is caught as well as one in a part.
 */
import { Component, memo, useMemo, useState, type ReactNode } from 'react';
import { Text, View } from 'react-native';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useColors } from '@/foundation/theme/theme';
import { layoutDirection } from '@/platform/layout-direction';

import { forgetExpressions } from './expressions/syntax';
import { PicturesAhead } from './frame/pictures-ahead';
import { blockDirection } from './frame/block-direction';
import {
  UiDirectionContext,
  UiPresenceContext,
  UiRegistryContext,
  useOwnPresence,
  type BlockRuntime,
} from './frame/runtime';
import { RuntimeProvider } from './frame/runtime-gate';
import { UiChildren } from './frame/ui-children';
import { BLOCK_GAP } from './measures';
import { createUiReader } from './parse-ui';
import { useBlockState, type BlockPlace } from './saved-blocks';
import { buildScope, sameScope, typedNames } from './scope';
import { UI_REGISTRY } from './tags/registry';

forgetOnSignOut('expressions of blocks', forgetExpressions);

interface Props extends BlockPlace {
  source: string;
  /** Its last line has arrived. */
  closed: boolean;
  /** The reply is still arriving. */
  live: boolean;
}

/** An interactive block of a reply. What fails in it takes nothing else along. */
export const UiBlock = memo(function UiBlock(props: Props) {
  // A block whose last line has arrived counts as finished even while the rest of the reply is
  // still coming.
  const isLive = props.live && !props.closed;
  return (
    <UiBoundary retry={isLive ? 'open' : 'closed'}>
      <UiBlockView {...props} live={isLive} />
    </UiBoundary>
  );
});

function UiBlockView({ threadId, messageId, edition, start, settled, source, closed, live }: Props) {
  // The reader is made once per mounted block and kept, so the same one gets each longer version
  // of the source.
  const [read] = useState(createUiReader);
  // The last flag is true only for a block that was cut off: nothing more is arriving, yet its
  // last line never came.
  const nodes = useMemo(() => read(source, !live, !live && !closed), [read, source, live, closed]);
  const direction = useMemo(() => blockDirection(nodes), [nodes]);
  const { stored, set } = useBlockState({ threadId, messageId, edition, start, settled }, nodes, !live);
  const runtime = useRuntime({
    scope: useMemo(() => buildScope(nodes, stored), [nodes, stored]),
    typed: useMemo(() => typedNames(nodes), [nodes]),
    stored,
    set: useSteadyCallback(set),
    live,
  });
  return (
    <UiRegistryContext value={UI_REGISTRY}>
      <RuntimeProvider runtime={runtime}>
        <UiPresenceContext value={useOwnPresence()}>
          <UiDirectionContext value={direction}>
            <View style={[layoutDirection(direction), { width: '100%', flexShrink: 1, gap: BLOCK_GAP }]}>
              <PicturesAhead nodes={nodes}>
                <UiChildren nodes={nodes} />
              </PicturesAhead>
            </View>
          </UiDirectionContext>
        </UiPresenceContext>
      </RuntimeProvider>
    </UiRegistryContext>
  );
}

/** The runtime as it was, for as long as nothing in it differs. */
function useRuntime(next: BlockRuntime): BlockRuntime {
  // `buildScope` and `typedNames` run again with every new list of nodes, so their results are
  // compared by `sameScope`, not by identity. Handing on the old object keeps the context's value
  // unchanged and spares its readers a new drawing.
  const [kept, keep] = useState(next);
  const isSame =
    kept.stored === next.stored &&
    kept.set === next.set &&
    kept.live === next.live &&
    sameScope(kept.scope, next.scope) &&
    sameScope(kept.typed, next.typed);
  // Setting state while rendering makes React render this component again at once. That ends only
  // because `stored` and `set` keep their identity between renders; a fresh one each time would
  // loop.
  if (!isSame) keep(next);
  return isSame ? kept : next;
}

interface BoundaryProps {
  /** A block that failed is drawn anew when this changes. */
  retry: string;
  children: ReactNode;
}

/**
 * React has error boundaries only as classes. They catch what is thrown while drawing, not in
 * event handlers or later callbacks.
 */
class UiBoundary extends Component<BoundaryProps, { failed: boolean }> {
  state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  componentDidCatch(error: unknown) {
    console.error("A block of a reply couldn't be drawn.", error);
  }

  componentDidUpdate({ retry }: BoundaryProps) {
    // `retry` goes from 'open' to 'closed' when the block is finished, so markup that failed
    // half-written gets another try. Without comparing it to the previous value, a block that
    // keeps failing would be reset and fail again without end.
    if (this.state.failed && this.props.retry !== retry) this.setState({ failed: false });
  }

  render() {
    return this.state.failed ? <UiBroken /> : this.props.children;
  }
}

function UiBroken() {
  const { foregroundMuted } = useColors();
  return (
    <Text style={{ fontSize: 14, lineHeight: 20, color: foregroundMuted }}>Couldn’t show this part of the reply.</Text>
  );
}
