import type { Host, Props, View } from '../native/types';
import { copied, heldCopy, type Copy } from './copies';
import type { Engine } from './engine';
import type { Worklets } from './worklets';

interface Handler {
  event: string;
  /** The view whose events it hears, or -1 for all. */
  tag: number;
  worklet: Copy;
}

type Outside = Pick<Host, 'now' | 'nodes' | 'layOut' | 'command'> & {
  /** Views have moved without React. */
  moved(): void;
};

type Run = (now: number, event: Props) => void;

/** The native side of the animation package: animated styles reach the views without React, and worklets hear of events. */
export function createReanimated(app: Engine, { ui, onUi, installOnUi }: Worklets, host: Outside) {
  const { now, nodes } = host;
  const handlers = new Map<number, Handler>();
  let lastId = 0;

  function updateProps(updates: Iterable<{ shadowNodeWrapper: object; updates: Props }>) {
    for (const { shadowNodeWrapper, updates: props } of updates) {
      const { view } = nodes.get(shadowNodeWrapper)!;
      view.animated = { ...view.animated, ...props };
    }
    host.moved();
  }

  function measure(handle: object) {
    host.layOut();
    const frame = nodes.get(handle)?.view.frame;
    return frame ? copied(ui, frame) : null;
  }

  function install() {
    installOnUi({
      _updateProps: updateProps,
      _measure: measure,
      _dispatchCommand: (handle: object, name: string, args: unknown[]) => host.command(nodes.get(handle)!.view, name, args),
      _getAnimationTimestamp: now,
      _maybeFlushUIUpdatesQueue() {},
      _notifyAboutProgress() {},
      _notifyAboutEnd() {},
      _setGestureState() {},
    });
    app.global.__reanimatedModuleProxy = Object.assign(new app.global.Object(), {
      registerEventHandler(worklet: unknown, event: string, tag: number) {
        handlers.set(++lastId, { event, tag, worklet: heldCopy(worklet) });
        return lastId;
      },
      unregisterEventHandler: (id: number) => void handlers.delete(id),
      getStaticFeatureFlag: () => false,
      getSettledUpdates: () => new app.global.Array(),
      ...Object.fromEntries(SILENT.map((name) => [name, () => {}])),
    });
  }

  function hear(view: View, type: string, payload: Props) {
    const event = type.replace(/^top/, 'on');
    for (const handler of handlers.values()) {
      if (handler.event !== event || (handler.tag !== -1 && handler.tag !== view.tag)) continue;
      onUi(() => (handler.worklet.in(ui) as Run)(now(), copied(ui, { ...payload, eventName: event }) as Props));
    }
  }

  return { install, hear };
}

/** What moves while a view comes or goes, and styles that the native side animates alone. Neither changes what is shown in the end. */
const SILENT = [
  'setDynamicFeatureFlag',
  'configureLayoutAnimationBatch',
  'setShouldAnimateExitingForTag',
  'setViewStyle',
  'markNodeAsRemovable',
  'unmarkNodeAsRemovable',
  'subscribeForKeyboardEvents',
  'unsubscribeFromKeyboardEvents',
  'registerCSSKeyframes',
  'unregisterCSSKeyframes',
  'applyCSSAnimations',
  'unregisterCSSAnimations',
  'runCSSTransition',
  'unregisterCSSTransition',
  'registerPseudoStyles',
  'unregisterPseudoStyles',
];
