import type { ReactNode } from 'react';

/** Around what a sheet holds that is as tall as its content. Phones follow a change of its height by themselves. */
export const SheetBox = ({ children }: { children: ReactNode }) => <>{children}</>;
