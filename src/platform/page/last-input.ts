/** What the person did last, for whoever has to know how they came here. */
export const lastKey = { key: '', target: null as EventTarget | null, at: -Infinity };
/** `isOnWords`: the mouse came down on selected ones. `before`: when the press before it came. */
export const lastPress = { x: 0, y: 0, target: null as EventTarget | null, isOnWords: false, at: -Infinity, before: -Infinity };

export const noteKey = ({ key, target, timeStamp }: KeyboardEvent) => void Object.assign(lastKey, { key, target, at: timeStamp });

function isOnSelected(target: EventTarget | null): boolean {
  const selection = getSelection();
  return !!selection && !selection.isCollapsed && selection.getRangeAt(0).intersectsNode(target as Node);
}

export const notePress = ({ clientX: x, clientY: y, target, pointerType, timeStamp: at }: PointerEvent) =>
  void Object.assign(lastPress, { x, y, target, isOnWords: pointerType === 'mouse' && isOnSelected(target), at, before: lastPress.at });
