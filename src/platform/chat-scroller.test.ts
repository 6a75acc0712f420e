import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { createChatScroller } from './chat-scroller';

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('ResizeObserver', class { observe() {} disconnect() {} });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('tells a person who scrolls from a browser that lays the view out anew', () => {
  const scroller = createChatScroller();
  const heard: string[] = [];
  scroller.take({
    blank: () => 0,
    firstToKeep: 0,
    onLayout: (height) => heard.push(`height ${height}`),
    onContentSizeChange: (_, height) => heard.push(`content ${height}`),
    onContentInsetChange: () => {},
    onScroll: (offset) => heard.push(`offset ${offset}`),
  });
  const view = { offsetHeight: 800, scrollTop: 1200 };
  const content = { offsetWidth: 390, offsetHeight: 2000, children: [] };
  scroller.watch({ view, content, foot: { style: {} } } as unknown as Parameters<typeof scroller.watch>[0]);
  const hear = () => {
    const isOwn = scroller.isOwnMove();
    scroller.scrolled();
    return [isOwn, ...heard.splice(0)];
  };
  expect(hear()).toEqual([true, 'height 800', 'content 2000', 'offset 1200']);

  view.scrollTop = 900;
  expect(hear()).toEqual([false, 'offset 900']);

  view.scrollTop = 1200;
  scroller.moved();
  expect(hear()).toEqual([true, 'offset 1200']);

  // A phone that is turned: the offset is told last, since it makes sense only with the new sizes.
  Object.assign(view, { offsetHeight: 390, scrollTop: 600 });
  Object.assign(content, { offsetWidth: 844, offsetHeight: 1000 });
  expect(hear()).toEqual([true, 'height 390', 'content 1000', 'offset 600']);
});
