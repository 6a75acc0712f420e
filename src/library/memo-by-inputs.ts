import { useState } from 'react';

/** Makes a value anew only when one of what it is made of has changed. The number of inputs may change, too. */
export function useMemoByInputs<T>(compute: () => T, inputs: readonly unknown[]): T {
  const [remember] = useState(createMemo<T>);
  return remember(compute, inputs);
}

function createMemo<T>() {
  let last: { inputs: readonly unknown[]; value: T } | undefined;
  return (compute: () => T, inputs: readonly unknown[]): T => {
    const isSame = last?.inputs.length === inputs.length && last.inputs.every((input, index) => Object.is(input, inputs[index]));
    if (!last || !isSame) last = { inputs, value: compute() };
    return last.value;
  };
}
