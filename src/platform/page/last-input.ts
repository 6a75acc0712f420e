/** What the person did last, for whoever has to know how they came here. */
export const lastKey = { key: '', target: null as EventTarget | null, at: -Infinity };
export const lastPress = { x: 0, y: 0, target: null as EventTarget | null, at: -Infinity };

export const noteKey = ({ key, target }: KeyboardEvent) => void Object.assign(lastKey, { key, target, at: performance.now() });

export const notePress = ({ clientX: x, clientY: y, target }: PointerEvent) =>
  void Object.assign(lastPress, { x, y, target, at: performance.now() });
