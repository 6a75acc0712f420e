/*
 * Tests pictures through what can be read from the DOM: the ratio of the box, the loading
 * attribute and the addresses of the img elements present. No picture truly loads; load and error
 * events are fired by hand. Contexts supply the known sizes, the nearness of the row and the leave
 * to fetch, and changing them between renders is how a case moves on.
 */
import { fireEvent, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

import { RowNearContext } from '@/foundation/visibility';

import { FetchesContext } from './fetches';
import { LinkedMediaView } from './linked-media-view';
import { MessageMeasuresContext } from './message-measures';
import { Picture } from './picture';
import { Prose } from '@/prose/reply-prose';

const imagesIn = (container: HTMLElement) => [...container.querySelectorAll('img')];

/**
 * Gives the element the natural size that a browser would know by now, then fires the event.
 * Properties defined this way can't take other values later, so each element can be loaded with
 * one size only.
 */
function load(image: HTMLImageElement, width: number, height: number) {
  Object.defineProperties(image, { naturalWidth: { value: width }, naturalHeight: { value: height } });
  fireEvent.load(image);
}

test('a picture takes its true shape once it has loaded, and keeps it from then on', () => {
  const report = { picture: vi.fn(), visual: vi.fn(), diagram: vi.fn() };
  const picture = (uri: string) => (
    <MessageMeasuresContext value={{ pictures: { known: { width: 4, height: 1 } }, report }}>
      <Picture uri={uri} />
    </MessageMeasuresContext>
  );
  const { container, rerender } = render(picture('new'));
  const ratio = () => Number.parseFloat((container.firstElementChild?.firstElementChild as HTMLElement).style.aspectRatio);
  expect(ratio()).toBe(1.5);
  load(imagesIn(container)[0]!, 300, 100);
  expect(ratio()).toBe(3);
  expect(report.picture).toHaveBeenCalledExactlyOnceWith('new', 300, 100);

  // The size from the context, 4 by 1, gives the ratio before any load. A picture that is already
  // measured is not reported again, so the count stays at the one call for 'new'.
  rerender(picture('known'));
  expect(ratio()).toBe(4);
  load(imagesIn(container)[0]!, 400, 100);
  expect(report.picture).toHaveBeenCalledOnce();

  // The mocked report stored nothing in the context, so the 3 must come from what the earlier load
  // left behind; otherwise the ratio would fall back to 1.5.
  rerender(picture('new'));
  expect(ratio()).toBe(3);
});

test('a picture that does not load leaves its column, and the others stay as they are', () => {
  const { container } = render(<Prose id="a" text={'![](https://a/1.png)\n![](https://a/2.png)'} live={false} reveal={false} />);
  const [first, second] = imagesIn(container);
  fireEvent.error(first!);
  expect(imagesIn(container)).toEqual([second]);
});

test('a picture is fetched though it lies far down a tall reply, but not for rows out of reach', () => {
  const picture = (isNear: boolean) => (
    <RowNearContext value={isNear}>
      <Picture uri="below" />
    </RowNearContext>
  );
  const { container, rerender } = render(picture(false));
  const loading = () => imagesIn(container)[0]!.getAttribute('loading');
  expect(loading()).toBe('lazy');
  rerender(picture(true));
  expect(loading()).toBe('eager');
});

test('where nothing may be fetched by itself, a press fetches one picture', () => {
  const asked = vi.spyOn(globalThis, 'fetch');
  const dot = 'data:image/gif;base64,R0lGODlhAQABAAAAACw=';
  const text = `![One](https://spy.example/1.png)\n![Two](https://spy.example/2.png)\n![Own](${dot})`;
  const { container, getByRole } = render(
    <FetchesContext value={false}>
      <Prose id="a" text={text} live={false} reveal={false} />
      <LinkedMediaView media={{ kind: 'embed', provider: 'youtube', shape: 'wide', id: 'dQw4w9WgXcQ', url: 'https://youtu.be/dQw4w9WgXcQ' }} />
    </FetchesContext>,
  );
  const fetched = () => imagesIn(container).map(({ src }) => src);
  expect(fetched()).toEqual([dot]);
  // The press lets through one address, not the whole host: the second picture stays out.
  fireEvent.click(getByRole('button', { name: 'Show picture: One · spy.example' }));
  expect(fetched()).toEqual(['https://spy.example/1.png', dot]);
  expect(asked).not.toHaveBeenCalled();
});
