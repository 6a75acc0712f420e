import { formatNumber } from '@/foundation/format-number';

/** A number as this phone writes it. */
export const formatCount = (count: number) => formatNumber(count, {});

/** Such as "1 memory" and "1,204 memories". */
export const countOf = (count: number, one: string, many: string) => `${formatCount(count)} ${count === 1 ? one : many}`;
