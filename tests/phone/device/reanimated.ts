import fs from 'node:fs';
import path from 'node:path';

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

/** What a view was last given without React, which can't know it yet. */
interface Unsettled {
  props: Props;
  at: number;
  isHandedOver: boolean;
}

/** In milliseconds. What has stood still for so long is handed over to React. */
const SETTLES = 1000;

/** Some versions forget a value after two seconds, whether React has it or not. */
const FORGETS = 2000;
const sources = path.resolve(import.meta.dirname, '../../../node_modules/react-native-reanimated/Common/cpp/reanimated');
const isForgetful = fs.readFileSync(path.join(sources, 'Fabric/updates/AnimatedPropsRegistry.cpp'), 'utf8').includes('removeUpdatesOlderThanTimestamp');

/** The native side of the animation package: animated styles reach the views without React, and worklets hear of events. */
export function createReanimated(app: Engine, { ui, onUi, installOnUi }: Worklets, host: Outside) {
  const { now, nodes } = host;
  const handlers = new Map<number, Handler>();
  const unsettled = new Map<View, Unsettled>();
  let lastId = 0;

  function updateProps(updates: Iterable<{ shadowNodeWrapper: object; updates: Props }>) {
    for (const { shadowNodeWrapper, updates: props } of updates) {
      const { view } = nodes.get(shadowNodeWrapper)!;
      view.animated = { ...view.animated, ...props };
      unsettled.set(view, { props: { ...unsettled.get(view)?.props, ...props }, at: now(), isHandedOver: false });
    }
    host.moved();
  }

  function getSettledUpdates() {
    const settled = new app.global.Array();
    for (const [view, update] of unsettled) {
      const age = now() - update.at;
      if (isForgetful ? age > FORGETS : update.isHandedOver) unsettled.delete(view);
      else if (age > SETTLES) {
        settled.push(copied(app, { viewTag: view.tag, styleProps: update.props }));
        update.isHandedOver = true;
      }
    }
    return settled;
  }

  /** React has drawn: views stand where it says, but for what it can't know yet. */
  function drawn(views: View[]) {
    for (const view of views) view.animated = unsettled.get(view)?.props;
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
      getStaticFeatureFlag: (name: string) => name === 'FORCE_REACT_RENDER_FOR_SETTLED_ANIMATIONS',
      getSettledUpdates,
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

  return { install, hear, drawn };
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
