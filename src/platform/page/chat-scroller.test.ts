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

function hearing() {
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
  const watch = (view: object, content: object) =>
    scroller.watch({ view, content, foot: { style: {} } } as unknown as Parameters<typeof scroller.watch>[0]);
  return { scroller, heard, watch };
}

it('tells a person who scrolls from a browser that lays the view out anew', () => {
  const { scroller, heard, watch } = hearing();
  const view = { offsetHeight: 800, scrollTop: 1200 };
  const content = { offsetWidth: 390, offsetHeight: 2000, children: [] };
  watch(view, content);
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

it('keeps what is read when the phone is turned, though the shorter content ends before the old offset', () => {
  const { scroller, heard, watch } = hearing();
  const rectOf = (top: number, height: number) => ({ top, height, bottom: top + height });
  const view = { offsetHeight: 800, scrollTop: 1200, getBoundingClientRect: () => rectOf(0, view.offsetHeight) };
  const read = {
    ...{ isConnected: true, offsetTop: 1220, offsetHeight: 50, children: [] },
    getBoundingClientRect: () => rectOf(read.offsetTop - view.scrollTop, 50),
  };
  const content = { offsetWidth: 390, offsetHeight: 2000, children: [read] };
  watch(view, content);
  const turn = (width: number, height: number, contentHeight: number, offsetTop: number) => {
    Object.assign(view, { offsetHeight: height, scrollTop: Math.min(view.scrollTop, contentHeight - height) });
    Object.assign(content, { offsetWidth: width, offsetHeight: contentHeight });
    read.offsetTop = offsetTop;
    scroller.scrolled();
    vi.advanceTimersByTime(200);
    return heard.splice(0);
  };
  turn(390, 800, 2000, 1220);
  expect(turn(844, 390, 1000, 500)).toEqual(['offset 480', 'height 390', 'content 1000']);
  expect(turn(390, 800, 2000, 1220)).toEqual(['height 800', 'content 2000', 'offset 1200']);
});

it('keeps what is read when the phone is turned while a reply is written without a pause', () => {
  const { scroller, watch } = hearing();
  const rectOf = (top: number, height: number) => ({ top, height, bottom: top + height });
  const view = { offsetHeight: 800, scrollTop: 0, getBoundingClientRect: () => rectOf(0, view.offsetHeight) };
  const [former, read] = [20, 1220].map((offsetTop) => {
    const row = { isConnected: true, offsetTop, offsetHeight: 50, children: [], getBoundingClientRect: () => rectOf(row.offsetTop - view.scrollTop, 50) };
    return row;
  });
  const content = { offsetWidth: 390, offsetHeight: 2000, children: [former, read] };
  watch(view, content);
  scroller.scrolled();
  vi.advanceTimersByTime(200);
  view.scrollTop = 1200;
  scroller.moved();
  for (let time = 0; time < 500; time += 50) {
    content.offsetHeight += 20;
    scroller.scrolled();
    vi.advanceTimersByTime(50);
  }
  Object.assign(view, { offsetHeight: 390 });
  Object.assign(content, { offsetWidth: 844, offsetHeight: 1100 });
  read!.offsetTop = 500;
  scroller.scrolled();
  expect(view.scrollTop).toBe(480);
});

it('keeps what is read in its place where the browser doesn’t, also while somebody scrolls', () => {
  vi.stubGlobal('CSS', { supports: () => false });
  const { scroller, watch } = hearing();
  const view = { offsetHeight: 800, clientHeight: 800, scrollHeight: 3000, scrollTop: 2150, getBoundingClientRect: () => ({ top: 0, bottom: 800 }) };
  const read = document.createElement('div');
  const content = { offsetWidth: 390, offsetHeight: 3000, children: [read] };
  let top = 2300;
  Object.defineProperties(read, { offsetTop: { get: () => top }, offsetParent: { value: content } });
  read.getBoundingClientRect = () => new DOMRect(0, top - view.scrollTop, 390, 400);
  const change = (by: number, scrolled: number) => {
    top += by;
    content.offsetHeight += by;
    view.scrollHeight += by;
    view.scrollTop = Math.min(view.scrollTop + scrolled, view.scrollHeight - view.clientHeight);
    scroller.scrolled();
    return view.scrollTop;
  };
  watch(view, content);
  expect(change(0, 0)).toBe(2150);
  expect(change(300, -50)).toBe(2400);
  // The browser has moved the view to the new end already.
  expect(change(-400, 0)).toBe(2000);
});
